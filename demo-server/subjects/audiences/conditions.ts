/*
 * Keeps the rule conditions of each tenant and serves the requests that list, name, fill, show and
 * delete them. A new condition takes two requests: saveName adds it without events and returns its
 * code, and changeEvents then uses that code to store the events. Events arrive as parallel joined
 * strings, are kept as records, and are joined again with the names of modules, activities and
 * objects in details. Apart from these requests, holdsAtSignIn evaluates a stored condition
 * against today's date.
 */
import { perTenant } from '#demo-server/memory';
import { objectsOf } from '#demo-server/subjects/audiences/module-objects';
import { codeOf, modules, activitiesOf } from '#demo-server/subjects/audiences/modules';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type { ConditionDetailsRow, eventLists } from '#protocol/audiences/conditions';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { AssignAudienceRule, RuleConditionModule } from '#protocol/audiences/paths';
import { dayText, typedDay } from '#protocol/dates';

const pages = [page('audience/conditions', 'Audiences', 'Rule conditions')];

/**
 * The count, the days and the criterion stay as the text that was sent. They become numbers when
 * details builds its rows, where an empty daysAfterLogin turns into null.
 */
interface StoredEvent {
  readonly module: string;
  readonly activity: string;
  /** Ids joined by ","; "0" for all objects, or where there are none. */
  readonly objects: string;
  readonly isAll: boolean;
  readonly count: string;
  readonly daysAfterLogin: string;
  readonly criterion: readonly [from: string, to: string];
  /** The first and the last day, such as 2026-03-09. */
  readonly login: readonly [from: string, to: string];
}

/**
 * The code is the fixed key. The events are replaced as a whole list and not changed one by one,
 * as their read-only type demands.
 */
interface Condition {
  readonly code: string;
  name: string;
  about: string;
  events: readonly StoredEvent[];
}

/**
 * Defaults for the conditions below. They are spread first, so that a condition can override one,
 * as c102 does with its objects.
 */
const usual = {
  objects: '0',
  isAll: false,
  count: '1',
  daysAfterLogin: '',
  criterion: ['', ''],
  login: ['', ''],
} as const;

export const conditionsOf = perTenant((): Condition[] => {
  // Events refer to modules by code, not by name. Details and holdsAtSignIn compare with codeOf as
  // well, so these must come from the same function.
  const login = codeOf('Login');
  const course = codeOf('COURSE');
  return [
    {
      code: 'c100',
      name: 'First sign-in',
      about: 'Whoever is new',
      events: [{ ...usual, module: login, activity: 'FIRST' }],
    },
    {
      code: 'c101',
      name: 'Every sign-in',
      about: '',
      events: [{ ...usual, module: login, activity: 'SIGNIN' }],
    },
    {
      code: 'c102',
      name: 'Course done | Safety',
      about: 'One of two courses',
      events: [{ ...usual, module: course, activity: 'COMPLETED', objects: '101,105' }],
    },
  ];
});

interface ConditionRequest {
  readonly Flag?: string;
  readonly Rule_Condition_Code?: string;
  readonly Rule_Condition_Name?: string;
  readonly Rule_Condition_Desc?: string;
  readonly Created_By: string;
}

/**
 * Compares codes exactly, so "C100" doesn't find c100. Null and undefined find nothing.
 */
function find(tenant: Tenant, code: string | null | undefined): Condition | undefined {
  return conditionsOf(tenant).find((one) => one.code === code);
}

