/*
 * Gathers the subjects of classroom training, each from its own module, into one list. Importing a
 * subject isn't enough to make it part of the list: it has to be added to the array as well.
 */
import { trainingAgenda } from '#demo-server/subjects/classroom/agenda';
import { trainingAnswers } from '#demo-server/subjects/classroom/answers';
import { batchAssignment } from '#demo-server/subjects/classroom/assignment';
import { attendance } from '#demo-server/subjects/classroom/attendance';
import { batchSearch } from '#demo-server/subjects/classroom/find-batches';
import { trainingMasters } from '#demo-server/subjects/classroom/masters';
import { trainingCalendar } from '#demo-server/subjects/classroom/calendar';
import { trainingPlanning } from '#demo-server/subjects/classroom/planning';
import { trainers } from '#demo-server/subjects/classroom/trainers';
import { trainingTemplates } from '#demo-server/subjects/classroom/templates';
import { trainings } from '#demo-server/subjects/classroom/trainings';
import { userCheck } from '#demo-server/subjects/classroom/user-check';
import { venues } from '#demo-server/subjects/classroom/venues';
import type { Subject } from '#demo-server/world';

/**
 * The type makes the compiler check each entry against `Subject`, and `readonly` keeps importing
 * code from adding or removing entries.
 */
export const classroom: readonly Subject[] = [
  attendance,
  batchAssignment,
  batchSearch,
  trainingAgenda,
  trainingAnswers,
  trainingCalendar,
  trainers,
  trainingMasters,
  trainingPlanning,
  trainings,
  trainingTemplates,
  userCheck,
  venues,
];
