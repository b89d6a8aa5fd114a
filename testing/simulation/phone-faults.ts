/*
 * Searches a phone's files and browser storage for what a finished story must not leave there:
 * damaged files, records still to be sent, and a course list that disagrees with the service or
 * with the package on disk. It changes nothing and returns a text for each fault.
 */
import { isFinal } from '#protocol/course-run/scorm-attempt';
import type { CourseListFile } from '#protocol/courses/paths';
import { packageFiles } from './disk';
import type { Phone } from './phone';
import type { PhoneService } from './phone-service';

/** What is wrong with the phone's files and storage at the end of a story. */
export function phoneFaults(
  { browser, disk: { entries }, hasRemoved }: Phone,
  service: PhoneService,
): string[] {
  const faults: string[] = [];
  for (const [path, text] of entries) {
    if (path.endsWith('.damaged')) faults.push(`${path} is left`);
    if (
      path.endsWith('.json') &&
      /"IsSyn":"0"|"(updatedPersentage|pathsOwed)":true|"begunAt"/.test(text ?? '')
    ) {
      faults.push(`${path} waits for ever`);
    }
  }
  for (const [name, text] of Object.entries(browser.storage) as [string, string][]) {
    // An entry with an empty text doesn't count as waiting.
    const waits = name.startsWith('waitingProgress/') && !text.includes('"text":""');
    if (waits) faults.push(`${name} waits for ever`);
  }
  const list = JSON.parse(entries.get('DATA/courseList.json') ?? '{}') as Partial<CourseListFile>;
  for (const course of list.courses ?? []) {
    const { courseStatus, IsDownloaded, newUpdatedPath = '', student_name: name = '' } = course;
    const { values } = service.of(name);
    const isDone = isFinal(values['cmi.core.lesson_status'] ?? '');
    if ((courseStatus === 'Completed') !== isDone) faults.push(`${name} reads "${courseStatus}"`);
    const folder = newUpdatedPath.replace('data', 'DATA');
    const versions = packageFiles.map((name) => entries.get(`${folder}/${name}`)?.split(' ')[1]);
    // A full phone may still list a removed download, which the course's launch finds out.
    const mayBeGone = hasRemoved || service.version > 1;
    // A package is whole if the second word of each file is the same: 1 and 2 together make a set
    // of two, which is a fault. A missing first file is excused only after a removal or a newer
    // version.
    const isWhole = versions[0] ? new Set(versions).size === 1 : mayBeGone;
    if (IsDownloaded === '1' && !isWhole) faults.push('half a package passes for whole');
  }
  return faults;
}
