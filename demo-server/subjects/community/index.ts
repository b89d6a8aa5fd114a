import { ranks } from '#demo-server/subjects/community/ranks';
import type { Subject } from '#demo-server/world';

export const community: readonly Subject[] = [ranks];
