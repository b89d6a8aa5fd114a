import type { Edition } from '#data/edition';

/** What differs between the editions of the details page, beside the launch. */
export interface DetailsDifferences {
  /** Whether the passing score and expiry of the final assessment stand on certificates. */
  readonly certifiesAssessment: boolean;
  /** Whether all paths of the course show, or only the one that led here. */
  readonly showsAllPaths: boolean;
  readonly saysEnrolled: boolean;
  readonly pathWord: 'Elearning' | 'ELEARNING';
}

export const detailsDifferences: Readonly<Record<Edition, DetailsDifferences>> = {
  business: {
    certifiesAssessment: true,
    showsAllPaths: true,
    saysEnrolled: true,
    pathWord: 'Elearning',
  },
  calculator: {
    certifiesAssessment: true,
    showsAllPaths: false,
    saysEnrolled: true,
    pathWord: 'Elearning',
  },
  b2c: {
    certifiesAssessment: false,
    showsAllPaths: false,
    saysEnrolled: false,
    pathWord: 'ELEARNING',
  },
};