function saveName({ tenant, body }: Call): string {
  const sent = body as ConditionRequest;
  const { Rule_Condition_Desc: about = '', Rule_Condition_Name: name = '' } = sent;
  const conditions = conditionsOf(tenant);
  // An existing condition is looked up only under the flag "U". While own is undefined, the name
  // is compared with the whole list and the request adds a condition.
  const own = sent.Flag === 'U' ? find(tenant, sent.Rule_Condition_Code) : undefined;
  const isTaken = conditions.some(
    (one) => one !== own && one.name.toLowerCase() === name.toLowerCase(),
  );
  // An empty name gets the same answer as one that is taken. Capitals don't make a name different.
  if (!name || isTaken) return 'Rule Condition Already Exists';
  if (own) {
    Object.assign(own, { name, about });
    return `Rule Condition Modified Successfully,${own.code}`;
  }
  // One above the highest number in use: after c100 to c102 comes c103. The floor of 99 makes c100
  // the first code when the list is empty.
  const code = `c${Math.max(99, ...conditions.map((one) => Number(one.code.slice(1)))) + 1}`;
  conditions.push({ code, name, about, events: [] });
  return `Rule Condition Added Successfully,${code}`;
}

function remove({ tenant, body }: Call): string {
  const conditions = conditionsOf(tenant);
  const own = find(tenant, (body as ConditionRequest).Rule_Condition_Code);
  if (!own) return 'Rule Condition Not Found';
  conditions.splice(conditions.indexOf(own), 1);
  return 'Rule Condition Deleted Successfully';
}

/** Saves all events of a condition, or deletes one of them. */
function changeEvents({ tenant, body }: Call): string {
  const sent = body as ConditionRequest & ReturnType<typeof eventLists>;
  const own = find(tenant, sent.Rule_Condition_Code);
  if (!own) return 'Rule Condition Not Found';
  // A deletion names its event by module, activity and objects together. The filter keeps an event
  // that differs in at least one of them, so events equal in all three go at once. Comparing the
  // lengths afterwards tells whether something matched.
  if (sent.Flag === 'D') {
    const count = own.events.length;
    own.events = own.events.filter(
      ({ activity, module, objects }) =>
        module !== sent.AssignmentModule_Codes_Concatinated ||
        activity !== sent.Activity_Codes_Concatinated ||
        objects !== sent.ObjectIDs_Concatinated,
    );
    return own.events.length < count ? 'SUCCESS' : 'Rule Condition Event Not Found';
  }
  // Login days arrive as somebody typed them, so they are read in the date format of the person
  // named in Created_By. Without such an account, format 1 is used. A day that typedDay doesn't
  // yield is stored as "".
  const author = tenant.accounts.find(({ person }) => person.UserCode === sent.Created_By);
  const day = (text = '-') => typedDay(text, author?.person.DateFormateID ?? 1) ?? '';
  const list = (text: string, between = ',') => text.split(between);
  // Objects are split at "|" because one entry can itself hold ids joined by ",": "101,105|0"
  // gives "101,105" to the first event and "0" to the second. The other lists have one plain value
  // per event and are split at ",".
  const lists = {
    objects: list(sent.ObjectIDs_Concatinated, '|'),
    activities: list(sent.Activity_Codes_Concatinated),
    counts: list(sent.NoOfActivities_Concatinated),
    days: list(sent.NoOfDaysAfterLogin_Concatinated),
    from: list(sent.MinCriteriaFrom_Concatinated),
    to: list(sent.MinCriteriaTo_Concatinated),
    all: list(sent.SelectAll_Concatinated),
    loginFrom: list(sent.Login_From_Concatinated),
    loginTo: list(sent.Login_To_Concatinated),
  };
  // The list of modules decides how many events there are, and the other lists are read at the
  // same index, with a default where they are shorter. The new list replaces the old one, so a
  // request without modules leaves the condition with no events.
  own.events = list(sent.AssignmentModule_Codes_Concatinated)
    .filter(Boolean)
    .map((module, i) => ({
      module,
      activity: lists.activities[i] ?? '',
      objects: lists.objects[i] ?? '0',
      isAll: lists.all[i] === 'true',
      count: lists.counts[i] ?? '',
      daysAfterLogin: lists.days[i] ?? '',
      criterion: [lists.from[i] ?? '', lists.to[i] ?? ''],
      login: [day(lists.loginFrom[i]), day(lists.loginTo[i])],
    }));
  return 'SUCCESS';
}

