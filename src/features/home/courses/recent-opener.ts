/*
 * Opens the page of an item by its kind. Assessments and learning paths go straight to
 * `LearningLink`, while a course on a phone is first looked up among the device's courses. Nothing
 * is returned, so callers can't tell when or whether a page opened.
 */
import { inject, Service } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { Device } from '#core/device/device';
import { Helpers } from '#core/helpers';
import { pageAddress } from '#core/page-address';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { LearningLink } from '#data/learning-link';
import { isEmbedded } from '../index/embedded';
import type { RecentItem } from './recent-items';

/** Opens what a list of the home page shows. */
@Service()
export class RecentOpener {
  private readonly alertService = inject(AlertService);
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly learningLink = inject(LearningLink);

  open(item: RecentItem): void {
    if (item.kind === 'course') void this.openCourse(item);
    else if (item.kind === 'assessment') {
      void this.learningLink.openAssessment(item.id, item.topicID);
    } else void this.learningLink.openLearningPath(item.id, pathPage(item.pathType));
  }

  /** A phone must have the course before its page can show it. */
  private async openCourse({ id, topicID }: RecentItem): Promise<void> {
    if (this.device.isPhone) {
      Helpers.setLoading(true);
      const answer = await this.deviceCourses.find(id);
      Helpers.setLoading(false);
      // Without the course the page stays closed, and the message tells a failed search from a
      // course that isn't there.
      if (answer !== 'found') {
        this.alertService.error(answer === 'failed' ? 'SOMETHING_WENT_WRONG' : 'NO_COURSE_ACCESS');
        return;
      }
    }
    await this.learningLink.openCourse(id, topicID);
  }
}

/** The portal knows one page for all paths. */
function pathPage(type = ''): 'details' | 'masterdetails' | 'withcoursedetails' {
  // The order decides: embedded comes first, then the present address, and the type last. " master
  // " gives "masterdetails"; a missing type gives "details".
  if (isEmbedded()) return 'details';
  if (pageAddress().includes('gamification')) return 'withcoursedetails';
  return type.trim().toUpperCase() === 'MASTER' ? 'masterdetails' : 'details';
}
