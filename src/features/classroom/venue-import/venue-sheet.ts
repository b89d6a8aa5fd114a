import type { ImportedVenue } from '#protocol/classroom/masters';
import type { SheetRow } from '#ui/sheets/read-sheets';

/** The columns, all of them needed, with the fields that they fill, in the order of the record. */
const columns = {
  name: 'Venue Name',
  detailName: 'Venue Detail Name',
  capacity: 'Seating Capacity',
  contactPerson: 'Contact Person',
  phone: 'Phone',
  email: 'Email',
  address: 'Address',
  company: 'Company',
} as const;
type Field = keyof typeof columns;
const fields = Object.keys(columns) as Field[];

/** In this order; the first one that a row fails is told. */
const rules: readonly (readonly [field: Field, rule: RegExp, fault: string])[] = [
  ['name', /^[A-Za-z ]+$/, 'Please fill only alphabets in Venue Name !!'],
  ['capacity', /^[1-9]/, 'Seating capacity cannot be zero or negative !!'],
  ['email', /^\w+([.-]\w+)*@\w+([.-]\w+)*\.\w{2,3}$/, 'Email ID is Invalid !!'],
  ['phone', /^[-\d,+()/]+$/, 'Only Numeric values allowed in phone numbers !!'],
];

/** A venue with the number of its row; the first one under the header is 1. */
export interface NumberedVenue {
  readonly row: number;
  readonly venue: Omit<ImportedVenue, 'domainID'>;
}

export type SheetVenues =
  | { readonly venues: readonly NumberedVenue[]; readonly fault?: undefined }
  /** `row` is the one that is wrong, where there is only one. */
  | { readonly venues?: undefined; readonly fault: string; readonly row?: number };

/** The venues of one sheet, or the first thing that is wrong with it. */
export function venuesIn(rows: readonly SheetRow[]): SheetVenues {
  // The reader leaves blank rows out, but tells where each row stood.
  const numbered = rows.map((cells, i) => ({ cells, row: Number(cells['__rowNum__'] ?? i + 1) }));
  const lacking = numbered
    .filter(({ cells }) => fields.some((field) => !cells[columns[field]]?.trim()))
    .map(({ row }) => row);
  const numbers = rows.length ? lacking : [0];
  if (numbers.length)
    return { fault: `Row No : ${numbers.join(' | ')}\nAll fields are mandatory.` };

  const venues = numbered.map(({ cells, row }) => {
    const values = fields.map((field) => [field, cells[columns[field]] ?? ''] as const);
    return { row, venue: Object.fromEntries(values) as Record<Field, string> };
  });
  for (const { row, venue } of venues) {
    const broken = rules.find(([field, rule]) => !rule.test(venue[field]));
    if (broken) return { fault: broken[2], row };
  }
  return { venues };
}
