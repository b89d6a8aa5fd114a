import { readStatus } from '#data/courses/status';
import { checkIfStepAlreadyCompleted } from '#data/learning-paths/path-steps';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type {
  DeviceStepRecord,
  LearningPathStepRecord,
  LearningPathWithCoursesRow,
} from '#protocol/learning-paths/paths';

/** How the steps of a page open, and when they are done. */
export interface StepRules {
  /** Status words that close a step: one of the condition's, a part of it, or any that says done. */
  readonly closes: 'word' | 'contains' | 'reached';
  /** Whether an inner path may name several shares, of which one is enough. */
  readonly hasSeveralShares: boolean;
  readonly opens: 'inTurn' | 'afterDone' | 'byCount' | 'byShare';
  /** How `StageCompleted` shows; as it comes unless given. */
  readonly saysStages: boolean;
}

/** A step as the page shows it; the record's own fields stay as they came. */
export interface LaunchStep extends DeviceStepRecord {
  /** Names the step among all of the page. */
  readonly key: string;
  /** The path that holds it. */
  readonly Ref_LearningPath_ID: string;
  /** The path above that; 0 for steps of the page's own path. */
  readonly parentLPID: string;
  readonly IsEnrolled: string;
  readonly isStepCompleted: boolean;
  /** Its place in its list, in per cent. */
  readonly currentPercent: number;
  /** Whether the completed share reaches it. */
  readonly stepActive: boolean;
  /** Whether it is the learner's turn. */
  readonly linearActive: boolean;
  /** The steps of the path that it is itself, once it was opened. */
  readonly inner?: InnerPath;
}

/** A path within a path. */
export interface InnerPath {
  readonly status: 'loading' | 'failed' | 'ready';
  readonly steps: readonly LaunchStep[];
}

/** What the server said of a path within a path. */
export interface Branch {
  readonly status: InnerPath['status'];
  readonly row?: LearningPathWithCoursesRow;
}

/** How many lists may lie in the page's own. */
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
  if (!status) return false; // it would be part of every condition
  if (rules.closes === 'reached') return checkIfStepAlreadyCompleted(condition, status);
  const wanted = plain(condition);
  return reachedBy(status).some((word) =>
    rules.closes === 'word' ? wanted.split(/[,/]/).includes(word) : wanted.includes(word),
  );
}

/** Whoever has come further has left behind what is less; an equivalent has one word for any good end. */
function reachedBy(status: string): readonly string[] {
  const { progress } = readStatus(status);
  return [
    status,
    ...(progress && progress !== 'open' ? ['NOTSTARTED'] : []),
    ...(progress === 'done' ? ['INPROGRESS', 'COMPLETED'] : []),
    ...(status.startsWith('EQUIVALENT') ? ['PASSED'] : []),
  ];
}

/** The share of the path that counts: nobody learns on a path that he hasn't joined. */
export function shareOf(row: LearningPathWithCoursesRow): number {
  return isMember(row) ? numberOf(row.Percentage) : 0;
}

/**
 * A path as a phone keeps it, with the share that the phone itself counts: the server's may be
 * older, and would keep locked what follows a finished step.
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
    const told = numberOf(step.StageCompleted?.split('/', 1)[0]);
    const StageCompleted = `${Math.max(told, count)}/${inner.StepDetails.length}`;
    return { ...step, ModuleScore, StageCompleted };
  });
  const StepDetails = await Promise.all(counted);
  const done = StepDetails.filter((step) => isClosed(step, rules)).length;
  const share = Math.floor((done / StepDetails.length) * 100);
  return { ...row, StepDetails, Percentage: Math.max(numberOf(row.Percentage), share) };
}

function isMember({ IsEnrolled, IsManagerApprove }: LearningPathWithCoursesRow) {
  return isOn(IsEnrolled) || isOn(IsManagerApprove);
}

/** All steps of the page, those of opened inner paths included. */
export function readSteps(
  row: LearningPathWithCoursesRow,
  pathID: string,
  rules: StepRules,
  branches: ReadonlyMap<string, Branch> = new Map(),
): readonly LaunchStep[] {
  const { IsEnrolled = '' } = row;
  const stepsOf = ({ StepDetails = [] }: LearningPathWithCoursesRow, list: List): LaunchStep[] => {
    const done = StepDetails.map((step) => isClosed(step, rules));
    const count = done.filter(Boolean).length;
    const share = list.share ?? Math.round((count / done.length) * 100);
    const places = done.map((_, i) => Math.round(((i + 1) / done.length) * 100));
    // The server's own share may be rounded down, and must not lock what follows for good.
    const active = places.map((place, i) =>
      list.share === undefined
        ? place <= share
        : Math.floor(((i + 1) / done.length) * 100) <= share,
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
  return stepsOf(row, { ...own, share: shareOf(row) });
}

interface List {
  readonly key: string;
  readonly depth: number;
  readonly pathID: string;
  readonly above: string;
  /** Whether the step that holds the list is open. */
  readonly isOpen: boolean;
  /** Whether that step is done; who looks at it again may do what it left out. */
  readonly isDone: boolean;
  /** The completed share where the server tells it. */
  readonly share?: number;
}

interface Weighed {
  readonly done: readonly boolean[];
  readonly active: readonly boolean[];
  readonly share: number;
  /** As the server counts the steps, those included that don't show. */
  readonly numbers: readonly number[];
  readonly list: List;
  readonly IsEnrolled: string;
}

function openSteps({ opens }: StepRules, weighed: Weighed): boolean[] {
  const { active, done, list, share } = weighed;
  const isInTurn = (i: number) => Boolean(!done[i] && done[i - 1] && active[i - 1]);
  if (opens === 'byCount' || opens === 'byShare') {
    const isReached = (i: number) =>
      Math.floor(((weighed.numbers[i] ?? 0) / done.length) * 100) <= share;
    const reached = opens === 'byCount' ? done : done.map((_, i) => isReached(i));
    // The first of the others follows, so that steps done out of turn lock none.
    const next = isOn(weighed.IsEnrolled) ? reached.indexOf(false) : 0;
    return reached.map((isOpen, i) => isOpen || i === 0 || i === next);
  }
  if (opens === 'afterDone') {
    return list.depth === 0
      ? done.map((_, i) => i === 0 || Boolean(done[i - 1]))
      : done.map((_, i) => (i === 0 ? list.isOpen : isInTurn(i)));
  }
  // Later steps that were done elsewhere must not close the first one.
  const isReached = (list.isOpen || list.isDone) && share < 100;
  return done.map((isDone, i) => (i === 0 ? !isDone && isReached : isInTurn(i)));
}

/** "2/5" as "(2 of 5)". */
function stagesOf({ StageCompleted }: LearningPathStepRecord, depth: number): string | undefined {
  if (!StageCompleted || (depth === 0 && StageCompleted === '-')) return StageCompleted;
  return `(${StageCompleted.replaceAll('/', ' of ')})`;
}

/** What the learner does next: the first open step that isn't done, within an inner path if open. */
export function nextStep(steps: readonly LaunchStep[]): LaunchStep | undefined {
  for (const step of steps) {
    if (!step.linearActive || step.isStepCompleted) continue;
    return (step.inner && nextStep(step.inner.steps)) ?? step;
  }
  return undefined;
}
