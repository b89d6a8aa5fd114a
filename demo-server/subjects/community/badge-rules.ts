/*
 * Lets administrators manage the rules that award badges: their period, conditions, target users,
 * badge and stages. The rules of a tenant are one array of objects, which the handlers find
 * through ruleOf and change in place, and the awards are worked out from the same array. A badge
 * has to be assigned before conditions can be given one of its stages. Changing or removing the
 * badge clears those stages again.
 */
import { perTenant } from '#demo-server/memory';
import { activitiesOf, codeOf, modules } from '#demo-server/subjects/audiences/modules';
import { everybody } from '#demo-server/subjects/classroom/batches';
import {
  badges,
  demoBadgeRules,
  type StoredBadgeRule,
  type StoredCondition,
} from '#demo-server/subjects/community/demo-badges';
import { pickerMasters } from '#demo-server/subjects/community/master-pages';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import type {
  BadgeConditionBody,
  BadgeRuleBody,
  BadgeStageMap,
  StagedConditionRow,
  TargetUserRow,
  TargetUsersBody,
} from '#protocol/community/badge-rules';
import { Rules } from '#protocol/community/paths';

const pages = [page('badgerules', 'Badges', 'Badge rules')];

/** The rules by which learning earns badges. */
export const badgeRulesOf = perTenant(({ domainID }) => demoBadgeRules(domainID));

/**
 * Finds the entry of modules, its type with its names, that has a name with this code. Codes are
 * derived from the names, so they are compared that way round. Gives undefined for an unknown
 * code.
 */
const typeOf = (module: string) =>
  Object.entries(modules).find(([, names]) => names.some((name) => codeOf(name) === module));

/**
 * Finds the rule that a request is about, by the code in the query or else in the body. It returns
 * the stored object, not a copy, so what callers change is kept. An unknown code ends the request
 * with a 404.
 */
function ruleOf({ body, query, tenant }: Call): StoredBadgeRule {
  const code = query.get('Rule_Code') ?? (body as { Rule_Code?: string } | null)?.Rule_Code;
  const rule = badgeRulesOf(tenant).find((one) => one.code === code);
  if (!rule) throw new Refusal(404);
  return rule;
}

/**
 * Holds just the fields of the rule's form. Code, badge, conditions and targets are left out, so
 * that editing a rule doesn't touch them.
 */
const valuesOf = ({ End_Date, Is_Active, Rule_Name, Start_Date }: BadgeRuleBody) => ({
  name: Rule_Name,
  isActive: Is_Active,
  start: Start_Date,
  end: End_Date,
});

/**
 * A new rule has no targets or badge yet, so it awards nothing until both are added.
 */
function addRule({ body, tenant }: Call): string {
  const code = `BR-${crypto.randomUUID().slice(0, 8)}`;
  const values = valuesOf(body as BadgeRuleBody);
  badgeRulesOf(tenant).push({ ...values, code, badge: '', conditions: [], targets: [] });
  return code;
}

/**
 * Serves both adding and editing. Without a code a condition gets a new one; with a known code it
 * is replaced.
 */
function saveCondition(call: Call): string {
  const sent = call.body as { RuleCondition_Code?: string } & BadgeConditionBody;
  const { conditions } = ruleOf(call);
  const { RuleCondition_Code: code = `BC-${crypto.randomUUID().slice(0, 8)}` } = sent;
  const place = conditions.findIndex((one) => one.code === code);
  // The stage isn't part of the form, so it is taken over from the old condition. For a new one
  // place is -1, which finds nothing and gives "".
  const condition = { code, sent, stage: conditions[place]?.stage ?? '' };
  // Replaces the condition at its place, so the order stays. For a new one it starts at the end,
  // where there is nothing to remove, and so appends.
  conditions.splice(place < 0 ? conditions.length : place, 1, condition);
  return code;
}

/**
 * Turns the stored codes into names for the list. A module or stage that is not found is shown as
 * "".
 */
function conditionRow({ code, sent, stage }: StoredCondition): StagedConditionRow {
  const [, names = []] = typeOf(sent.AssignmentModule_Code) ?? [];
  const activities = sent.Activity_Codes.split(',');
  return {
    RuleCondition_Code: code,
    Module_Name: names.find((name) => codeOf(name) === sent.AssignmentModule_Code) ?? '',
    Activity_Names: activitiesOf(sent.AssignmentModule_Code)
      .filter((one) => activities.includes(one.code))
      .map(({ name }) => name)
      .join(', '),
    NumberofActivities: sent.NumberofActivities,
    MinimumCriteria: sent.MinimumCriteria,
    BadgeStage:
      badges.flatMap(({ stages }) => stages).find((one) => one.code === stage)?.name ?? '',
  };
}

