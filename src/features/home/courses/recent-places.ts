import { inject, Service, signal } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { Device } from '#core/device/device';
import { Helpers } from '#core/helpers';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { LearningLink, type LearningPlace, pathPage } from '#data/learning-link';
import { isEmbedded } from '../index/embedded';
import type { RecentItem } from './recent-items';

/** The pages to which the lists of the home page lead. */
@Service()
export class RecentPlaces {
  private readonly alertService = inject(AlertService);
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly learningLink = inject(LearningLink);

  private readonly count = signal(0);
  /** Counts the courses that weren't there any more: lists that have them are old. */
  readonly misses = this.count.asReadonly();

  of({ id, kind, pathType, topicID }: RecentItem): LearningPlace {
    if (kind === 'assessment') return this.learningLink.assessment(id, topicID);
    if (kind === 'path')
      return isEmbedded()
        ? this.learningLink.learningPath(id, 'details', false)
        : this.learningLink.learningPath(id, pathPage(pathType));
    const { address, open } = this.learningLink.course(id, topicID);
    return { address, open: async () => (await this.isHere(id)) && open() };
  }

  /** Whether a course can be opened. Phones need it in their own list first. */
  private async isHere(courseID: number): Promise<boolean> {
    if (!this.device.isPhone) return true;
    Helpers.setLoading(true);
    const answer = await this.deviceCourses.find(courseID);
    Helpers.setLoading(false);
    if (answer === 'found') return true;
    if (answer === 'not found') this.count.update((count) => count + 1);
    this.alertService.error(answer === 'failed' ? 'SOMETHING_WENT_WRONG' : 'NO_COURSE_ACCESS');
    return false;
  }
}
