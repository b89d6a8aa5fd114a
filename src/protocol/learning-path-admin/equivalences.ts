/** The kinds of modules for which an equivalence counts. */
export interface EquivalentFlags {
  readonly equivalentToElearn: boolean;
  readonly equivalentToAssessment: boolean;
  readonly equivalentToLearningPath: boolean;
  readonly equivalentToTrainingBatch: boolean;
}

export const allFlags: EquivalentFlags = {
  equivalentToElearn: true,
  equivalentToAssessment: true,
  equivalentToLearningPath: true,
  equivalentToTrainingBatch: true,
};

/**
 * A module with one that counts as its equivalent. Fields of the module are missing where the
 * editor doesn't know it.
 */
export interface EquivalenceRow extends Partial<EquivalentFlags> {
  readonly domainID?: number;
  readonly moduleCode?: string;
  readonly moduleName?: string;
  readonly moduleID?: number;
  /** The id of the equivalent module; 0 if there is none. */
  readonly equivalentModuleID: number;
  readonly equivalentModuleCode: string;
  /** The code of the direction. */
  readonly equivalenceapproch: string;
}

/** An equivalent of a module. Its own flags go before the module's. */
export type EquivalentModule = Partial<EquivalentFlags> &
  Pick<EquivalenceRow, 'equivalentModuleID' | 'equivalentModuleCode'>;

/** A module with all its equivalents. */
export interface EquivalenceListRow extends EquivalentFlags {
  readonly moduleID: number;
  readonly moduleCode: string;
  readonly moduleName: string;
  readonly equivalenceapproch: string;
  readonly equivalentModule?: readonly EquivalentModule[];
}

/** The directions: one counts for the other, both for each other, or all for all. */
export const directions = [
  { code: 'SINGLESIDE', word: 'Unidirectional' },
  { code: 'BOTHSIDE', word: 'Bidirectional' },
  { code: 'ALL', word: 'Omnidirectional' },
] as const;
