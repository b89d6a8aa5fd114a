import { peopleSearch } from '#demo-server/subjects/audiences/found-people';
import { moduleTypes } from '#demo-server/subjects/audiences/module-types';
import type { Subject } from '#demo-server/world';

export const audiences: readonly Subject[] = [peopleSearch, moduleTypes];
