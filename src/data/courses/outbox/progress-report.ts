/*
 * Builds the mail that tells the support team which learning progress could not be saved. Facts
 * about the course and the reporter become labelled lines, those that don't apply are dropped, and
 * the unsaved data follows as HTML. Values pass through the escaping helper on their way into the
 * message body, and the clock is handed in, so the result depends on the arguments and the
 * decryption of the course name. Nothing is sent from here.
 */
import { decryptText } from '#protocol/signing/encryption';
import type { ErrorLogMail } from '#protocol/event-log';
import { parse, type Waiting } from '#protocol/course-run/waiting-progress';

export interface Reporter {
  readonly version: string;
  readonly isMobile: boolean;
  readonly appVersion: string;
  readonly domainUrl: string;
  readonly domainID: string;
  readonly userID: string;
  readonly userCode: string;
}

/** The mail that carries progress which the server refused again and again. */
export function progressReport(waiting: Waiting, reporter: Reporter, now: Date): ErrorLogMail {
  const { context, kind, of: communicationID } = waiting;
  const isRecord = kind === 'record';
  // The third entry tells whether the line is shown, and a pair without one is always shown. With
  // isMobile false, for instance, the app version is left out, while "isMobile = false" still
  // appears.
  const lines: readonly (readonly [string, string | number | boolean | undefined, boolean?])[] = [
    ['Version = ', reporter.version],
    ['isMobile = ', reporter.isMobile],
    ['Mobile App Version = ', reporter.appVersion, reporter.isMobile],
    ['User Environment = ', context.courseLaunchEnvironment, !isRecord],
    ['Domain Url = ', reporter.domainUrl],
    ['DomainId = ', reporter.domainID],
    ['UserId   = ', reporter.userID],
    ['UserCode = ', reporter.userCode],
    ['CourseId = ', context.courseId],
    ['Communicationid = ', communicationID, Boolean(communicationID)],
    ['Course = ', courseName(context.courseName)],
    ['Lesson Status = ', context.lesson_status, !isRecord],
    ['Score = ', context.lesson_score, !isRecord],
    ['API Error = ', context.APIError, Boolean(context.APIError)],
  ];
  // A record is shown as one escaped text. Other progress is parsed into names and values with one
  // line each, so a value of "5" under "score" reads "score = 5<br>"; a parsed null gives no
  // lines.
  const unsaved = isRecord
    ? escapeHtml(waiting.text)
    : Object.entries((parse(waiting.text) as Record<string, string> | null) ?? {})
        .map(([element, value]) => `${escapeHtml(element)} = ${escapeHtml(value)}<br>`)
        .join('');
  return {
    domainID: Number(reporter.domainID),
    subject: isRecord ? 'Error saving SCORM data' : 'Error saving course data',
    messageDescription: [
      'Hello Team,<br><br>Following API data were not submitted properly due to server problem.<br><br>',
      ...lines
        .filter(([, , isTold = true]) => isTold)
        .map(([label, value]) => `${label}${escapeHtml(value)}<br>`),
      '<u>Data not saved:</u><br>',
      `<b>${unsaved}</b><br><br>`,
      'Please coordinate with tech team to solve this.<br>',
      `Log submitted at: ${now.toUTCString()}`,
    ].join(''),
    domainAbbrevation: reporter.domainUrl,
    moduleName: 'Elearn',
    logType: 'Error',
    errorSeverity: 'CRITICAL',
  };
}

/** Escapes a value for the mail. An unknown one reads "null", to tell it from an empty one. */
function escapeHtml(value: string | number | boolean | undefined): string {
  // The ampersand must be replaced first: done last, it would turn the "&lt;" made from "<" into
  // "&amp;lt;". Undefined becomes null before String, while 0, false and an empty text keep their
  // own form.
  return String(value ?? null)
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;');
}

/** The stored name is encrypted; a damaged one is no reason to keep the report back. */
function courseName(stored = ''): string {
  try {
    return stored && decryptText(stored);
  } catch {
    return '';
  }
}
