import { isOff, isOn } from '#protocol/is-on';
import type { LearningPathDetailsRow, StepProgressEntry } from '#protocol/learning-paths/paths';
import { numberOf } from '#protocol/number-of';
import { readStatus, type Status } from '../courses/status';
import { readStepDetails } from './step-details';

/** A step of a learning path, with what the learner has done of it. */
export interface PathStep {
  readonly number: number;
  readonly kind: 'ELEARNING' | 'ASSESSMENT' | 'TMS' | '';
  /** The course or assessment. */
  readonly id: string;
  readonly topicID: string;
  readonly batchID: string;
  readonly condition: string;
  readonly status: string;
  readonly isDone: boolean;
  /** Whether only feedback is missing, as far as the service's count of steps tells it. */
  readonly lacksFeedback: boolean;
  /** The first step that isn't done yet. */
  readonly isNext: boolean;
  /** Later steps wait for their turn. */
  readonly isOpen: boolean;
  readonly date: string;
  /** What the course is about. */
  readonly about: string;
  /** Whether there is a certificate for it. */
  readonly hasCertificate: boolean;
  /** The form that asks what the learner thinks of it; 0 for none. */
  readonly feedbackForm: number;
}

/**
 * Reads a path's steps. `isCovered` tells by a step's number whether the path's progress covers it: of
 * some steps, such as inner paths, the service tells nothing else. With `tellsFeedback`, steps that
 * lack only feedback say so. That is certain only if the service has counted them just now: an older
 * count doesn't know what was given since.
 */
export function readSteps(
  rows: readonly LearningPathDetailsRow[],
  isCovered: (number: number) => boolean = () => false,
  tellsFeedback = false,
): PathStep[] {
  const read = rows.map(readStep);
  const counted = read.map(({ number }) => isCovered(number));
  const isPast = read.map(({ isDone }, i) => isDone || counted[i]);
  const turn = isPast.indexOf(false);
  const count = counted.filter(Boolean).length;
  const isWhole = count === read.length;
  // Steps may be done in any order, and the service counts them without telling which. So its count
  // is first for those whose status says that they are done, and what is left for those without one:
  // inner paths first, since nothing else tells of them.
  let left = count - read.filter((step) => step.isDone).length;
  const begun = read.filter((step, i) => !step.isDone && isPartlyAttended(rows[i])).length;
  const isInnerDone = read.map((step) => !step.kind && left > begun && left-- > 0);
  const isDone = read.map(
    (step, i) =>
      step.isDone || isWhole || isInnerDone[i] || (counted[i] && !step.status && left-- > 0),
  );
  const next = isDone.indexOf(false);
  const lacksFeedback = tellsFeedback ? whichLackFeedback(read, count) : [];
  return read.map((step, i) => ({
    ...step,
    isDone: isDone[i] ?? false,
    lacksFeedback: lacksFeedback[i] ?? false,
    isNext: i === next,
    isOpen: isPast[i] || i === turn,
  }));
}

/** Whether somebody came to some days of a training, which the service may count already. */
function isPartlyAttended(row?: LearningPathDetailsRow): boolean {
  if (row?.LP_STEP?.toUpperCase() !== 'TMS') return false;
  const entries = readStepDetails(row.StepDetails) as readonly StepProgressEntry[];
  return entries.some(({ Attended }) => isOn(Attended));
}

