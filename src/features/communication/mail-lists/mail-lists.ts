/** The differences between the mail provider's lists. */
export interface MailList {
  readonly title: string;
  readonly type: 0 | 1 | 2 | 3;
  /** The member with the address. */
  readonly key: 'address' | 'value';
  /**
   * Whether an address is added by a record, and shows at once. For other lists it is only in the
   * query.
   */
  readonly isByRecord: boolean;
  /** The kinds of entries that can be added, if the record names them. */
  readonly kinds: readonly { readonly value: string; readonly text: string }[];
  /** Whether a removal has a reason. */
  readonly tellsReason: boolean;
  /** Whether the list can be exported. */
  readonly isExported: boolean;
  /** The message for a refused address, without the server's reason. */
  readonly refusal: string;
  readonly reviewed: string;
  /** Whether the server's reason shows. */
  readonly saysWhy: boolean;
}

const address = { value: 'address', text: 'EMAIL_OR_DOMAIN' };

const bounces: MailList = {
  title: 'BOUNCES',
  type: 0,
  key: 'address',
  isByRecord: true,
  kinds: [address],
  tellsReason: true,
  isExported: true,
  refusal: 'SOMETHING_WENT_WRONG',
  reviewed: 'REVIEWADDEDSUCCESSFULLY',
  saysWhy: true,
};
const complaints: MailList = {
  title: 'COMPLAINTS',
  type: 1,
  key: 'address',
  isByRecord: false,
  kinds: [],
  tellsReason: false,
  isExported: false,
  refusal: 'Something went Wrong',
  reviewed: 'Review Addedd Successfully',
  saysWhy: false,
};

/** The lists on each page. */
export const mailLists = {
  suppression: [bounces],
  whitelist: [
    {
      ...bounces,
      title: 'WHITE_LIST',
      type: 3,
      key: 'value',
      kinds: [address, { value: 'domain', text: 'WHOLE_DOMAIN' }],
      saysWhy: false,
    },
  ],
  complaints: [complaints, { ...complaints, title: 'UNSUBSCRIBES', type: 2 }],
} as const satisfies Readonly<Record<string, readonly MailList[]>>;

export const reasons = [
  'too many emails',
  'looks like spam',
  'irrelevant content',
  'too little content',
  "didn't know they were subscribing",
];
