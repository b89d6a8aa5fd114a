/** A page that learners see after they have signed in. */
export interface SplashRecord {
  readonly splashID: number;
  readonly splashName: string;
  readonly uploadType: SplashUpload;
  /** HTML; only a text has one. */
  readonly splashText?: string;
  /** Below the tenant's address; only pictures and films have one. */
  readonly uploadAttachment?: string;
  /** Days until a learner sees it again; 0 for every sign-in. */
  readonly frequency: number | string | null;
  /** Its last day: 2026/03/09. */
  readonly splashExpiry: string;
  readonly status: boolean | number | string;
  readonly splashType: string;
  /** Only a new one has it. */
  readonly assignmentType?: string;
  readonly domain_ID: number;
}

export type SplashUpload = 'Text' | 'Image' | 'Video';

export interface SplashAction {
  readonly domainID: number;
  /** Joined by ",". */
  readonly splashIDs: string;
  readonly action: SplashFlag;
}

export type SplashFlag = 'ACTIVATE' | 'DEACTIVATE' | 'DELETE';

export interface SplashActionReply {
  readonly response: string | null;
}
