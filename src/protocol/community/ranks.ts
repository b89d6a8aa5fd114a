/** A user master, such as the department, by which people can be ranked. */
export interface RankMasterRow {
  readonly ref_UserMaster_ID: number | string;
  readonly userMasterName: string;
}

export type RankKind = 'RankConfigure' | 'RankList';

/** The user master for one kind of ranking. */
export interface RankConfigurationRecord {
  readonly DomainID: number | string;
  /** 0 for a new one. */
  readonly Ref_RankConfigure_ID: number | string;
  readonly UserMaster: string;
  readonly Ref_UserMaster_ID: number | string;
  readonly ConfigureAndRankList: string;
  /** The field of the page that was changed, depending on the kind of ranking. */
  readonly configuredrop?: string;
  readonly ranklist?: string;
}
