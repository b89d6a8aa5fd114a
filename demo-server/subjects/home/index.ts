/*
 * Gathers the subjects of the home area in one read-only list, so a new subject has to be imported
 * and added to the array before its routes become part of `home`.
 */
import { accomplishments } from '#demo-server/subjects/home/accomplishments';
import { declaration } from '#demo-server/subjects/home/declaration';
import { homeBoxes } from '#demo-server/subjects/home/home';
import { information } from '#demo-server/subjects/home/information';
import { news } from '#demo-server/subjects/home/news';
import { offers } from '#demo-server/subjects/home/offers';
import { profile } from '#demo-server/subjects/home/profile';
import { search } from '#demo-server/subjects/home/search';
import { tours } from '#demo-server/subjects/home/tours';
import type { Subject } from '#demo-server/world';

export const home: readonly Subject[] = [
  accomplishments,
  declaration,
  homeBoxes,
  information,
  news,
  offers,
  profile,
  search,
  tours,
];
