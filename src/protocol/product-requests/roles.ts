import type { UserMasterValue } from '#protocol/sign-in/user-record';

/** The roles in the workflow, with their numbers in requests. */
export const XrqUserType = { PGM: 1, CM: 2, XRQ: 3, Supplier: 4 } as const;

export type WorkflowRole = keyof typeof XrqUserType;

type Master = Pick<UserMasterValue, 'UserMaster_Name' | 'UserMasterData_Name'>;

function firstValue(masters: readonly Master[], name: string): string | undefined {
  const row = masters.find(({ UserMaster_Name }) => UserMaster_Name === name);
  return row && (row.UserMasterData_Name || '');
}

/**
 * A user's role by his values in the user masters. If his designation has no role, the present one
 * stays.
 */
export function workflowRole(
  masters: readonly Master[],
  before: WorkflowRole | '' = '',
): WorkflowRole | '' {
  const type = firstValue(masters, 'UserType');
  if (type === undefined) return '';
  if (type === 'XRQ') return 'XRQ';
  if (type !== 'CMS') return 'Supplier';
  const designation = firstValue(masters, 'Designation');
  if (designation === undefined) return '';
  if (designation === 'PGM') return 'PGM';
  return designation === 'CM' || designation === 'CM/PGM' ? 'CM' : before;
}

/** The roles among which the user may choose. */
export function grantedRoles(masters: readonly Master[]): readonly WorkflowRole[] {
  const role = workflowRole(masters);
  const isBoth = role === 'CM' && firstValue(masters, 'Designation') === 'CM/PGM';
  return isBoth ? ['CM', 'PGM'] : role ? [role] : [];
}
