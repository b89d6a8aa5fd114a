/*
 * Keeps each tenant's audience rules, lets administrators change them, and carries them out when
 * somebody signs in. A rule from the editor is made in two steps: save stores its name, switches
 * and days, and assign then gives it an audience, a condition and objects. Until the second step
 * it has no objects, so it assigns nothing. At sign-in the same list is read, and the objects of
 * the rules that reach the person today go into the tenant's assignments.
 */
import { perTenant } from '#demo-server/memory';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { conditionsOf, holdsAtSignIn } from '#demo-server/subjects/audiences/conditions';
import { isMember } from '#demo-server/subjects/audiences/membership';
import { objectsOf } from '#demo-server/subjects/audiences/module-objects';
import { codeOf, learnedKinds, modules } from '#demo-server/subjects/audiences/modules';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { AssignAudienceRule } from '#protocol/audiences/paths';
import type {
  AudienceRuleRow,
  ProgressiveFilter,
  RuleAudience,
  StoredAssignment,
  TargetedAudience,
} from '#protocol/audiences/rules';
import { dayText, monthFirst, yearFirst } from '#protocol/dates';

const pages = [page('audience/rules', 'Audiences', 'Audience rules')];

export interface Rule {
  /**
   * Fixed once given, since assignmentCode builds the codes of the rule's assignments from it.
   */
  readonly code: string;
  name: string;
  about: string;
  isActive: boolean;
  isMailed: boolean;
  isOnce: boolean;
  isProgressive: boolean;
  /** The first and the last day, such as 2026-03-09. */
  from: string;
  /**
   * Empty means that the rule has no last day, just as an empty from means no first day.
   */
  until: string;
  audience: string;
  /**
   * Empty means that no condition has to hold at sign-in.
   */
  condition: string;
  objects: readonly StoredAssignment[];
}

const usual = { isMailed: false, isOnce: false, isActive: true, from: '', until: '' };

/**
 * Builds one object for the sample rules. The fields in more are spread last, so they win over the
 * defaults. The ID is a number here but text in readObjects; both come out the same where they are
 * put into a code or an assignment.
 */
function assignment(
  tenant: Tenant,
  module: string,
  id: number,
  more: Partial<StoredAssignment> = {},
) {
  return {
    assignmentModule_Code: codeOf(module),
    assignmentModule: module,
    objectID: id,
    objectName: objectsOf(tenant, module).find(({ ID }) => ID === id)?.Name,
    catalog: false,
    isAssignment: true,
    ...more,
  };
}

export const rulesOf = perTenant((tenant): Rule[] => [
  {
    ...usual,
    code: 'r100',
    name: 'Safety, north',
    about: 'For all who work in the north',
    isProgressive: false,
    audience: 'a101',
    condition: 'c101',
    objects: [
      assignment(tenant, 'COURSE', 111, { dueDate: '2027-06-30T18:30:00', noOfAssignments: 1 }),
      assignment(tenant, 'LEARNING PATH', 503, { expireINDays: 30 }),
    ],
  },
  {
    ...usual,
    code: 'r101',
    name: 'First weeks',
    about: 'Step by step',
    isProgressive: true,
    audience: 'a107',
    condition: 'c100',
    objects: [
      assignment(tenant, 'COURSE', 102, { Days: 7, OnBasisOf: 'JOIN' }),
      assignment(tenant, 'COURSE', 105, { OnDate: '2027-03-01T00:00:00', OnBasisOf: 'JOIN' }),
    ],
  },
]);

interface RuleRequest {
  readonly Rule_Code?: string;
  readonly Rule_Name: string;
  readonly Rule_Description?: string;
  readonly Is_Active?: boolean;
  readonly Is_MailSend?: boolean;
  readonly OneTimeAssign?: boolean;
  readonly ProgressiveAssignment?: boolean;
  readonly Valid_From?: string | null;
  readonly Valid_UpTo?: string | null;
  readonly Task: 'I' | 'U' | 'D';
}

