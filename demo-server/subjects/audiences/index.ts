import { audienceList } from '#demo-server/subjects/audiences/audiences';
import { coupons } from '#demo-server/subjects/audiences/coupons';
import { peopleSearch } from '#demo-server/subjects/audiences/found-people';
import { objectMapping } from '#demo-server/subjects/audiences/mapping';
import { moduleTypes } from '#demo-server/subjects/audiences/module-types';
import type { Subject } from '#demo-server/world';

export const audiences: readonly Subject[] = [
  audienceList,
  coupons,
  moduleTypes,
  objectMapping,
  peopleSearch,
];