/**
 * Stands in the rows for a login day that isn't set.
 */
const none = '1900-01-01T00:00:00';

function details({ tenant, query }: Call): string {
  // The description travels in the rows of the events. A condition without events therefore
  // answers "[]", just as an unknown code does.
  const { about = '', events = [] } = find(tenant, query.get('Rule_Condition_Code')) ?? {};
  const all = Object.entries(modules).flatMap(([type, names]) =>
    names.map((name) => ({ type, name, code: codeOf(name) })),
  );
  const rows = events.map((event): ConditionDetailsRow => {
    const { name = '', type = '' } = all.find(({ code }) => code === event.module) ?? {};
    // ModuleList below joins ids and names with "¶". The names follow the order of objectsOf, not
    // that of the ids, and an id that no object has any more adds no name.
    const ids = event.objects.split(',');
    const names = objectsOf(tenant, name)
      .filter(({ ID }) => ids.includes(String(ID)))
      .map(({ Name }) => Name);
    const activity = activitiesOf(event.module).find(({ code }) => code === event.activity);
    return {
      Rule_Condition_Description: about,
      AssignmentModule_Code: event.module,
      Module_Type: type,
      Module_Name: name,
      Activity_Code: event.activity,
      Activity_Name: activity?.name ?? '',
      ModuleList: event.objects === '0' ? null : `${event.objects}¶${names.join()}`,
      Select_All: event.isAll,
      Numbers_of_Activities: Number(event.count),
      No_Of_Days_After_Login: event.daysAfterLogin ? Number(event.daysAfterLogin) : null,
      MinimumCriteriaFrom: Number(event.criterion[0]),
      MinimumCriteriaTo: Number(event.criterion[1]),
      Login_From: event.login[0] ? `${event.login[0]}T00:00:00` : none,
      Login_To: event.login[1] ? `${event.login[1]}T00:00:00` : none,
    };
  });
  // The answer is JSON text, not the rows themselves, so a caller has to parse it.
  return JSON.stringify(rows);
}

/**
 * Whether somebody who signs in today meets the condition. The demo knows only events of signing
 * in.
 */
export function holdsAtSignIn(tenant: Tenant, code: string): boolean {
  // An unknown code counts as a condition without events. The check of the length is needed
  // because "every" is true for an empty list, which would make such a condition hold for
  // everybody.
  const { events = [] } = find(tenant, code) ?? {};
  // Days are compared as text, which works since year, month and day stand in this order. An empty
  // start lies before any day, and an open end becomes "9999". With the end 2026-03-09 the event
  // holds on that day but not on 2026-03-10. A number of days after login other than 0 makes the
  // condition fail.
  const today = dayText(new Date());
  return (
    events.length > 0 &&
    events.every(
      ({ daysAfterLogin, login: [from, to], module }) =>
        module === codeOf('Login') &&
        !Number(daysAfterLogin) &&
        today >= from &&
        today <= (to || '9999'),
    )
  );
}

export const ruleConditions: Subject = {
  pages,
  administrators: {
    [`GET ${AssignAudienceRule.AssignAudienceRulesCondition}`]: ({ tenant }) =>
      conditionsOf(tenant).map(({ about, code, name }): RuleCondition => ({
        Rule_Condition_Code: code,
        Rule_Condition_Name: name,
        Rule_Condition_Description: about,
      })),
    [`GET ${RuleConditionModule.GetRuleConditionsDetails}`]: details,
    [`POST ${RuleConditionModule.AddRuleCondition}`]: onPages('edit', pages, saveName),
    [`POST ${RuleConditionModule.DelRuleCondition}`]: onPages('delete', pages, remove),
    [`POST ${RuleConditionModule.AddRuleConditionEventMapping}`]: onPages(
      'edit',
      pages,
      changeEvents,
    ),
  },
};
