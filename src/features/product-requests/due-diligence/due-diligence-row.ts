/** A request to look into a third party, as lists show it. */
export interface DueDiligenceRow {
  /** Stage and step, whose turn it is, and how far: "1.1 DD - Draft". */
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
  /** 1 to 4. */
  readonly stage: number;
  /** Where the third party is, by its English name. */
  readonly country: string;
  /** The signed-in user has made it. */
  readonly isOwn: boolean;
  /** The signed-in user is the third party. */
  readonly isToUser: boolean;
  /** Nobody has made it: it shows what a list looks like. */
  readonly isExample: boolean;
}