interface AssignmentRequest {
  readonly Rule_Code: string;
  readonly Audience_Code: string;
  readonly RuleCondition_Code: string;
  /**
   * All objects in one text, grouped by module, such as 'M-COURSE#111~…,102~…|M-DOCUMENT#5~…'.
   * readObjects takes it apart.
   */
  readonly Rules_Data: string;
}

function find(tenant: Tenant, code: string | undefined): Rule | undefined {
  return rulesOf(tenant).find((one) => one.code === code);
}

/** Adds a rule with the next free code. */
export function addRule(tenant: Tenant, rule: Omit<Rule, 'code'>): Rule {
  const rules = rulesOf(tenant);
  // The new number is one above the highest in the list: r100 and r101 give r102. The 99 makes
  // r100 the first code of an empty list. Codes must be one letter and a number, or the maximum
  // becomes NaN.
  const added = {
    ...rule,
    code: `r${Math.max(99, ...rules.map(({ code }) => Number(code.slice(1)))) + 1}`,
  };
  rules.push(added);
  return added;
}

function save({ tenant, body }: Call): string {
  const sent = body as RuleRequest;
  const rules = rulesOf(tenant);
  const own = find(tenant, sent.Rule_Code);
  // Deleting is handled before the name is read, so a request with just the code is enough. An
  // unknown code gets the same reply and changes nothing.
  if (sent.Task === 'D') {
    if (own) rules.splice(rules.indexOf(own), 1);
    return 'Rule Deleted Successfully';
  }
  const name = sent.Rule_Name;
  // Names must differ by more than case. The rule being changed is left out of the comparison, or
  // it could not be saved under its own name. For a new rule own is undefined, so the whole list
  // is compared.
  const isTaken = rules.some((one) => one !== own && one.name.toLowerCase() === name.toLowerCase());
  if (isTaken) return `Rule Already Exists,${rules[0]?.code ?? ''},${rules[0]?.name ?? ''}`;
  const day = (text?: string | null) => {
    // Text that starts with four digits is read year first, other text month first. What can't be
    // read gives '', which means no limit on that side.
    const read = /^\d{4}/.test(text ?? '') ? yearFirst(text) : monthFirst(text);
    return read ? dayText(read) : '';
  };
  const values = {
    name,
    about: sent.Rule_Description ?? '',
    isActive: Boolean(sent.Is_Active),
    isMailed: Boolean(sent.Is_MailSend),
    isOnce: Boolean(sent.OneTimeAssign),
    isProgressive: Boolean(sent.ProgressiveAssignment),
    from: day(sent.Valid_From),
    until: day(sent.Valid_UpTo),
  };
  if (own) {
    // Written onto the stored object, so the rule keeps its code, audience, condition and objects,
    // none of which are in values.
    Object.assign(own, values);
    return `Rule Updated Successfully,${own.code},${name}`;
  }
  const added = addRule(tenant, { ...values, audience: '', condition: '', objects: [] });
  return `Rule Added Successfully,${added.code},${name}`;
}

/**
 * Requests write a missing value as the word null. A field that is cut off at the end takes the
 * default, so both come out as undefined.
 */
const valueOf = (text = 'null') => (text === 'null' ? undefined : text);
/**
 * Puts month-day-year into year-month-day: '03-09-2026 18:30:00' gives 2026-03-09T18:30:00, and
 * without a clock the time is 00:00:00. Numbers aren't padded, and text that doesn't fit the
 * pattern comes back as it was.
 */
const momentOf = (text?: string) =>
  valueOf(text)?.replace(/^(\d+)-(\d+)-(\d+)(?: (.+))?$/, (_, month, day, year, clock) =>
    [year, month, day].join('-').concat('T', (clock as string | undefined) ?? '00:00:00'),
  );

/** The code of an assignment, which each rule has of its own, even if others assign the same. */
const assignmentCode = (rule: Rule, { assignmentModule_Code, objectID }: StoredAssignment) =>
  `as-${rule.code}-${assignmentModule_Code}-${objectID}`;