function conditionDetails({ query, tenant }: Call) {
  // The request is answered by the condition's code alone, so the conditions of all the tenant's
  // rules are searched.
  const found = badgeRulesOf(tenant)
    .flatMap(({ conditions }) => conditions)
    .find(({ code }) => code === query.get('RuleCondition_Code'));
  if (!found) return [];
  const [Module_Type = ''] = typeOf(found.sent.AssignmentModule_Code) ?? [];
  return [{ ...found.sent, Module_Type }];
}

/** Assigns conditions to a stage; "" takes them out of it. */
function setStage(call: Call, codes: string, stage: string): string {
  // The codes are separated by commas. Codes that are not in this rule are ignored.
  for (const condition of ruleOf(call).conditions)
    if (codes.split(',').includes(condition.code)) condition.stage = stage;
  return 'Done';
}

/**
 * Adds groups and single users as targets of a rule. Everything that was sent is checked first, so
 * an unknown code or value leaves the targets as they were.
 */
function addTargets(call: Call): string {
  const { Ref_UserMasterData_IDs, User_Codes } = call.body as TargetUsersBody;
  const rule = ruleOf(call);
  // An empty part becomes an empty list, which flatMap drops, so an empty field means no users and
  // not one user without a code.
  const codes = User_Codes.split(',').flatMap((code) => code.trim() || []);
  const known = new Set(everybody(call.tenant).map(({ person }) => person.UserCode.toLowerCase()));
  const unknown = codes.filter((code) => !known.has(code.toLowerCase()));
  if (unknown.length) return `Invalid User Code: ${unknown.join(', ')}`;
  // Parts that are not numbers, and 0, are dropped in the same way: "12,,x" gives 12.
  const values = Ref_UserMasterData_IDs.split(',').flatMap((id) => Number(id) || []);
  const offered = pickerMasters(call.tenant).flatMap(({ Masters }) =>
    Masters.map(({ id }) => Number(id)),
  );
  if (!values.every((value) => offered.includes(value))) return 'Invalid User Master Data';
  const wanted = [
    ...values.map((value) => ({ value })),
    ...codes.map((userCode) => ({ userCode })),
  ];
  for (const target of wanted) {
    // A target has either a value or a user code, and the one it has decides whether the rule has
    // it already. This makes it harmless to send the same target twice.
    const isKnown = rule.targets.some((one) =>
      'value' in target ? one.value === target.value : one.userCode === target.userCode,
    );
    // Worked out again for each target, since the one before may have been added. Targets 1 and 4
    // give 5, and the 0 makes the first one 1.
    const id = Math.max(0, ...rule.targets.map((one) => one.id)) + 1;
    if (!isKnown) rule.targets.push({ id, ...target });
  }
  return 'Target Users saved successfully!!!';
}

/**
 * Lists the targets that are groups; people lists the single users. Both give the target's id, by
 * which it can be removed.
 */
function groups(call: Call): TargetUserRow[] {
  const masters = pickerMasters(call.tenant);
  return ruleOf(call).targets.flatMap(({ id, value }) => {
    if (value === undefined) return [];
    // The target stores just the value, so its master is found by looking for the one that offers
    // it. If none does, the names are empty and the row can still be removed.
    const master = masters.find(({ Masters }) => Masters.some((row) => row.id === value));
    return {
      Ref_BadgeRuleTargetUser_ID: id,
      UserMaster_Name: master?.MasterName ?? '',
      UserMasterData_Name: master?.Masters.find((row) => row.id === value)?.name ?? '',
    };
  });
}

function people(call: Call): TargetUserRow[] {
  return ruleOf(call).targets.flatMap(({ id, userCode }) => {
    if (!userCode) return [];
    const found = everybody(call.tenant).find(
      ({ person }) => person.UserCode.toLowerCase() === userCode.toLowerCase(),
    );
    // A user who can't be found is still listed by code, with an empty name.
    const full_name = found?.person.full_name ?? '';
    return { Ref_BadgeRuleTargetUser_ID: id, User_Code: userCode, full_name };
  });
}

const view = (reply: (call: Call) => unknown) => onPages('view', pages, reply);
const edit = (reply: (call: Call) => unknown) => onPages('edit', pages, reply);

