/*
 * Holds the fixed data of the request examples: three requests, the boxes above their list and the
 * names of stages. Every request spreads the shared values first and then sets its own, with
 * `steps` filling in the times. Requests and boxes are filtered by the same stage numbers, so
 * these must agree. Stage 3 has a request but no box, while stage 4 has a box but no request.
 */
import type { StageBox } from '../stage-list/stage-list';

/** An example of a request that nobody has made, for the list. */
export interface SampleRequest {
  readonly DeligenceNo: string;
  readonly projectNO: string;
  readonly status: string;
  readonly productname: string;
  readonly category: string;
  readonly thirdPartyName: string;
  /** When the request reached each of its seven steps; "-" where it hasn't. */
  readonly completeDateTime: readonly { readonly date: string; readonly time: string }[];
  readonly InitiatorName: string;
  /**
   * Month first, as in "04-11-2019"; the list converts it before showing it.
   */
  readonly date: string;
  readonly reqType: 'Product Request';
  readonly reqProduct: string;
  readonly vendor: string;
  readonly mulItem: string;
  readonly development: string;
  readonly stage: number;
}

/** The boxes above the list, with the numbers of requests in each stage. */
export const sampleBoxes: readonly StageBox[] = [
  { stage: 1, text: 'PE-Review Initiated', count: 20, mark: 'open' },
  { stage: 2, text: 'Subsidary Action', count: 15, mark: 'begun' },
  { stage: 4, text: 'Supplier Action', count: 25, mark: 'done' },
];

/**
 * The keys are text because the stage comes from a page's address.
 */
const stages: Readonly<Record<string, string>> = {
  1: 'PE-Review Initiated',
  2: 'Subsidary Action',
  3: '2.7 Charges-Accepted',
  4: 'Supplier Action',
};

/** The name of a stage; its number if it has none. */
export function stageText(stage: string): string {
  // `stageText('2')` gives 'Subsidary Action', and `stageText('7')` gives '7'.
  return stages[stage] ?? stage;
}

/**
 * Gives seven steps, of which at most the first has a date. `steps('10:43 am')` begins with
 * 05-01-2019 and that time, followed by six entries of "-"; without a time all seven are "-".
 */
function steps(time?: string): SampleRequest['completeDateTime'] {
  const first = time ? { date: '05-01-2019', time } : { date: '-', time: '-' };
  return [first, ...Array.from({ length: 6 }, () => ({ date: '-', time: '-' }))];
}

/**
 * `as const` keeps `reqType` the literal that `SampleRequest` demands, not just a string.
 */
const usual = {
  projectNO: '-',
  category: 'Furniture fittings',
  reqType: 'Product Request',
  mulItem: 'Supplier',
  development: 'Local',
} as const;

export const sampleRequests: readonly SampleRequest[] = [
  {
    ...usual,
    DeligenceNo: '20190411',
    status: 'PE - Search Suppliers',
    productname: 'Soft-close hinge',
    thirdPartyName: 'Hardware & Sons',
    completeDateTime: steps(),
    InitiatorName: 'Clara Moss',
    date: '04-11-2019',
    reqProduct: 'Hinge',
    vendor: 'Hardware & Sons',
    stage: 1,
  },
  {
    ...usual,
    DeligenceNo: '20190423',
    status: 'Supplier Response',
    productname: 'Drawer runner',
    thirdPartyName: 'Lundgren Metall',
    completeDateTime: steps('10:43 am'),
    InitiatorName: 'Paul Grimm',
    date: '04-23-2019',
    reqProduct: 'Runner',
    vendor: 'Lundgren Metall',
    stage: 2,
  },
  {
    ...usual,
    DeligenceNo: '20190430',
    status: '2.7 Charges-Accepted',
    productname: 'Flap stay',
    thirdPartyName: 'Quay Fittings',
    completeDateTime: steps('1:43 pm'),
    InitiatorName: 'Bea Olsen',
    date: '04-30-2019',
    reqProduct: 'Stay',
    vendor: 'Quay Fittings',
    stage: 3,
  },
];
