import { DestroyRef, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { Device } from '#core/device/device';
import type { PageVisit } from '#core/open-page';
import { ElearnSharedDataService } from '#data/courses/elearn-shared-data.service';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { LearningLink } from '#data/learning-link';
import type { CourseWay } from '#data/way-here';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** Opens courses of the portal, whether the learner has them yet or not. */
export class OfferedCourses {
  private readonly alerts = inject(AlertService);
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly end = inject(DestroyRef);
  private readonly links = inject(LearningLink);

  constructor(private readonly page: PageVisit) {}

  async open(courseID: number, topicID: number): Promise<boolean> {
    const hasOpened = await this.page.run('launchCourse', async () => {
      const way = await this.wayTo(courseID);
      if (this.end.destroyed) return false; // the learner has left the page
      if (way) return this.links.course(courseID, topicID, way).open();
      this.alerts.error('NO_COURSE_ACCESS');
      return false;
    });
    return hasOpened ?? false;
  }

  /** How a course opens for the learner; undefined if he may not see it. */
  private async wayTo(courseID: number): Promise<CourseWay | undefined> {
    const { isPhone } = this.device;
    if (isPhone && (await this.isStored(courseID))) return {};
    const { domainID } = this.page.visitor;
    const { courses } = await firstValueFrom(this.elearn.getCourseData(domainID, courseID));
    const [course] = courses;
    if (!course) return undefined;
    if (isOff(course.IsEnrolled)) return { isAssigned: false };
    // Phones need the course in their own list, from which its page reads.
    return isPhone && !(await this.deviceCourses.refresh(courseID, '01/01/2019')) ? undefined : {};
  }

  private async isStored(courseID: number): Promise<boolean> {
    const { courses } = await this.deviceCourses.stored();
    return courses.some(({ id }) => numberOf(id) === courseID);
  }
}
