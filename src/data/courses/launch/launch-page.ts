/*
 * Builds the address of the page that plays a course in its window. Details of the visitor, the
 * session and the course go through `launchAddress` together with the current time; the result
 * then gets a site in front and a fragment with the page's language and the course's name behind.
 */
import type { AppSessionObject } from '#core/app-session-object';
import { pageLanguage } from '#core/day-text';
import { readVisitor } from '#core/visitor';
import { durationText, launchAddress } from '#protocol/course-run/launch-data';
import type { CourseRecord } from '#protocol/courses/paths';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';

interface LaunchPage {
  readonly isPhone: boolean;
  /** The path whose id the course's window gets; "" for none. */
  readonly learningPathId: string;
  /** What it plays. */
  readonly url: string;
}

/** The launch page's address: in browsers at the client's own site, on phones at the tenant's. */
export function launchPage(
  course: CourseRecord,
  session: AppSessionObject,
  { isPhone, learningPathId, url }: LaunchPage,
): string {
  const visitor = readVisitor(session);
  const address = launchAddress(
    {
      userId: String(visitor.id),
      student_name: visitor.fullName,
      course_id: String(course.id),
      userCode: visitor.userCode,
      apiSecretKey: session.text(enAppSession.apiSecretKey),
      apiId: session.text(enAppSession.apiId),
      API_BaseURL: new URL(environment.apiurl, location.origin).href.replace(/\/$/, ''),
      url,
      coursetype: course.type ?? '',
      domain_id: String(visitor.domainID),
      mobileApp: isPhone ? 'mobileapp' : 'web',
      duration: durationText(Number(course.Course_Time)),
      learningPathId,
    },
    Date.now(),
  );
  // Without a site the address starts with "/", so a browser resolves it against the origin it is
  // on.
  const site = isPhone ? visitor.domainUrl : '';
  // Encoding keeps a "/" or "#" in the name from splitting the fragment: "Talk #3" becomes
  // "Talk%20%233".
  return `${site}/${address}#${pageLanguage()}/${encodeURIComponent(course.name || '')}`;
}
