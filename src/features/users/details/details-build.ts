/** The page of fixed fields comes in two builds. */
export interface DetailsBuild {
  /** Whether the tenant's masters have lists of their own, which may be compulsory. */
  readonly hasMasterLists: boolean;
  /** What is said of a form that can't be saved. */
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