/** Reads all assignments from the text in a request. */
function readObjects(tenant: Tenant, text: string): StoredAssignment[] {
  // The separators are nested: a bar between modules, # between a module's code and its objects, a
  // comma between objects and ~ between the fields of one object.
  return text
    .split('|')
    .filter(Boolean)
    .flatMap((part) => {
      const [module = '', objects = ''] = part.split('#');
      // codeOf drops spaces and signs, so a code can't be turned back into a name. Instead each
      // known name is encoded and compared: M-LEARNINGPATH finds 'LEARNING PATH'. An unknown code
      // leaves the name undefined, and with it the object's name.
      const name = Object.values(modules)
        .flat()
        .find((one) => codeOf(one) === module);
      return objects.split(',').map((object): StoredAssignment => {
        const fields = object.split('~');
        // Fields are known by position alone: id is at 0 and noOfAssignments at 5, then Days at 6
        // up to dueDate at 12. A field added anywhere but at the end shifts those after it.
        const [id = '', selectAll, catalog, expireINDays, expireOn, noOfAssignments] = fields;
        const [Days, OnDate, OnBasisOf, isRecommended, isAssignment, dueDays, dueDate] =
          fields.slice(6);
        // A switch is on only for the exact word true. A missing moment is stored as a fixed early
        // one, 1970 for expireOn and 1900 for OnDate and dueDate, while other missing values stay
        // undefined.
        return {
          assignmentModule_Code: module,
          assignmentModule: name,
          objectID: id,
          objectName: objectsOf(tenant, name ?? '').find(({ ID }) => String(ID) === id)?.Name,
          selectAll: selectAll === 'true',
          catalog: catalog === 'true',
          expireINDays: valueOf(expireINDays),
          expireOn: momentOf(expireOn) ?? '1970-01-01T00:00:00',
          noOfAssignments: valueOf(noOfAssignments),
          Days: valueOf(Days),
          OnDate: momentOf(OnDate) ?? '1900-01-01T00:00:00',
          OnBasisOf: valueOf(OnBasisOf),
          isRecommended: isRecommended === 'true',
          isAssignment: isAssignment === 'true',
          dueDays: valueOf(dueDays),
          dueDate: momentOf(dueDate) ?? '1900-01-01T00:00:00',
        };
      });
    });
}

/**
 * The rule and the audience are both looked up before the first write, so a request that names an
 * unknown one leaves the rule as it was. The sent objects replace the earlier ones; they aren't
 * added to them.
 */
function assign({ tenant, body }: Call): string {
  const sent = body as AssignmentRequest;
  const rule = find(tenant, sent.Rule_Code);
  if (!rule) return 'Rule Not Found';
  const isThere = audiencesOf(tenant).some(({ code }) => code === sent.Audience_Code);
  if (!isThere) return 'Audience Not Found';
  rule.audience = sent.Audience_Code;
  rule.condition = sent.RuleCondition_Code;
  rule.objects = readObjects(tenant, sent.Rules_Data);
  return 'Rule Assigned Successfully';
}

/**
 * The code contains the rule's own code, so although all rules are walked, the same course in
 * another rule stays. A code that fits nothing gets the same reply.
 */
function removeAssignment({ tenant, body }: Call): string {
  const { AudienceAssignment_Code: code } = body as StoredAssignment;
  for (const rule of rulesOf(tenant)) {
    rule.objects = rule.objects.filter((one) => assignmentCode(rule, one) !== code);
  }
  return 'Assignment Deleted Successfully';
}

/** Whether a rule applies to somebody today. */
export function isReached(tenant: Tenant, account: Account, rule: Rule): boolean {
  const today = dayText(new Date());
  const audience = audiencesOf(tenant).find(({ code }) => code === rule.audience);
  // Days are compared as text, which works because year, month and day stand in that order. An
  // empty from sorts before each day, and '9999' stands in for an empty until because it sorts
  // after them. The first and last day both count.
  return (
    rule.isActive &&
    today >= rule.from &&
    today <= (rule.until || '9999') &&
    audience !== undefined &&
    isMember(tenant, account, audience.included, audience.excluded)
  );
}

