/*
 * Gathers the subjects of this folder in one read-only list, so that whoever registers them needs
 * a single import. A further subject has to be added to the list to be part of it.
 */
import { audienceList } from '#demo-server/subjects/audiences/audiences';
import { ruleConditions } from '#demo-server/subjects/audiences/conditions';
import { coupons } from '#demo-server/subjects/audiences/coupons';
import { peopleSearch } from '#demo-server/subjects/audiences/found-people';
import { objectMapping } from '#demo-server/subjects/audiences/mapping';
import { moduleTypes } from '#demo-server/subjects/audiences/module-types';
import { audienceRules } from '#demo-server/subjects/audiences/rules';
import type { Subject } from '#demo-server/world';

export const audiences: readonly Subject[] = [
  audienceList,
  audienceRules,
  coupons,
  moduleTypes,
  objectMapping,
  peopleSearch,
  ruleConditions,
];