export const badgeRules: Subject = {
  pages,
  administrators: {
    [`GET ${Rules.RuleList}`]: view(({ tenant }) =>
      badgeRulesOf(tenant).map(({ code, end, isActive, name, start }) => ({
        Rule_Code: code,
        Rule_Name: name,
        Is_Active: isActive ? 1 : 0,
        Start_Date: start,
        End_Date: end,
      })),
    ),
    [`POST ${Rules.AddRules}`]: edit(addRule),
    [`POST ${Rules.EditRules}`]: edit((call) => {
      const rule = ruleOf(call);
      // Writes into the stored rule, which keeps its conditions, targets and badge.
      return Object.assign(rule, valuesOf(call.body as BadgeRuleBody)).code;
    }),
    [`POST ${Rules.DelRules}`]: onPages('delete', pages, (call) => {
      const rules = badgeRulesOf(call.tenant);
      // ruleOf throws for an unknown code before splice runs. That matters, as an index of -1
      // would remove the last rule.
      rules.splice(rules.indexOf(ruleOf(call)), 1);
      return 'Deleted';
    }),
    [`POST ${Rules.RuleConds}`]: edit(saveCondition),
    [`POST ${Rules.EditRuleCond}`]: edit(saveCondition),
    [`GET ${Rules.RuleCondList}`]: view((call) => ruleOf(call).conditions.map(conditionRow)),
    [`GET ${Rules.RuleCondListForProg}`]: view((call) => ruleOf(call).conditions.map(conditionRow)),
    [`GET ${Rules.RuleCondDtls}`]: view(conditionDetails),
    [`POST ${Rules.RmvRuleCond}`]: edit((call) => {
      const rule = ruleOf(call);
      const { RuleCondition_Code } = call.body as { RuleCondition_Code: string };
      // A code that is not in the rule removes nothing, and the answer is the same.
      rule.conditions = rule.conditions.filter(({ code }) => code !== RuleCondition_Code);
      return 'Deleted';
    }),
    [`GET ${Rules.BadgesList}`]: view(() =>
      badges.map(({ code, name, type }) => ({
        Badge_Code: code,
        BadgeName: name,
        BadgeType: type,
      })),
    ),
    [`GET ${Rules.BadgeStageList}`]: view(({ query }) =>
      badges
        .filter(({ code }) => code === query.get('Badge_Code'))
        .flatMap(({ stages }) => stages)
        .map(({ code, name }) => ({ BadgeStageDetails_Code: code, BadgeStage: name })),
    ),
    [`GET ${Rules.AssignedBadgeDetails}`]: view((call) =>
      badges
        .filter(({ code }) => code === ruleOf(call).badge)
        .map(({ code, name, type }) => ({ Badge_Code: code, BadgeName: name, BadgeType: type })),
    ),
    [`POST ${Rules.AssignBadge}`]: edit((call) => {
      const { Badge_Code } = call.body as { Badge_Code: string };
      const rule = ruleOf(call);
      // Stages belong to a badge, so another badge makes the old ones meaningless. Assigning the
      // same badge again keeps them.
      if (rule.badge !== Badge_Code) for (const condition of rule.conditions) condition.stage = '';
      rule.badge = Badge_Code;
      return badges.find(({ code }) => code === Badge_Code)?.type;
    }),
    [`POST ${Rules.RmvAssignedBadge}`]: edit((call) => {
      const rule = ruleOf(call);
      const { Badge_Code } = call.body as { Badge_Code: string };
      // The request has to name the badge that the rule has now, or nothing is removed.
      if (rule.badge !== Badge_Code) throw new Refusal(404);
      for (const condition of rule.conditions) condition.stage = '';
      rule.badge = '';
      return 'Removed';
    }),
    [`POST ${Rules.RuleCondBSMap}`]: edit((call) => {
      const { BadgeStageDetails_Code, RuleCondition_Codes } = call.body as BadgeStageMap;
      // Only stages of the rule's own badge are accepted. A rule without a badge finds none here
      // and is refused as well.
      const badge = badges.find(({ code }) => code === ruleOf(call).badge);
      if (!badge?.stages.some(({ code }) => code === BadgeStageDetails_Code))
        throw new Refusal(404);
      return setStage(call, RuleCondition_Codes, BadgeStageDetails_Code);
    }),
    [`POST ${Rules.RmvBSfromRuleCond}`]: edit((call) => {
      const { RuleCondition_Code } = call.body as { RuleCondition_Code: string };
      return setStage(call, RuleCondition_Code, '');
    }),
    [`GET ${Rules.ManadatoryMasterList}`]: view(({ tenant }) => pickerMasters(tenant)),
    [`POST ${Rules.ManageTargetUsers}`]: edit(addTargets),
    [`GET ${Rules.TargetUserList}`]: view(groups),
    [`GET ${Rules.SpecificUserList}`]: view(people),
    [`POST ${Rules.RmvTargetUsers}`]: edit((call) => {
      const rule = ruleOf(call);
      const { Ref_BadgeRuleTargetUser_ID: id } = call.body as TargetUserRow;
      // Stored ids are numbers, so the one that was sent is converted before the strict
      // comparison.
      rule.targets = rule.targets.filter((one) => one.id !== Number(id));
      return 'Removed';
    }),
  },
};
