import { bannerList } from '#demo-server/subjects/content/banners';
import { faq } from '#demo-server/subjects/content/faq';
import { splash } from '#demo-server/subjects/content/splash';
import type { Subject } from '#demo-server/world';

/** What administrators write for the home page, and the questions that they answer there. */
export const content: readonly Subject[] = [bannerList, splash, faq];
