/** A due-diligence request as a row of the lists. */
export interface DueDiligenceRow {
  /** The stage and step, who has to act, and the status: "1.1 DD - Draft". */
  readonly status: string;
  readonly DeligenceNo: string;
  readonly thirdPartyName: string;
  /** When it reached each of its seven steps; "-" where it hasn't. */
  readonly completeDateTime: readonly { readonly date: string; readonly time: string }[];
  readonly InitiatorName: string;
  /** Day first: 09/03/2026. */
  readonly date: string;
  readonly reqType: string;
  readonly vendor: string;
  readonly mulItem: string;
  /** "-" for none. */
  readonly projectNO: string;
  readonly productname: string;
  readonly category: string;
  readonly reqProduct: string;
  readonly development: string;
  /** The stage, from 1 to 4. */
  readonly stage: number;
  /** The English name of the third party's country. */
  readonly country: string;
  /** Whether the signed-in user has made the request. */
  readonly isOwn: boolean;
  /** Whether the signed-in user is the third party. */
  readonly isToUser: boolean;
  /** Whether it is an example that nobody has made. */
  readonly isExample: boolean;
}
