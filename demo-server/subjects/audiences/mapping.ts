/*
 * Turns the assignment of one object to several audiences into rules, one for each row of the
 * request, and tells whether a user is reached by a rule with a given object. The rules are kept
 * by rules.ts, so isMapped also counts those that weren't made here.
 */
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { addRule, isReached, rulesOf } from '#demo-server/subjects/audiences/rules';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { audiencemanagementmodule } from '#protocol/audiences/paths';
import { dayText, monthFirst } from '#protocol/dates';

/**
 * RuleDetails holds rows joined by "|", with cells joined by "~"; "null" stands for an empty cell.
 */
interface MappingRequest {
  readonly ModuleCode: string;
  readonly AMObjectCode: string;
  readonly RuleDetails: string;
}

/** Assigns an object to audiences, by a rule for each. */
function assign({ tenant, body }: Call): string {
  const { ModuleCode, AMObjectCode, RuleDetails } = body as MappingRequest;
  const rows = RuleDetails.split('|').map((row) =>
    row.split('~').map((text) => (text === 'null' ? '' : text)),
  );
  const codes = new Set(audiencesOf(tenant).map(({ code }) => code));
  // Checks the rows before the first rule is added, so a refused request leaves nothing half done.
  // The second cell must be the code of an existing audience.
  if (!rows.every((row) => row.length === 10 && codes.has(row[1] ?? ''))) return 'INVALIDINPUT';
  const day = (text: string | undefined) => {
    const read = monthFirst(text);
    return read ? dayText(read) : '';
  };
  for (const row of rows) {
    // The cells are read by position, so their order is fixed. The object's name is what follows
    // the last "__" in the rule's name: "North__Safety" gives "Safety", and a name without "__" is
    // taken whole.
    const [name = '', audience = '', condition = '', catalog, expireINDays = '', expireOn] = row;
    const [from, until, noOfAssignments = '', isOnce] = row.slice(6);
    addRule(tenant, {
      name,
      about: '',
      isActive: true,
      isMailed: false,
      isOnce: isOnce === '1',
      isProgressive: false,
      from: day(from),
      until: day(until),
      audience,
      condition,
      objects: [
        {
          assignmentModule_Code: ModuleCode,
          assignmentModule: ModuleCode,
          objectID: AMObjectCode,
          objectName: name.split('__').at(-1) ?? '',
          catalog: catalog === '1',
          isAssignment: true,
          expireINDays,
          expireOn: day(expireOn),
          noOfAssignments,
        },
      ],
    });
  }
  return 'OBJECTMAPPED';
}

/** Whether an object was assigned to an audience to which the user belongs. */
export function isMapped(tenant: Tenant, account: Account, object: string): boolean {
  // The object is given as module code and id joined by "/", and must match a rule's object in
  // both.
  return rulesOf(tenant)
    .filter(({ objects }) =>
      objects.some((one) => `${one.assignmentModule_Code}/${one.objectID}` === object),
    )
    .some((rule) => isReached(tenant, account, rule));
}

export const objectMapping: Subject = {
  administrators: { [`POST ${audiencemanagementmodule.getObjectMapping}`]: assign },
};
