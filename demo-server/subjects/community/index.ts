/*
 * Gathers the community subjects of the demo server into one list.
 */
import { badgeRules } from '#demo-server/subjects/community/badge-rules';
import { masterPicker } from '#demo-server/subjects/community/master-pages';
import { badgeNews } from '#demo-server/subjects/community/new-badges';
import { ranks } from '#demo-server/subjects/community/ranks';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import type { Subject } from '#demo-server/world';

/**
 * It adds a page and no replies of its own, unlike `badgeNews`, `masterPicker` or `ranks`.
 */
const forum: Subject = { pages: [page('reports/forum', 'Reports', 'Forum posts')] };

export const community: readonly Subject[] = [badgeNews, badgeRules, forum, masterPicker, ranks];
