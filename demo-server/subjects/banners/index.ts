/*
 * Gathers the banner subjects into one list.
 */
import { bannerList } from '#demo-server/subjects/banners/banners';
import type { Subject } from '#demo-server/world';

export const banners: readonly Subject[] = [bannerList];
