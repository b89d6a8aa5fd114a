/*
 * Keeps which module types and activities each domain has, and serves them both to the pages that
 * tick them on or off and to the rule editor. Both sides read one record per domain, made when it
 * is first asked for, so a change by one shows in the other's next request. Activities that were
 * never set for a module count as offered. A search through a list of temporary users is served
 * here too.
 */
import { perWorld } from '#demo-server/memory';
import { objectsOf } from '#demo-server/subjects/audiences/module-objects';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { activitiesOf, codeOf, modules } from '#demo-server/subjects/audiences/modules';
import type { Call, Subject } from '#demo-server/world';
import { AssignAudienceRule, RuleConditionModule } from '#protocol/audiences/paths';
import type { TempUserRow } from '#protocol/audiences/rule-modules';
import { AssignModuleType } from '#protocol/tenant-settings/module-types';

const typePages = [page('tenant/moduletypes', 'Tenant', 'Module types')];
const tempPages = [page('users/tempdata', 'People', 'Temporary users')];

interface Purchase {
  types: ReadonlySet<string>;
  /** The activities that it has, by the module's code. */
  readonly activities: Map<string, ReadonlySet<string>>;
}

/**
 * The modules and activities of each domain, by its id. One that nobody has changed has them all.
 */
export const purchasesOf = perWorld(() => new Map<number, Purchase>());

/**
 * Finds a domain's record, or makes one with all types and no activities set. It returns the
 * stored object itself, not a copy, so callers change a domain by writing to the result.
 */
function purchaseOf({ world }: Call, id: number): Purchase {
  const known = purchasesOf(world).get(id) ?? {
    types: new Set(Object.keys(modules)),
    activities: new Map<string, ReadonlySet<string>>(),
  };
  // A new record has to be stored before it is returned, even for a read, or a caller's later
  // write to it would be lost. For a known domain this puts back the same object.
  purchasesOf(world).set(id, known);
  return known;
}

/** The activities of the module in the request, and those of them that the domain has. */
function activitiesIn(call: Call) {
  const module = call.query.get('Assignment_Code') ?? '';
  const known = purchaseOf(call, domainIn(call)).activities.get(module);
  // No entry means that nobody has set this module, so all its activities are offered. An empty
  // set means that all were unticked, so has gives false for each. The two cases must stay apart.
  return activitiesOf(module).map((one) => ({ ...one, isOffered: known?.has(one.code) ?? true }));
}

/**
 * Number(null) is 0, so requests without a domain share the record of domain 0.
 */
const domainIn = ({ query }: Call) => Number(query.get('Ref_Domain_ID'));
/**
 * Empty parts are dropped, so 'A,,B' gives A and B, and an empty text gives an empty set rather
 * than a set with '' in it.
 */
const listIn = (text: unknown) => new Set(String(text).split(',').filter(Boolean));

const tempUsers: readonly (TempUserRow & { Name: string; EmailID: string })[] = [
  { ARN_No: 'ARN-1042', Name: 'Mila Duarte', EmailID: 'mila@broker.example' },
  { ARN_No: 'ARN-1007', Name: 'Tom & Sons', EmailID: 'office@sons.example' },
  ...Array.from({ length: 58 }, (_, i) => ({
    ARN_No: `ARN-${2000 + i}`,
    Name: `Broker ${i + 1}`,
    EmailID: `broker${i + 1}@broker.example`,
  })),
];

function findTempUsers({ query }: Call): TempUserRow[] {
  // A missing or empty search matches each row that has the chosen column, because includes('') is
  // true.
  const text = (query.get('UserSearch') ?? '').toLowerCase();
  // Flag counts the columns from 1: with 2 the index is 1 and the search is in Name. A missing
  // flag gives index -1, so member is undefined and the result is empty.
  const member = (['ARN_No', 'Name', 'EmailID'] as const)[Number(query.get('Flag')) - 1];
  return member ? tempUsers.filter((row) => row[member]?.toLowerCase().includes(text)) : [];
}

export const moduleTypes: Subject = {
  pages: [...typePages, ...tempPages],
  administrators: {
    [`GET ${AssignModuleType.GetModuleTypePurchase}`]: onPages('view', typePages, (call) => {
      const { types } = purchaseOf(call, domainIn(call));
      return Object.keys(modules).map((Module_Type) => ({
        Module_Type,
        IsChecked: types.has(Module_Type),
      }));
    }),
    [`POST ${AssignModuleType.AssignModuleTypePurchase}`]: onPages('edit', typePages, (call) => {
      const sent = call.body as { Ref_Domain_ID: number; ModuleTypeValues: string };
      // The sent list replaces the whole set, so a type that is left out of it is taken from the
      // domain.
      purchaseOf(call, sent.Ref_Domain_ID).types = listIn(sent.ModuleTypeValues);
      return 'Module Types Assigned Successfully.';
    }),
    [`GET ${AssignModuleType.ModuleActivitiesPurchase}`]: onPages('view', typePages, (call) =>
      activitiesIn(call).map(({ code, isOffered, name }) => ({
        ActivityPurchase_Code: code,
        ActivityPurchase_Name: name,
        IsChecked: isOffered,
      })),
    ),
    [`POST ${AssignModuleType.ModuleActivitiesPurchase}`]: onPages('edit', typePages, (call) => {
      const sent = call.body as {
        Ref_Domain_ID: number;
        AssignmentModule_Code: string;
        ActivityPurchase_Code_Concatinated: string;
      };
      // Replaces the set of this one module; the domain's other modules keep theirs.
      purchaseOf(call, sent.Ref_Domain_ID).activities.set(
        sent.AssignmentModule_Code,
        listIn(sent.ActivityPurchase_Code_Concatinated),
      );
      return 'Activities Assigned Successfully.';
    }),
    [`GET ${RuleConditionModule.GetModTypes}`]: (call) =>
      [...purchaseOf(call, domainIn(call)).types].map((Module_Type) => ({ Module_Type })),
    // An unknown type gives an empty list. The code sent with each name is the key that activities
    // are asked for by, such as M-LEARNINGPATH for 'LEARNING PATH'.
    [`GET ${RuleConditionModule.GetModNames}`]: ({ query }) =>
      (modules[query.get('ModuleType') ?? ''] ?? []).map((Module_Name) => ({
        AssignmentModule_Code: codeOf(Module_Name),
        Module_Name,
      })),
    [`GET ${RuleConditionModule.GetEventList}`]: (call) =>
      activitiesIn(call)
        .filter(({ isOffered }) => isOffered)
        .map(({ code, name }) => ({ Activity_Code: code, Activity_Name: name })),
    [`GET ${RuleConditionModule.GetModuleListForRuleCondition}`]: ({ tenant, query }) =>
      objectsOf(tenant, query.get('ModuleName') ?? ''),
    [`GET ${AssignAudienceRule.getUserTempTableData}`]: onPages('view', tempPages, findTempUsers),
  },
};
