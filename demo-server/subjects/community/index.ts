import { badgeRules } from '#demo-server/subjects/community/badge-rules';
import { masterPicker } from '#demo-server/subjects/community/master-pages';
import { ranks } from '#demo-server/subjects/community/ranks';
import type { Subject } from '#demo-server/world';

export const community: readonly Subject[] = [badgeRules, masterPicker, ranks];
