type Id = number | string;

/** How the service writes a list: none, one, or several. What is empty may also be `null` or "". */
export type Several<Row> = readonly Row[] | Row | '' | null | undefined;

/** A list lies in an object under the name of its elements, which is missing or "" without any. */
type Sent<Name extends string, Row> = { readonly [Key in Name]?: Several<Row> } | '' | null;
type Read<Name extends string, Row> = { readonly [Key in Name]: readonly Row[] };

/** A step of an action plan. */
export interface Task {
  readonly Unique_ID: Id;
  /** How much of it is done, in percent: 0, 25, 50, 75 or 100. */
  readonly Status?: Id;
  /** 1 or 0. */
  readonly IsActive?: Id;
  /** 1 if the responsible person is reminded. */
  readonly Schedular?: Id;
  readonly Task_Name?: string;
  readonly Responsible_Person?: string;
  /** Day first: 09/03/2026. */
  readonly Due_Date?: string;
}

/** What somebody has written on a plan or an area. */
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

/** Names of areas, strategies and tactics join several texts by "|". */
export interface Tactic {
  readonly Unique_ID: Id;
  readonly Tactic_Name?: string;
  /** "Profiling", "Complement", "Compulsory", or a kind of the tenant's own. */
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

/** Areas with their strategies, and the tactics of these. */
export interface StrategyTree {
  readonly Breadcrum?: string;
  readonly Areas?: Read<'Area', Area>;
}

export function asList<Row extends object>(value: Several<Row>): readonly Row[] {
  if (!value) return [];
  return Array.isArray(value) ? (value as readonly Row[]) : [value as Row];
}

/** The reply with regular lists of areas, strategies and tactics. */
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
