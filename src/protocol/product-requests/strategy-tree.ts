type Id = number | string;

/**
 * A list as the service writes it: a single element comes alone, and an empty list as nothing,
 * `null` or "".
 */
export type Several<Row> = readonly Row[] | Row | '' | null | undefined;

/**
 * An object that holds a list under the name of its elements. Without any, the list is missing or
 * the object is "".
 */
type Sent<Name extends string, Row> = { readonly [Key in Name]?: Several<Row> } | '' | null;
type Read<Name extends string, Row> = { readonly [Key in Name]: readonly Row[] };

/** A task of an action plan. */
export interface Task {
  readonly Unique_ID: Id;
  /** How much of it is done, in percent: 0, 25, 50, 75 or 100. */
  readonly Status?: Id;
  /** 1 or 0. */
  readonly IsActive?: Id;
  /** Whether the person in charge is reminded: 1 for yes. */
  readonly Schedular?: Id;
  readonly Task_Name?: string;
  readonly Responsible_Person?: string;
  /** Day first: 09/03/2026. */
  readonly Due_Date?: string;
}

/** A comment on a plan or an area. */
export interface Note {
  readonly Comments?: string;
  readonly CommentedBy?: string;
  /** Day first, with its time: 09/03/2026 02:05 PM. */
  readonly CommentedOn?: string;
}

export interface ActionPlan {
  readonly AP_Code: string;
  readonly Unique_ID: Id;
  readonly Tasks?: Sent<'Task', Task>;
  readonly Comments?: Sent<'Comment', Note>;
}

/**
 * A tactic with its action plan. Names of areas, strategies and tactics are several texts joined by
 * "|".
 */
export interface Tactic {
  readonly Unique_ID: Id;
  readonly Tactic_Name?: string;
  /** "Profiling", "Complement", "Compulsory", or another word of the tenant. */
  readonly Tactic_Type?: string;
  readonly ActionPlan?: ActionPlan | '' | null;
}

interface StrategyTexts {
  readonly ID: Id;
  readonly Strategy_Name?: string;
}

interface AreaTexts {
  readonly ID: Id;
  readonly Area_Name?: string;
}

interface SentStrategy extends StrategyTexts {
  readonly Roles?: { readonly Tactics?: Sent<'Tactic', Tactic> } | '' | null;
}

interface SentArea extends AreaTexts {
  readonly Strategies?: Sent<'Strategy', SentStrategy>;
}

export interface StrategyTreeReply {
  readonly Breadcrum?: string;
  readonly Areas?: Sent<'Area', SentArea>;
}

export interface Strategy extends StrategyTexts {
  readonly Roles?: { readonly Tactics: Read<'Tactic', Tactic> };
}

export interface Area extends AreaTexts {
  readonly Strategies?: Read<'Strategy', Strategy>;
}

/** All areas with their strategies and tactics. */
export interface StrategyTree {
  readonly Breadcrum?: string;
  readonly Areas?: Read<'Area', Area>;
}

export function asList<Row extends object>(value: Several<Row>): readonly Row[] {
  if (!value) return [];
  return Array.isArray(value) ? (value as readonly Row[]) : [value as Row];
}

/** Turns the service's reply into plain lists. */
export function readStrategyTree(reply: StrategyTreeReply | null): StrategyTree {
  const { Areas, ...tree } = reply ?? {};
  return Areas ? { ...tree, Areas: { Area: asList(Areas.Area).map(readArea) } } : tree;
}

function readArea({ Strategies, ...area }: SentArea): Area {
  if (!Strategies) return area;
  return { ...area, Strategies: { Strategy: asList(Strategies.Strategy).map(readStrategy) } };
}

function readStrategy({ Roles, ...strategy }: SentStrategy): Strategy {
  if (!Roles || !Roles.Tactics) return strategy;
  return { ...strategy, Roles: { Tactics: { Tactic: asList(Roles.Tactics.Tactic) } } };
}
