/** Which kinds of learning an equivalence is good for. */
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

/** A module, and one that counts for it. Whoever doesn't know the module leaves out its fields. */
export interface EquivalenceRow extends Partial<EquivalentFlags> {
  readonly domainID?: number;
  readonly moduleCode?: string;
  readonly moduleName?: string;
  readonly moduleID?: number;
  /** 0 where nothing counts for the module. */
  readonly equivalentModuleID: number;
  readonly equivalentModuleCode: string;
  /** The direction's code. */
  readonly equivalenceapproch: string;
}

/** Something that counts for a module. Its own flags go before those of the module. */
export type EquivalentModule = Partial<EquivalentFlags> &
  Pick<EquivalenceRow, 'equivalentModuleID' | 'equivalentModuleCode'>;

/** A module with all that counts for it. */
export interface EquivalenceListRow extends EquivalentFlags {
  readonly moduleID: number;
  readonly moduleCode: string;
  readonly moduleName: string;
  readonly equivalenceapproch: string;
  readonly equivalentModule?: readonly EquivalentModule[];
}

/** Whether one counts for the other, each for the other, or all for all. */
export const directions = [
  { code: 'SINGLESIDE', word: 'Unidirectional' },
  { code: 'BOTHSIDE', word: 'Bidirectional' },
  { code: 'ALL', word: 'Omnidirectional' },
] as const;
