/*
 * Builds the example requests from fixed lists, without chance or clock, so that the same name
 * gives the same rows again. The parties are flattened into one list, and a row's place in it
 * decides its other fields, mostly by remainder. Adding, removing or moving a party therefore
 * shifts the stages, numbers and owners of the rows after it.
 */
import type { DueDiligenceRow } from './due-diligence-row';

const parties: Readonly<Record<string, readonly string[]>> = {
  Germany: ['Altmann Beschläge', 'Brandt Logistik', 'Ostwerk Guss', 'Rhein Messen', 'Vogel & Co.'],
  India: ['Anand Castings', 'Deccan Freight', 'Kaveri Tools', 'Mehta Exports', 'Sagar Plating'],
  Poland: ['Baltyk Transport', 'Nowak Druty', 'Wisla Profile', 'Zielinski Montage'],
  'United Kingdom': ['Hardware & Sons', 'Quay Fittings', 'Thorne Surveyors'],
  Turkey: ['Bosphorus Trading', 'Demir Metal', 'Yildiz Customs'],
  Brazil: ['Porto Claro', 'Serra Ferragens'],
  Vietnam: ['Song Hong Wood', 'Tan Phu Agency'],
  Singapore: ['Straits Sourcing'],
};

/**
 * A stage's place in this list gives its number, so the order counts; steps says how many of the
 * seven entries get a date.
 */
const stages = [
  { status: '1.1 DD - Draft', steps: 1 },
  { status: '2.3 Questionnaire - Sent', steps: 3 },
  { status: '3.2 Assessment - Feedback', steps: 5 },
  { status: '6.4 CAR - Completed', steps: 7 },
] as const;
const products = [
  ['Soft-close hinge', 'Furniture fittings'],
  ['Drawer runner', 'Furniture fittings'],
  ['Door closer', 'Architectural hardware'],
] as const;
const colleagues = ['Ines Marques', 'Tomas Okafor', 'Ruth Adler'] as const;

/**
 * Starts again at the front when the list ends: of four stages, place 5 gives the second. The list
 * must not be empty.
 */
function pick<Value>(values: readonly Value[], at: number): Value {
  return values[at % values.length] as Value;
}

/**
 * 25 examples in all stages. Every fifth is the user's own, and in the last one he is the third
 * party.
 */
export function exampleRows(userName: string): readonly DueDiligenceRow[] {
  const all = Object.entries(parties).flatMap(([country, names]) =>
    names.map((thirdPartyName) => ({ country, thirdPartyName })),
  );
  return all.map(({ country, thirdPartyName }, i): DueDiligenceRow => {
    const { status, steps } = pick(stages, i);
    const [productname, category] = pick(products, i);
    // Places 2, 7, 12, 17 and 22, so the last one, 24, is never both his own and addressed to him.
    const isOwn = i % 5 === 2;
    const isToUser = i === all.length - 1;
    const month = String(1 + (i % 6)).padStart(2, '0');
    // Steps lie three days apart. The latest day is 3 + 3 + 3 * 6 = 24, which exists in each of
    // the months 01 to 06.
    const day = (step: number) =>
      `${String(3 + (i % 4) + 3 * step).padStart(2, '0')}/${month}/2026`;
    return {
      status,
      DeligenceNo: String(20260101 + i),
      thirdPartyName: isToUser ? userName : thirdPartyName,
      completeDateTime: Array.from({ length: 7 }, (_, step) =>
        step < steps ? { date: day(step), time: '10:43 am' } : { date: '-', time: '-' },
      ),
      InitiatorName: isOwn ? userName : pick(colleagues, i),
      date: day(0),
      reqType: pick(['New', 'Renew', 'Reuse'], i),
      vendor: 'Vendor',
      mulItem: pick(['Agent', 'Sub-Contractor'], i),
      projectNO: i % 2 ? '-' : `P-${310 + i}`,
      productname,
      category,
      reqProduct: pick(['Single Product', 'Product Variants'], i),
      development: pick(['ZBT', 'Local'], i),
      stage: 1 + (i % stages.length),
      country,
      isOwn,
      isToUser,
      isExample: true,
    };
  });
}
