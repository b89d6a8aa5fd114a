import { perTenant } from '#demo-server/memory';
import { demoDoors } from '#demo-server/subjects/fittings/demo-doors';
import { demoDrawers } from '#demo-server/subjects/fittings/demo-drawers';
import { demoInserts } from '#demo-server/subjects/fittings/demo-inserts';
import { demoWishList } from '#demo-server/subjects/fittings/demo-wish-list';
import type { FlatDataRecord, WishListArticle } from '#protocol/fittings/records';

/** Something that a user has done with a calculator, for reports. */
export interface CalculatorEvent {
  readonly userID: number;
  readonly calculator: string;
  readonly platform: string;
  readonly time: number;
}

/** The articles of an order that the shop has accepted, and those that it doesn't have. */
export interface ShopReport extends CalculatorEvent {
  readonly articles: readonly string[];
  readonly states: readonly string[];
}

interface FittingsMemory {
  /** The data of each calculator, with the number of its last change. */
  readonly flatData: Map<string, { record: FlatDataRecord; change: number }>;
  /** The last change that a user's phone has, by user and calculator. */
  readonly known: Map<string, number>;
  readonly wishLists: Map<number, WishListArticle[]>;
  /** Workbooks by their paths. */
  readonly sheets: Map<string, Uint8Array>;
  readonly usages: CalculatorEvent[];
  readonly shopReports: ShopReport[];
  lastID: number;
  lastChange: number;
}

export const fittingsOf = perTenant(({ accounts }): FittingsMemory => {
  const dealer = accounts.find(({ person }) => person.UserCode === 'dealer');
  const own = dealer ? demoWishList() : [];
  let records: FittingsMemory['flatData'] | undefined;
  return {
    get flatData() {
      return (records ??= new Map(
        [...demoDrawers(), ...demoDoors(), demoInserts()].map((record) => [
          record.CalCode,
          { record, change: 1 },
        ]),
      ));
    },
    known: new Map(),
    wishLists: new Map(dealer ? [[dealer.person.id, own]] : []),
    sheets: new Map(),
    usages: [],
    shopReports: [],
    lastID: own.length,
    lastChange: 1,
  };
});
