import { readStatus } from '#data/courses/status';
import { hasJoined } from '#data/learning-paths/has-joined';
import {
  checkIfStepAlreadyCompleted,
  coversSteps,
  isOnlyFeedback,
  mayLackFeedback,
  whichLackFeedback,
} from '#data/learning-paths/path-steps';
import { isOff, isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type {
  DeviceStepRecord,
  LearningPathStepRecord,
  LearningPathWithCoursesRow,
} from '#protocol/learning-paths/paths';

/** The rules by which a page opens and completes steps. */
export interface StepRules {
  /**
   * The status that completes a step: exactly a word of its condition, one that contains it, or any
   * success.
   */
  readonly closes: 'word' | 'contains' | 'reached';
  /** Whether the condition for an inner path may have several shares, of which one is enough. */
  readonly hasSeveralShares: boolean;
  readonly opens: 'inTurn' | 'afterDone' | 'byCount' | 'byShare';
  /**
   * Whether a step that only feedback closes locks the next one until that was given. Steps without
   * a form for it lock nothing.
   */
  readonly locksUntilFeedback?: boolean;
  /** Whether `StageCompleted` shows as "(2 of 5)", not as it is. */
  readonly saysStages: boolean;
}

/** A step with the data for its page. The fields of the record stay as they came. */
export interface LaunchStep extends DeviceStepRecord {
  /** Identifies the step on the page. */
  readonly key: string;
  /** The id of the path that contains it. */
  readonly Ref_LearningPath_ID: string;
  /** The id of the path above that one; 0 for steps of the page's own path. */
  readonly parentLPID: string;
  readonly IsEnrolled: string;
  readonly isStepCompleted: boolean;
  /** Whether only feedback is missing, as far as the service's count of steps tells it. */
  readonly lacksFeedback: boolean;
  /** The step's place in its list, in percent. */
  readonly currentPercent: number;
  /** Whether the path's progress has reached it. */
  readonly stepActive: boolean;
  /** Whether the learner can take it now. */
  readonly linearActive: boolean;
  /** If the step is a path that was opened, its steps. */
  readonly inner?: InnerPath;
}

/** A path within a path. */
export interface InnerPath {
  readonly status: 'loading' | 'failed' | 'ready';
  readonly steps: readonly LaunchStep[];
}

/** The server's reply for an inner path. */
export interface Branch {
  readonly status: InnerPath['status'];
  readonly row?: LearningPathWithCoursesRow;
}

/** How many levels of inner paths a page shows. */
export const deepest = 2;

export const isPath = ({ Step }: LearningPathStepRecord) => kindOf(Step) === 'LEARNINGPATH';
export const kindOf = (word: string) => word.trim().toUpperCase();

const plain = (text: number | string | undefined) =>
  String(text ?? '')
    .replace(/\s/g, '')
    .toUpperCase();

export function isClosed(step: LearningPathStepRecord, rules: StepRules): boolean {
  const condition = String(step.Condition ?? '');
  if (isPath(step)) {
    const shares = rules.hasSeveralShares ? condition.split(',') : [condition];
    return shares.some((share) => Number(share) <= numberOf(step.ModuleScore));
  }
  const status = plain(step.ModuleStatus);
  if (!status) return false; // an empty status would match every condition
  // Only the service knows whether feedback was given. Here, any success closes such a step.
  if (rules.closes === 'reached' || isOnlyFeedback(condition)) {
    return checkIfStepAlreadyCompleted(condition, status);
  }
  const wanted = plain(condition);
  return reachedBy(status).some((word) =>
    rules.closes === 'word' ? wanted.split(/[,/]/).includes(word) : wanted.includes(word),
  );
}

/**
 * The statuses that count for a learner with this one, since a higher one includes the lower. An
 * equivalent counts as any success.
 */
function reachedBy(status: string): readonly string[] {
  const { progress } = readStatus(status);
  return [
    status,
    ...(progress && progress !== 'open' ? ['NOTSTARTED'] : []),
    ...(progress === 'done' ? ['INPROGRESS', 'COMPLETED'] : []),
    ...(status.startsWith('EQUIVALENT') ? ['PASSED'] : []),
  ];
}

/** The path's progress, in percent. Learners who haven't joined it have none. */
export function percentOf(row: LearningPathWithCoursesRow): number {
  return hasJoined(row) ? numberOf(row.Percentage) : 0;
}

/**
 * A path from the phone, with the progress that the phone calculates itself. The server's may be
 * older, and would lock the step after a completed one.
 */
export async function countOffline(
  pathID: string,
  find: (pathID: string) => Promise<LearningPathWithCoursesRow | undefined>,
  rules: StepRules,
  depth = 0,
): Promise<LearningPathWithCoursesRow | undefined> {
  const row = await find(pathID);
  if (!row?.StepDetails?.length) return row;
  const counted = row.StepDetails.map(async (step) => {
    if (!isPath(step) || depth >= deepest) return step;
    const inner = await countOffline(String(step.ModuleID), find, rules, depth + 1);
    if (!inner?.StepDetails?.length) return step;
    const ModuleScore = Math.max(numberOf(step.ModuleScore), numberOf(inner.Percentage));
    const count = inner.StepDetails.filter((one) => isClosed(one, rules)).length;
    const StageCompleted = `${Math.max(stagesDone(step), count)}/${inner.StepDetails.length}`;
    return { ...step, ModuleScore, StageCompleted };
  });
  const StepDetails = await Promise.all(counted);
  const isSure = StepDetails.map((step) => isSurelyDone(step, rules));
  // Only the server's count knows of feedback that was given. What was done since is added to it.
  const since = row.StepDetails.filter((step, i) => isSure[i] && wasOpen(step, rules)).length;
  const done = Math.max(isSure.filter(Boolean).length, countCovered(row) + since);
  const share = Math.min(Math.floor((done / StepDetails.length) * 100), 100);
  return { ...row, StepDetails, Percentage: Math.max(numberOf(row.Percentage), share) };
}

/** How many steps of an inner path are done. */
export function stagesDone(inner?: LearningPathStepRecord): number {
  return numberOf(inner?.StageCompleted?.split('/', 1)[0]);
}

/** Whether the step is done and can't lack feedback. */
function isSurelyDone(step: LearningPathStepRecord, rules: StepRules): boolean {
  return isClosed(step, rules) && !mayLackFeedback(statusOf(step, rules));
}

/**
 * Whether the step wasn't done yet when the server last counted the path's progress. False for steps
 * that were stored without `countedStatus`, by an older version of the app.
 */
function wasOpen(step: DeviceStepRecord, rules: StepRules): boolean {
  const { countedStatus: ModuleStatus } = step;
  return ModuleStatus !== undefined && !isClosed({ ...step, ModuleStatus }, rules);
}

/** How many steps the path's progress covers. */
function countCovered(row: LearningPathWithCoursesRow): number {
  const { StepDetails: steps = [] } = row;
  return steps.filter((_, i) => coversSteps(percentOf(row), i + 1, steps.length)).length;
}

/** The step's status, as the functions for missing feedback want it. */
function statusOf(step: LearningPathStepRecord, rules: StepRules) {
  const { Condition, ModuleStatus = '' } = step;
  const isDone = isClosed(step, rules) || readStatus(ModuleStatus).progress === 'done';
  return { condition: String(Condition ?? ''), status: ModuleStatus, isDone };
}

/** Whether there is a form for feedback on the step. */
export function hasFeedbackForm({ FeedBack, FeedBackID }: LearningPathStepRecord): boolean {
  return numberOf(FeedBackID) > 0 && !isOff(FeedBack);
}

/**
 * All steps of the page, with those of opened inner paths. With `tellsFeedback` they say which lack
 * only feedback. That needs a count which the service has made just now.
 */
export function readLaunchSteps(
  row: LearningPathWithCoursesRow,
  pathID: string,
  rules: StepRules,
  branches: ReadonlyMap<string, Branch> = new Map(),
  tellsFeedback = false,
): readonly LaunchStep[] {
  const { IsEnrolled = '' } = row;
  const stepsOf = ({ StepDetails = [] }: LearningPathWithCoursesRow, list: List): LaunchStep[] => {
    const done = StepDetails.map((step, i) => isClosed(step, rules) && !list.locking?.[i]);
    const count = done.filter(Boolean).length;
    const share = list.share ?? Math.round((count / done.length) * 100);
    const places = done.map((_, i) => Math.round(((i + 1) / done.length) * 100));
    const active = places.map((place, i) =>
      list.share === undefined ? place <= share : coversSteps(share, i + 1, done.length),
    );
    const numbers = StepDetails.map(({ StepNo }) => numberOf(StepNo));
    const open = openSteps(rules, { done, active, share, numbers, list, IsEnrolled });
    return StepDetails.map((step, i) => {
      const key = `${list.key}/${step.StepNo}.${step.ModuleID}`;
      const isOpen = open[i] ?? false;
      const branch = isPath(step) && list.depth < deepest ? branches.get(key) : undefined;
      const below: List = {
        key,
        depth: list.depth + 1,
        pathID: String(step.ModuleID),
        above: list.pathID,
        isOpen,
        isDone: done[i] ?? false,
      };
      return {
        ...step,
        key,
        Ref_LearningPath_ID: list.pathID,
        parentLPID: list.above,
        IsEnrolled,
        StageCompleted: rules.saysStages ? stagesOf(step, list.depth) : step.StageCompleted,
        isStepCompleted: done[i] ?? false,
        lacksFeedback: list.lacking?.[i] ?? false,
        currentPercent: places[i] ?? 0,
        stepActive: active[i] ?? false,
        linearActive: isOpen,
        inner: branch && {
          status: branch.status,
          steps: branch.row ? stepsOf(branch.row, below) : [],
        },
      };
    });
  };
  const own = { key: pathID, depth: 0, pathID, above: '0', isOpen: true, isDone: false };
  const { lacking, locking, share } = weighFeedback(row, rules);
  return stepsOf(row, { ...own, share, locking, lacking: tellsFeedback ? lacking : [] });
}

/**
 * Which steps lack only feedback, and which of these lock the next one. The others lock nothing: the
 * share includes them, though the service may never count them.
 */
function weighFeedback(row: LearningPathWithCoursesRow, rules: StepRules) {
  const { StepDetails: steps = [] } = row;
  const share = percentOf(row);
  const count = countCovered(row);
  const statuses = steps.map((step) => statusOf(step, rules));
  const lacking = hasJoined(row) ? whichLackFeedback(statuses, count) : [];
  const locking = steps.map(
    (step, i) => Boolean(lacking[i] && rules.locksUntilFeedback) && hasFeedbackForm(step),
  );
  const others = lacking.filter((isLacking, i) => isLacking && !locking[i]).length;
  const withOthers = Math.ceil(((count + others) / steps.length) * 100);
  return { lacking, locking, share: others ? withOthers : share };
}

interface List {
  readonly key: string;
  readonly depth: number;
  readonly pathID: string;
  readonly above: string;
  /** Whether the step that contains the list is open. */
  readonly isOpen: boolean;
  /** Whether that step is done, so that the learner may repeat its steps. */
  readonly isDone: boolean;
  /** The progress that the server has sent; undefined if it hasn't. */
  readonly share?: number;
  /** Which steps lack only feedback. */
  readonly lacking?: readonly boolean[];
  /** Which of them lock the next step. */
  readonly locking?: readonly boolean[];
}

interface Weighed {
  readonly done: readonly boolean[];
  readonly active: readonly boolean[];
  readonly share: number;
  /** The steps' numbers at the server, which also counts those that don't show. */
  readonly numbers: readonly number[];
  readonly list: List;
  readonly IsEnrolled: string;
}

function openSteps({ opens }: StepRules, weighed: Weighed): boolean[] {
  const { active, done, list, share } = weighed;
  const isInTurn = (i: number) => Boolean(!done[i] && done[i - 1] && active[i - 1]);
  if (opens === 'byCount' || opens === 'byShare') {
    const isReached = (i: number) => coversSteps(share, weighed.numbers[i] ?? 0, done.length);
    const reached = opens === 'byCount' ? done : done.map((_, i) => isReached(i));
    // Otherwise the first open step is next, so that steps done out of turn lock none.
    const next = isOn(weighed.IsEnrolled) ? reached.indexOf(false) : 0;
    return reached.map((isOpen, i) => isOpen || i === 0 || i === next);
  }
  if (opens === 'afterDone') {
    return list.depth === 0
      ? done.map((_, i) => i === 0 || Boolean(done[i - 1]))
      : done.map((_, i) => (i === 0 ? list.isOpen : isInTurn(i)));
  }
  // A later step that was done elsewhere mustn't lock the first one.
  const isReached = (list.isOpen || list.isDone) && share < 100;
  return done.map((isDone, i) => (i === 0 ? !isDone && isReached : isInTurn(i)));
}

/** Writes "2/5" as "(2 of 5)". */
function stagesOf({ StageCompleted }: LearningPathStepRecord, depth: number): string | undefined {
  if (!StageCompleted || (depth === 0 && StageCompleted === '-')) return StageCompleted;
  return `(${StageCompleted.replaceAll('/', ' of ')})`;
}

/**
 * The next step for the learner: the first open one that isn't done, also in an opened inner path.
 */
export function nextStep(steps: readonly LaunchStep[]): LaunchStep | undefined {
  for (const step of steps) {
    if (!step.linearActive || step.isStepCompleted) continue;
    return (step.inner && nextStep(step.inner.steps)) ?? step;
  }
  return undefined;
}
