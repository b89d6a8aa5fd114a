import { computed, type Signal } from '@angular/core';
import type { Visitor } from '#core/visitor';
import { isDownloadable } from '#data/courses/launch/launch-plan';
import type { Wanted } from '#data/courses/on-phone/package-downloads';
import type { DeviceCourseRecord } from '#protocol/courses/paths';

/** The download of a course on a phone. `course` is missing if the phone doesn't store it. */
export class CourseOnPhone {
  constructor(
    private readonly course: Signal<DeviceCourseRecord | undefined>,
    private readonly visitor: Visitor,
  ) {}

  readonly state = computed(() => this.course()?.IsDownloaded);
  /** The files to download; undefined for courses without any. */
  readonly wanted = computed((): Wanted | undefined => {
    const course = this.course();
    if (!course?.downloadURL || !isDownloadable(course)) return undefined;
    const { domainID, id: userID } = this.visitor;
    const { downloadURL: address, id, name, type } = course;
    return { kind: 'course', id, userID, domainID, name, type, address };
  });
  /** Whether the course is on the phone, so that it starts and ends without the server. */
  readonly isThere = computed(() => Boolean(this.wanted()) && this.state() === '1');
}
