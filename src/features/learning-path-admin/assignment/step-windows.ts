import { dayText, yearFirst } from '#protocol/dates';
import type { LearningPathAssignmentStep } from '#protocol/learning-path-admin/assignment';

/**
 * The period in which a step can be taken. Days are written "2026-03-09", times "14:05", and ""
 * stands for a missing one.
 */
export interface StepWindow {
  readonly startDate: string;
  readonly startTime: string;
  readonly endDate: string;
  readonly endTime: string;
}

export const noWindow: StepWindow = { startDate: '', startTime: '', endDate: '', endTime: '' };

/** Gives each step a day, with a free day between two steps, from the first one's day on. */
export function spreadDays(steps: readonly StepWindow[], first: string): StepWindow[] {
  const start = yearFirst(first);
  if (!start) return [...steps];
  const day = (after: number) =>
    dayText(new Date(start.getFullYear(), start.getMonth(), start.getDate() + after));
  return steps.map((step, i) => ({ ...step, startDate: day(2 * i), endDate: day(2 * i + 1) }));
}

/** A fault in a step's period: a text key, which the step's number follows. */
export interface WindowFault {
  readonly key: string;
  readonly step: number;
}

export function windowFaults(steps: readonly StepWindow[]): WindowFault[] {
  return steps.flatMap((step, i) => {
    const { endDate, endTime, startDate, startTime } = step;
    const before = steps[i - 1] ?? noWindow;
    const isShort = startDate === endDate && startTime && endTime && startTime >= endTime;
    const isEarly = startDate && before.endDate && startDate < before.endDate;
    const isAtOnce =
      startDate === before.endDate && startTime && before.endTime && startTime <= before.endTime;
    return [
      !startDate && 'SELECTSTARTDATEFORSTEP',
      startDate && endDate && startDate > endDate && 'ASSIGNMENTENDDATECANTLESSTHANSTARTDATE',
      startDate && isShort && 'ASSIGNMENTENDTIMECANTLESSTHANSTARTTIME',
      isEarly && 'ASSIGNMENTSTARTDATECANTLESSTHANPREVIOUSENDDATE',
      startDate && isAtOnce && 'ASSIGNMENTSTARTTIMECANTLESSTHANPREVIOUSENDTIME',
      !startTime && 'SELECTSTARTTIMEFORSTEP',
      !endDate && 'SELECTENDDATEFORSTEP',
      !endTime && 'SELECTENDTIMEFORSTEP',
    ].flatMap((key) => (key ? [{ key, step: i + 1 }] : []));
  });
}

/** A moment as the server reads it: "2026/03/09 14:05:00". */
const moment = (day: string, time: string) => `${day.replaceAll('-', '/')} ${time}:00`;

export function assignmentSteps(
  steps: readonly StepWindow[],
  template: string,
  hours: string,
): LearningPathAssignmentStep[] {
  return steps.map(({ endDate, endTime, startDate, startTime }, i) => ({
    stepNo: i + 1,
    stepStartDateTime: moment(startDate, startTime),
    stepEndDateTime: moment(endDate, endTime),
    userCode: '',
    response: '',
    hours: hours ? Number(hours) : '',
    template,
  }));
}

/** The place of each period within the whole time, in percent; undefined for an incomplete one. */
export function windowBars(steps: readonly StepWindow[]) {
  const spans = steps.map(({ endDate, endTime, startDate, startTime }) => {
    const start = yearFirst(startTime && `${startDate} ${startTime}`)?.getTime();
    const end = yearFirst(endTime && `${endDate} ${endTime}`)?.getTime();
    return start && end && end > start ? { start, end } : undefined;
  });
  const known = spans.filter((span) => span !== undefined);
  const first = Math.min(...known.map(({ start }) => start));
  const whole = Math.max(...known.map(({ end }) => end)) - first;
  return spans.map(
    (span) =>
      span && {
        start: (100 * (span.start - first)) / whole,
        width: (100 * (span.end - span.start)) / whole,
      },
  );
}
