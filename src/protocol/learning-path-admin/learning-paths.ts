/** Finds paths by a part of their name. The other fields are always empty. */
export interface PathSearch {
  readonly DomainID: number;
  readonly Name: string;
  readonly Type: '';
  readonly CreationStrategy: '';
  readonly ExpiryDate: '';
}

export function pathSearch(DomainID: number, name = ''): PathSearch {
  return { DomainID, Name: name.trim(), Type: '', CreationStrategy: '', ExpiryDate: '' };
}

/** A path as a row of the administration's lists. */
export interface AdminPathRow {
  readonly ID: number | string;
  readonly Name: string;
  /** "ASSESSMENT", "MASTER" or another word, in any case and with blanks around it. */
  readonly LearningPathType?: string;
  /** 1 or 0. */
  readonly Active_Flag?: number | string;
  readonly NoOfSteps?: number | string;
}

export type PathAction = 'ACTIVE' | 'DEACTIVE' | 'DELETE';

export interface PathActionRequest {
  readonly Ref_Domain_ID: number;
  /** Joined by ",". */
  readonly LearningPathIDs: string;
  readonly Action: PathAction;
  readonly Response: '';
}

/** The result of an action on paths. */
export interface PathActionResult {
  readonly LearningPathIDs: string;
  readonly Response?: string;
  /** How many users have the path, if it is in use. */
  readonly AssignmentCount: number | string;
}

/** The filters for paths, in the order in which they are sent. Some may be missing. */
export const pathFilters = [
  'CatalougeAvailable',
  'CertificateAvailable',
  'ExpiryDate',
  'LIGroup',
  'LIinLearningPath',
  'LPLevel',
  'LPName',
  'LPSearchBy',
  'LPSearchValue',
  'LPStatus',
  'LPTopic',
  'MandaysFrom',
  'MandaysTo',
  'Rating',
  'StepsFrom',
  'StepsTo',
  'UserFeedback',
] as const;

export type PathFilterRequest = { readonly DomainID: number } & Readonly<
  Partial<Record<(typeof pathFilters)[number], unknown>>
>;
