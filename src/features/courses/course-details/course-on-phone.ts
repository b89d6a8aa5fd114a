import { computed, type Signal } from '@angular/core';
import type { Visitor } from '#core/visitor';
import { isDownloadable } from '#data/courses/launch/launch-plan';
import type { Wanted } from '#data/courses/on-phone/package-downloads';
import type { DeviceCourseRecord } from '#protocol/courses/paths';

/** A course as the phone keeps it; `course` is empty for those that it doesn't keep. */
export class CourseOnPhone {
  constructor(
    private readonly course: Signal<DeviceCourseRecord | undefined>,
    private readonly visitor: Visitor,
  ) {}

  readonly state = computed(() => this.course()?.IsDownloaded);
  /** What there is to download; some courses can't be. */
  readonly wanted = computed((): Wanted | undefined => {
    const course = this.course();
    if (!course?.downloadURL || !isDownloadable(course)) return undefined;
    const { domainID, id: userID } = this.visitor;
    const { downloadURL: address, id, name, type } = course;
    return { kind: 'course', id, userID, domainID, name, type, address };
  });
  /** Then it waits for no server, before it starts or after it ends. */
  readonly isThere = computed(() => Boolean(this.wanted()) && this.state() === '1');
}
