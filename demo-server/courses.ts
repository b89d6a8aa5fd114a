import type { Subject } from '#demo-server/world';
import { elearn } from '#protocol/courses';

/** Nobody has been assigned a course yet. */
export const courses: Subject = {
  users: {
    [`GET ${elearn.getCourseList}`]: () => [],
    [`GET ${elearn.getLatestElearnData}`]: () => [],
    [`POST ${elearn.postSyncedcall}`]: () => 'SUCCESS',
  },
};
