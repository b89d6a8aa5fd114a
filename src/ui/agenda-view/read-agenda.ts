import { batchTexts } from '#data/classroom/batch-texts';
import type { Status } from '#data/courses/status';
import type {
  AgendaAssessment,
  AgendaDetails,
  AgendaDocument,
  AgendaHeaderRow,
  AgendaSession,
  AgendaTrainer,
} from '#protocol/classroom/agenda';
import { dayText, yearOrDayFirst } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import { isBlank, plainText } from '../rich-text/plain-text';

/** The assessments before and after a batch or one of its sessions. */
interface LinkedAssessments {
  readonly before: readonly AgendaAssessment[];
  readonly after: readonly AgendaAssessment[];
}

export interface ShownSession extends AgendaSession, LinkedAssessments {
  readonly day?: Date;
  /** The last day of a session that takes several. */
  readonly until?: Date;
  readonly isPast: boolean;
  /** The learner's own attendance; given to learners only, and once the session is over. */
  readonly attendance?: Status;
}

interface ShownText {
  readonly label: string;
  readonly html: string;
}

/** A batch as its role sees it. */
export interface Agenda extends LinkedAssessments {
  readonly header?: AgendaHeaderRow;
  /** What to know and bring, and the way there. */
  readonly texts: readonly ShownText[];
  readonly sessions: readonly ShownSession[];
  /** The first session that isn't over. */
  readonly next?: ShownSession;
  readonly trainers: readonly AgendaTrainer[];
  readonly documents: readonly AgendaDocument[];
  /** Whether the learner was at one session at least. */
  readonly isUserPresent: boolean;
  /** Whether the learner was there as often as the batch wants before it asks for feedback. */
  readonly trainingAttended: boolean;
}

const attended = ['Present', 'EquivalentAttended'];

export function readAgenda(
  details: AgendaDetails | null | undefined,
  role: string,
  today = dayText(new Date()),
): Agenda {
  const isLearner = role.toUpperCase() === 'USER';
  const linkedTo = (timingID: number | string): LinkedAssessments => {
    const isLinked = (row: AgendaAssessment) => numberOf(row.TimingID) === numberOf(timingID);
    return {
      before: (details?.PreAssess ?? []).filter(isLinked),
      after: (details?.PostAssess ?? []).filter(isLinked),
    };
  };
  const sessions = (details?.Session ?? []).map((row): ShownSession => {
    const day = yearOrDayFirst(row.StartDate ?? '');
    const end = yearOrDayFirst(row.EndDate ?? '');
    const until = day && end && dayText(end) > dayText(day) ? end : undefined;
    const isPast = day !== undefined && dayText(until ?? day) < today;
    const attendance = isLearner ? attendanceOf(row, isPast) : undefined;
    return { ...row, ...linkedTo(row.TimingID), day, until, isPast, attendance };
  });
  const [header] = details?.TrainingBatchDetail ?? [];
  const there = sessions.filter((row) => isLearner && attended.includes(row.UserAttendance ?? ''));
  const wantsAll = header?.FeedBackAvailableOn?.trim().toUpperCase() === 'FULL';
  return {
    header,
    texts: textsOf(header),
    sessions,
    ...linkedTo(0),
    next: sessions.find(({ isPast }) => !isPast),
    trainers: details?.Trainer ?? [],
    documents: (details?.Document ?? []).filter(
      ({ UserOrTrainer }) => !isLearner || UserOrTrainer === 'User',
    ),
    isUserPresent: there.length > 0,
    trainingAttended: there.length > 0 && (!wantsAll || there.length === sessions.length),
  };
}

function attendanceOf({ UserAttendance = '' }: AgendaSession, isPast: boolean): Status | undefined {
  if (attended.includes(UserAttendance)) return { progress: 'done', text: 'ATTENDED' };
  return isPast ? { progress: 'missed', text: 'Not Attended' } : undefined;
}

/** The header row writes names as it likes; the batch's record calls the same texts "agenda", "travel" … */
function textsOf(header: AgendaHeaderRow | undefined): ShownText[] {
  const fields = Object.entries(header ?? {}) as readonly (readonly [string, unknown])[];
  const byName = new Map(fields.map(([name, value]) => [name.toLowerCase(), value]));
  const description = wordsOf(header?.Description);
  return [...batchTexts.about, ...batchTexts.journey].flatMap(({ field, label }) => {
    const html = byName.get(field.toLowerCase());
    if (typeof html !== 'string' || isBlank(html)) return [];
    // The description may be the objectives.
    const isTold = description !== '' && wordsOf(plainText(html)) === description;
    return isTold ? [] : { label, html };
  });
}

const wordsOf = (text = '') => text.replace(/\s/g, '');
