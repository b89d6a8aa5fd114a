import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { readVisitor } from '#core/visitor';
import { ElearnSharedDataService } from '#data/courses/elearn-shared-data.service';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import type { CourseWay } from '#data/way-here';
import { numberOf } from '#protocol/number-of';

/** Courses that are on offer to everybody, whether he has them yet or not. */
@Service()
export class OfferedCourses {
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly session = inject(AppSessionObject);

  /** How the learner comes to the course; undefined when he may not see it. */
  async wayTo(courseID: number): Promise<CourseWay | undefined> {
    const { isPhone } = this.device;
    if (isPhone && (await this.isStored(courseID))) return {};
    const { domainID } = readVisitor(this.session);
    const { courses } = await firstValueFrom(this.elearn.getCourseData(domainID, courseID));
    const [course] = courses;
    if (!course) return undefined;
    if (course.IsEnrolled === 'NO') return { isAssigned: false };
    // The page reads the learner's own courses from the phone.
    return isPhone && !(await this.deviceCourses.refresh(courseID, '01/01/2019')) ? undefined : {};
  }

  private async isStored(courseID: number): Promise<boolean> {
    const { courses } = await this.deviceCourses.stored();
    return courses.some(({ id }) => numberOf(id) === courseID);
  }
}
