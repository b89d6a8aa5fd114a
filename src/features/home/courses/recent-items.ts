/*
 * Brings courses, assessments and learning paths into one shape, so that a single list can show
 * them all. `rowsOf` first finds the rows in a reply, and then one function for each kind maps
 * them. Optional texts become "", which spares later code the tests for null. Apart from that,
 * `statusIcon` turns a status into the address of a picture.
 */
import { getCourseType } from '#data/courses/course-type';
import type {
  RecentAssessmentRow,
  RecentCourseRow,
  RecentPathRow,
} from '#protocol/home/home-boxes';

/** A course, assessment or learning path in the lists of the home page. */
export interface RecentItem {
  readonly kind: 'course' | 'assessment' | 'path';
  readonly id: number;
  readonly topicID: number;
  readonly name: string;
  readonly about: string;
  readonly status: string;
  readonly date: string;
  readonly picture: string;
  /** The type of a learning path, which decides on its page. */
  readonly pathType?: string;
}

/** The rows of a reply, which may also stand below its first element. */
export function rowsOf(reply: unknown): readonly object[] {
  const rows = Array.isArray(reply) ? (reply as unknown[]) : [];
  const [first] = rows;
  const nested = (first as { RecentAssigned?: unknown } | undefined)?.RecentAssigned;
  // Nested rows win, even if there are none: `[{ RecentAssigned: [] }]` gives no rows, instead of
  // the wrapper as a row.
  const found = Array.isArray(nested) ? (nested as unknown[]) : rows;
  // The test for null is needed because `typeof null` is "object" too.
  return found.filter((row): row is object => typeof row === 'object' && row !== null);
}

export function courseItem(row: RecentCourseRow): RecentItem {
  const { CourseID, CourseName, CourseStatus, CourseType, ExpiryDate, ThumbImage, TopicID } = row;
  return {
    kind: 'course',
    id: CourseID,
    topicID: TopicID,
    name: CourseName,
    about: getCourseType(CourseType),
    status: CourseStatus ?? '',
    date: ExpiryDate ?? '',
    picture: ThumbImage ?? '',
  };
}

export function assessmentItem(row: RecentAssessmentRow): RecentItem {
  return {
    kind: 'assessment',
    id: row.AssessmentID,
    topicID: row.TopicID,
    name: row.AssessmentName,
    about: '',
    status: row.AssessmentStatus ?? '',
    date: row.ExpiryDate ?? '',
    picture: '',
  };
}

/**
 * Paths have no topic here, so `topicID` is 0.
 */
export function pathItem(row: RecentPathRow): RecentItem {
  return {
    kind: 'path',
    id: row.LearningPathID,
    topicID: 0,
    name: row.LearningPathName ?? '',
    about: '',
    pathType: row.LearningPathType ?? '',
    status: row.LearningPathStatus ?? '',
    date: row.ExpiryDate ?? '',
    picture: '',
  };
}

/** The tenant's icon for a status; "" if there is none. */
export function statusIcon(status: string, domainID: string, isEmbedded: boolean): string {
  const icon = iconName(status.replace(/\s/, '').toUpperCase(), isEmbedded);
  // Without an icon this stays "", not an address with a gap.
  return icon && `./assets/${domainID}/media/img/${icon}.svg`;
}

function iconName(word: string, isEmbedded: boolean): string {
  // Has to come before the pattern below, which would find "COMPLETE" in "INCOMPLETE".
  if (['FAILED', 'INCOMPLETE', 'INPROGRESS'].includes(word)) return 'inprogress';
  if (word === 'NOTSTARTED') return 'notStarted';
  // Embedded, the whole word must match. Otherwise a part is enough unless the word begins with
  // "NOT": "EQUIVALENTCOMPLETED" counts as completed, "NOTPASSED" doesn't.
  const done = isEmbedded ? /^(COMPLETED|PASSED)$/ : /^(?!NOT).*(COMPLETE|PASS)/;
  return done.test(word) ? 'completed' : '';
}
