/*
 * Joins the six subjects about courses into one list, so that an importer gets them all under a
 * single name, while their handlers stay in their own modules.
 */
import { certificates } from '#demo-server/subjects/courses/certificates';
import { courseList } from '#demo-server/subjects/courses/courses';
import { packages } from '#demo-server/subjects/courses/packages';
import { phoneRuns } from '#demo-server/subjects/courses/phone-runs';
import { ratings } from '#demo-server/subjects/courses/ratings';
import { undertaking } from '#demo-server/subjects/courses/undertaking';
import type { Subject } from '#demo-server/world';

export const courses: readonly Subject[] = [
  certificates,
  courseList,
  packages,
  phoneRuns,
  ratings,
  undertaking,
];
