/** A domain that mails are sent from. */
export interface MailDomainRow {
  readonly Name: string;
}

export type SuppressionRow = Readonly<Record<string, string | number | boolean | null | undefined>>;

export interface SuppressionListReply {
  readonly items?: readonly SuppressionRow[] | null;
}

export interface SuppressionAddRecord {
  /** The domain. `domainName` holds the same, escaped. */
  readonly domName: string;
  readonly domainName: string;
  readonly supType: string;
  readonly address: string;
  readonly suppressionType: string;
}

export interface SuppressionDeleteRecord {
  readonly IsDelete: boolean;
  readonly IsReviewed: boolean;
  readonly ModifiedBy: string;
  readonly Address: string;
  readonly suppressionType: number;
  readonly domainName: string;
  readonly Reason?: string;
  /** A note beside the reason. */
  readonly Extras?: string;
}
