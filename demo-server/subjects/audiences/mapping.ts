import { perTenant } from '#demo-server/memory';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { isMember } from '#demo-server/subjects/audiences/membership';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { AssignAudienceRule, audiencemanagementmodule } from '#protocol/audiences/paths';

export const conditionsOf = perTenant((): RuleCondition[] => [
  { Rule_Condition_Code: 'c100', Rule_Condition_Name: 'First sign-in' },
  { Rule_Condition_Code: 'c101', Rule_Condition_Name: 'Every sign-in' },
  { Rule_Condition_Code: 'c102', Rule_Condition_Name: 'Course done | Safety' },
]);

interface MappingRequest {
  readonly ModuleCode: string;
  readonly AMObjectCode: string;
  readonly RuleDetails: string;
}

/** What was assigned to which audience, newest last. */
export const mappingsOf = perTenant(
  (): { readonly object: string; readonly rule: string; readonly audience: string }[] => [],
);

function assign({ tenant, body }: Call): string {
  const { ModuleCode, AMObjectCode, RuleDetails } = body as MappingRequest;
  const rows = RuleDetails.split('|').map((row) => row.split('~'));
  const codes = new Set(audiencesOf(tenant).map(({ code }) => code));
  if (!rows.every((row) => row.length === 10 && codes.has(row[1] ?? ''))) return 'INVALIDINPUT';
  const object = `${ModuleCode}/${AMObjectCode}`;
  mappingsOf(tenant).push(
    ...rows.map(([rule = '', audience = '']) => ({ object, rule, audience })),
  );
  return 'OBJECTMAPPED';
}

/** Whether an object was assigned to an audience that somebody belongs to. */
export function isMapped(tenant: Tenant, account: Account, object: string): boolean {
  return mappingsOf(tenant)
    .filter((mapping) => mapping.object === object)
    .some(({ audience }) => {
      const found = audiencesOf(tenant).find(({ code }) => code === audience);
      return found && isMember(tenant, account, found.included, found.excluded);
    });
}

export const objectMapping: Subject = {
  administrators: {
    [`GET ${AssignAudienceRule.AssignAudienceRulesCondition}`]: ({ tenant }) =>
      conditionsOf(tenant),
    [`POST ${audiencemanagementmodule.getObjectMapping}`]: assign,
  },
};