/** Called when somebody signs in: assigns to him what rules have for him today. */
export function carryOutRules(tenant: Tenant, account: Account): void {
  // An empty condition is passed over here, so such a rule depends only on its switch, its days
  // and its audience.
  const due = rulesOf(tenant).filter(
    (rule) =>
      isReached(tenant, account, rule) &&
      (!rule.condition || holdsAtSignIn(tenant, rule.condition)),
  );
  for (const { isProgressive, objects } of due) {
    for (const { assignmentModule_Code, isAssignment, objectID } of objects) {
      // Only courses, learning paths, assessments and documents have a kind. Other objects, such
      // as trainings or badges, give undefined and are skipped below.
      const kind = learnedKinds[assignmentModule_Code];
      // Assignments that come day by day aren't made, since days don't pass in the demo.
      if (!kind || !isAssignment || isProgressive) continue;
      // Person, kind and object are joined by spaces into one text, so course 111 ends in
      // 'CourseIDs 111'. Whatever reads the assignments depends on this order.
      assignmentsOf(tenant).add(`${account.person.UserCode} ${kind} ${objectID}`);
    }
  }
}

export const audienceRules: Subject = {
  pages,
  administrators: {
    // A rule whose audience or condition is no longer found is still listed, with an empty name.
    // An empty day spreads nothing, so FromDate or EndDate is left out instead of being sent as a
    // broken date.
    [`GET ${AssignAudienceRule.RuleList}`]: ({ tenant }) =>
      rulesOf(tenant).map((rule): AudienceRuleRow => ({
        Rule_Code: rule.code,
        Rule_Name: rule.name,
        Rule_Description: rule.about,
        Audience_Master: audiencesOf(tenant).find(({ code }) => code === rule.audience)?.name ?? '',
        Rule_Condition_Master:
          conditionsOf(tenant).find(({ code }) => code === rule.condition)?.name ?? '',
        ...(rule.from && { FromDate: `${rule.from}T00:00:00` }),
        ...(rule.until && { EndDate: `${rule.until}T00:00:00` }),
        Is_Active: rule.isActive,
        Is_MailSend: rule.isMailed,
        OneTimeAssign: rule.isOnce,
        ProgressiveAssignment: rule.isProgressive,
      })),
    [`GET ${AssignAudienceRule.AssignAudienceRuleList}`]: ({ tenant }) =>
      audiencesOf(tenant).map(({ code, name }): RuleAudience => ({
        Audience_Code: code,
        Audience_Name: name,
      })),
    [`GET ${AssignAudienceRule.ProgressiveFilterList}`]: (): ProgressiveFilter[] => [
      { Filter_Code: 'JOIN', Filter_Name: 'Joining date' },
      { Filter_Code: 'LOGIN', Filter_Name: 'First sign-in' },
    ],
    [`POST ${AssignAudienceRule.GetTargetedAudienceData}`]: ({ tenant, body }) => {
      const rule = find(tenant, (body as RuleRequest).Rule_Code);
      // An unknown rule and one without an audience both give an empty list; otherwise the list
      // has exactly one row.
      if (!rule?.audience) return [];
      const { audience, condition, objects } = rule;
      const row: TargetedAudience = {
        Audience_Code: audience,
        Rule_Condition_Code: condition,
        Data: objects.map((one) => ({
          ...one,
          AudienceAssignment_Code: assignmentCode(rule, one),
        })),
      };
      return [row];
    },
    [`POST ${AssignAudienceRule.AddAudienceRule}`]: (call) => {
      // The right needed depends on the body, so the guard is made anew for each request instead
      // of once, as it is for the routes below.
      const right = (call.body as RuleRequest).Task === 'D' ? 'delete' : 'edit';
      return onPages(right, pages, save)(call);
    },
    [`POST ${AssignAudienceRule.AssignRuleTargetAudience}`]: onPages('edit', pages, assign),
    [`POST ${AssignAudienceRule.DeleteAssignment}`]: onPages('edit', pages, removeAssignment),
  },
};
