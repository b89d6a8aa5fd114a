/** A notice that learners see after the sign-in. */
export interface SplashRecord {
  readonly splashID: number;
  readonly splashName: string;
  readonly uploadType: SplashUpload;
  /** Its text as HTML; missing for pictures and films. */
  readonly splashText?: string;
  /** The path of its picture or film at the tenant's address. */
  readonly uploadAttachment?: string;
  /** Days until a learner sees it again; 0 for every sign-in. */
  readonly frequency: number | string | null;
  /** Its last day: 2026/03/09. */
  readonly splashExpiry: string;
  readonly status: boolean | number | string;
  readonly splashType: string;
  /** Sent only for a new one. */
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
