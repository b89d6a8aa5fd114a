import type { UserMasterValue } from '#protocol/sign-in/user-record';

/** What somebody does in the workflow, and the number that stands for it in requests. */
export const XrqUserType = { PGM: 1, CM: 2, XRQ: 3, Supplier: 4 } as const;

export type WorkflowRole = keyof typeof XrqUserType;

type Master = Pick<UserMasterValue, 'UserMaster_Name' | 'UserMasterData_Name'>;

function firstValue(masters: readonly Master[], name: string): string | undefined {
  const row = masters.find(({ UserMaster_Name }) => UserMaster_Name === name);
  return row && (row.UserMasterData_Name || '');
}

/** The role that a user's masters give him. A designation that has none leaves him what he had. */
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

/** All roles between which the user may switch. */
export function grantedRoles(masters: readonly Master[]): readonly WorkflowRole[] {
  const role = workflowRole(masters);
  const isBoth = role === 'CM' && firstValue(masters, 'Designation') === 'CM/PGM';
  return isBoth ? ['CM', 'PGM'] : role ? [role] : [];
}
