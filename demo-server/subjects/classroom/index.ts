import { trainings } from '#demo-server/subjects/classroom/trainings';
import { userCheck } from '#demo-server/subjects/classroom/user-check';
import type { Subject } from '#demo-server/world';

export const classroom: readonly Subject[] = [trainings, userCheck];
