/** The guided tours that a user has seen, and when he last opened his notifications. */
export const walkthrough = {
  status: 'v1/User_Competency/WalkthroughStatus',
  save: 'v1/User_Competency/SaveWalkthroughStatus',
  notificationsSeen: 'v1/Notification/NotificationStoreDateTime',
} as const;

export interface WalkthroughRecord {
  readonly Ref_UserWalkthroughStatus_ID: number;
  readonly UserWalkthroughStatus_Code: string;
  readonly Walkthrough_Code: string;
  readonly Ref_User_ID: string | number;
  readonly IsWalkthroughDone: boolean | number;
  readonly Ref_Domain_ID: string | number;
  readonly Created_By: number;
  readonly Created_Datetime: string;
  readonly Modified_By: number;
  readonly Modified_Datetime: string;
  readonly Is_Active: boolean;
  readonly Is_Deleted: boolean;
  /** The tour's stage, as replies name it. */
  readonly Walkthrough_Caption: string;
  readonly Stage: string;
  /** Whether the tour has been seen. */
  readonly Status: boolean;
  readonly Platform: 'WEB' | 'MOB';
}
