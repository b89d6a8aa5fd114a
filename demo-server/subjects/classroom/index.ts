import { trainings } from '#demo-server/subjects/classroom/trainings';
import type { Subject } from '#demo-server/world';

export const classroom: readonly Subject[] = [trainings];
