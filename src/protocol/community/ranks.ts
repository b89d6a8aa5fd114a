/** A master of users, such as the department, by which people can be ranked. */
export interface RankMasterRow {
  readonly ref_UserMaster_ID: number | string;
  readonly userMasterName: string;
}

export type RankKind = 'RankConfigure' | 'RankList';

/** The master that one kind of ranking uses. */
export interface RankConfigurationRecord {
  readonly DomainID: number | string;
  /** 0 for a new one. */
  readonly Ref_RankConfigure_ID: number | string;
  readonly UserMaster: string;
  readonly Ref_UserMaster_ID: number | string;
  readonly ConfigureAndRankList: string;
  /** The drop-down of a changed record, by its kind. */
  readonly configuredrop?: string;
  readonly ranklist?: string;
}
