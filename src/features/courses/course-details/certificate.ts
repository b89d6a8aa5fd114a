/*
 * Has the server make a certificate file, shows it and deletes it once it is closed. On phones the
 * file appears as the launcher's document, whose close function removes it. Elsewhere it opens in
 * a window that is polled until it has closed. The words on the certificate come from
 * certificateWords, the learner and domain from the visitor in the session.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { openWhenReady } from '#core/open-external';
import { readVisitor } from '#core/visitor';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { ElearnSharedDataService } from '#data/courses/elearn-shared-data.service';
import type { CourseRecord } from '#protocol/courses/paths';
import { enAppSession } from '#protocol/session-keys';

/** Certificates of courses. The server makes a file for each look at one. */
@Service()
export class CourseCertificate {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly launcher = inject(CourseLauncher);

  /** Must be called within the click, or browsers block the window. */
  async show(course: CourseRecord, certifiesAssessment: boolean): Promise<void> {
    const { domainUrl } = readVisitor(this.appSessionObject);
    // Not awaited here: without a phone, openWhenReady is then still called within the click and
    // gets the address as a promise.
    const path = this.request(course, certifiesAssessment);
    const address = path.then((known) => new URL(known, `${domainUrl}/`).href);
    if (this.device.isPhone) {
      const close = () => {
        this.launcher.document.set(null);
        void path.then((known) => this.remove(known));
      };
      this.launcher.document.set({ address: await address, name: course.name, close });
      return;
    }
    this.removeWhenClosed(await openWhenReady(address), await path);
  }

  private async request(course: CourseRecord, certifiesAssessment: boolean): Promise<string> {
    const { domainID, fullName } = readVisitor(this.appSessionObject);
    const { date, name, score } = certificateWords(course, certifiesAssessment);
    const partner = this.appSessionObject.text(enAppSession.thirdPartyName);
    const path = await firstValueFrom(
      this.elearn.loadCertificate(domainID, 'LMS', name, date, score, fullName, partner),
    );
    // An empty path would resolve to the domain's own address and show that instead of a
    // certificate.
    if (!path) throw new Error('The server has made no certificate');
    return path;
  }

  private removeWhenClosed(opened: Window, path: string): void {
    const timer = setInterval(() => {
      if (!opened.closed) return;
      // Stops the timer before removing, so the file is deleted once and not every second.
      clearInterval(timer);
      this.remove(path);
    }, 1000);
  }

  private remove(path: string): void {
    const { domainID } = readVisitor(this.appSessionObject);
    // A failed removal is dropped on purpose; without a handler RxJS would raise it as an
    // unhandled error.
    this.elearn.deleteCertificate(domainID, path).subscribe({ error: () => undefined });
  }
}

/** What stands on the certificate of a course. */
export function certificateWords(course: CourseRecord, certifiesAssessment: boolean) {
  const { CourseCompletionDate, name, Score = '-' } = course;
  // A missing score gives NaN, which isn't above 0, so the course's own score is used.
  const passing = Number(course.PostAssessmentPassingScore);
  const expiry = certifiesAssessment ? course.PostAssessmentExpiredOn : '';
  return {
    name,
    date: expiry || (CourseCompletionDate ?? ''),
    score: certifiesAssessment && passing > 0 ? passing : Score === '-' ? '0' : Score,
  };
}
