/** The two variants of the page with fixed fields. */
export interface DetailsBuild {
  /** Whether user masters have lists of their own, which may be mandatory. */
  readonly hasMasterLists: boolean;
  /** The message for a form with faults. */
  readonly invalid: string;
}

export const wholeDetails: DetailsBuild = {
  hasMasterLists: true,
  invalid: 'PLEASEENTERVALIDINFORMATIONINRESPECTIVEFIELDS',
};

export const basicDetails: DetailsBuild = {
  hasMasterLists: false,
  invalid: 'Please enter required fields !',
};