function readStep(
  row: LearningPathDetailsRow,
): Omit<PathStep, 'isNext' | 'isOpen' | 'lacksFeedback'> {
  const { CONDITION: condition = '', LP_STEP = '' } = row;
  const word = LP_STEP.toUpperCase();
  const kind = word === 'ELEARNING' || word === 'ASSESSMENT' || word === 'TMS' ? word : '';
  const entries = readStepDetails(row.StepDetails) as readonly StepProgressEntry[];
  const [first] = entries;
  const missed = entries.find(({ Attended }) => !isOn(Attended));
  // What was answered in another assessment doesn't close this one's step.
  const isOwn = String(first?.Ref_Assestment_ID ?? row.LP_COURSEID) === String(row.LP_COURSEID);
  const told = {
    ELEARNING: [first?.Course_Status, first?.CourseCompletion_Date],
    ASSESSMENT: isOwn ? [first?.Assessment_Status, first?.Assesment_Date] : [],
    TMS: [digitOf((missed ?? first)?.Attended), entries.at(-1)?.TrainingClosureDate],
    '': [],
  }[kind];
  const [status = '', date = ''] = told.map((value) => String(value ?? ''));
  return {
    number: numberOf(row.LP_STEP_NO),
    kind,
    id: String(row.LP_COURSEID),
    topicID: String(row.LP_CATEGORYID),
    batchID: String(row.LP_BATCHID ?? ''),
    condition,
    status,
    isDone: checkIfStepAlreadyCompleted(kind === 'TMS' ? attendance(condition) : condition, status),
    date,
    about: first?.Description ?? '',
    hasCertificate: !isOff(row.ISCERTIFICATE || 0),
    feedbackForm: isOn(first?.FeedBack) ? numberOf(row.Ref_FF_ID) : 0,
  };
}

/** Whether somebody attended, as conditions write it. */
function digitOf(attended: number | string | undefined): number | string | undefined {
  if (isOn(attended)) return 1;
  return isOff(attended) ? 0 : attended;
}

/**
 * The attendance that closes a training. Some close for whoever was invited, whether he came or
 * not.
 */
function attendance(condition: string): string {
  return condition.toUpperCase().includes('ABSENT/PRESENT') ? '0,1' : '1';
}

/**
 * What the learner has done in the step. Some close with less than a success: with a course that
 * was only begun, a failed assessment, a training that he has missed, or before he opens them.
 */
export function stateOf({ isDone, kind, lacksFeedback, status }: PathStep): Status {
  if (lacksFeedback) return { progress: 'begun', text: 'FEEDBACKPENDING' };
  const isMissed = isDone && kind === 'TMS' && status === '0';
  const state = readStatus(isMissed ? 'Not Attended' : status);
  if (state.progress && state.progress !== 'done') return state;
  return isDone
    ? { progress: 'done', text: 'COMPLETED' }
    : { progress: 'open', text: 'NOT_STARTED' };
}

/** Whether a step's condition or status names nothing but given feedback. */
export function isOnlyFeedback(words: string): boolean {
  return words
    .split(',')
    .every((word) => /^(feedbacksubmitted|completefeedback)$/i.test(word.replace(/\s/g, '')));
}

type StepStatus = Pick<PathStep, 'condition' | 'isDone' | 'status'>;

/**
 * Whether a step that only feedback closes looks done, while its status doesn't say that feedback was
 * given.
 */
export function mayLackFeedback({ condition, isDone, status }: StepStatus): boolean {
  return isDone && isOnlyFeedback(condition) && !isOnlyFeedback(status);
}

/**
 * Which steps lack only feedback. The service tells how many steps it counts as done, not which. If
 * more look done, it waits for feedback on the others: most likely on the last ones.
 */
export function whichLackFeedback(steps: readonly StepStatus[], count: number): readonly boolean[] {
  let left = steps.filter(({ isDone }) => isDone).length - count;
  return steps.reduceRight<boolean[]>(
    (lacking, step) => [mayLackFeedback(step) && left-- > 0, ...lacking],
    [],
  );
}

/**
 * Whether a path's progress covers the step with this number, of `count` steps. The service may round
 * it down to whole percents, which mustn't lock the next step.
 */
export function coversSteps(percent: number, number: number, count: number): boolean {
  return Math.floor((number / count) * 100) <= percent;
}

/** How much of a path is surely done, in percent. */
export function shareOf(steps: readonly PathStep[]): number {
  const done = steps.filter((step) => step.isDone && !mayLackFeedback(step));
  return Math.round((done.length / steps.length) * 100) || 0;
}

/** Whether the status closes the step. */
export function checkIfStepAlreadyCompleted(condition: string, status: string): boolean {
  const [wanted = '', reached = ''] = [condition, status].map((text) =>
    text.toLowerCase().replace(/\s/g, ''),
  );
  if (!reached) return false; // it would be part of every condition
  return (
    wanted.includes(reached) ||
    (reached === 'inprogress' && wanted.includes('notstarted')) ||
    readStatus(status).progress === 'done'
  );
}
