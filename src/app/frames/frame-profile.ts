import type { Edition } from '#data/edition';

/** What differs between the frame of learners and administrators and that of the portal. */
export interface FrameProfile {
  readonly edition: Exclude<Edition, 'calculator'>;
  /** The page that the search box opens on the learner side. */
  readonly searchPage: string;
  /** Whether the menu opens a learner's only module by itself. */
  readonly opensSingleModule: boolean;
  readonly hasGuidedTour: boolean;
  /** Whether wide screens begin with the menu folded to its icons. */
  readonly beginsFolded: boolean;
}

export const learnerFrame: FrameProfile = {
  edition: 'business',
  searchPage: 'global',
  opensSingleModule: false,
  hasGuidedTour: false,
  beginsFolded: false,
};

export const b2cFrame: FrameProfile = {
  edition: 'b2c',
  searchPage: 'globalsearch',
  opensSingleModule: true,
  hasGuidedTour: true,
  beginsFolded: true,
};
