import { audienceList } from '#demo-server/subjects/audiences/audiences';
import { peopleSearch } from '#demo-server/subjects/audiences/found-people';
import type { Subject } from '#demo-server/world';

export const audiences: readonly Subject[] = [audienceList, peopleSearch];
