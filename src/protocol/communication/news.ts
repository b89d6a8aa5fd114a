/** A piece of news or an announcement, as it is saved. */
export interface NewsAnnouncementRecord {
  readonly NewID: number;
  /** Ten o'clock of its day in UTC, which is the same day nearly everywhere; "" for none. */
  readonly News_Date: string;
  readonly News_Header: string;
  readonly News_Headline: string;
  readonly News_ShortContent: string;
  readonly News_LongContent: string;
  readonly News_ExternalLink: string;
  readonly News_Image: string;
  readonly SingleCourseFilePath: string;
  readonly SingleCourseFileName: string;
  readonly CREATED_BY: string;
  readonly LAST_UPDATED_BY: string;
  readonly Ref_Domain_ID: number;
  /** 0 for news, 1 for an announcement. */
  readonly flag: number | string;
  readonly isValiImageSize: boolean;
  readonly isValiImageFile: boolean;
  readonly isValiSize: boolean;
  readonly isValiFile: boolean;
  readonly imageHeight: number;
  readonly imageWight: number;
  readonly invalidResolution: boolean;
  readonly imageName: string;
}

export interface NewsManageRequest {
  readonly Ref_Domain_ID: number;
  readonly Action: string;
  /** Ids joined by ",". */
  readonly NewsID: string;
}

/** A row that a search has found. */
export type NewsRow = Partial<NewsAnnouncementRecord> & {
  readonly NewID: number;
  readonly Status?: string;
};
