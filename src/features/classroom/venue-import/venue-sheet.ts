import type { ImportedVenue } from '#protocol/classroom/masters';
import type { SheetRow } from '#ui/sheets/read-sheets';

/** The mandatory columns, with the fields that they fill, in the record's order. */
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

/** The rules for cells. A row's first fault shows. */
const rules: readonly (readonly [field: Field, rule: RegExp, fault: string])[] = [
  ['name', /^[A-Za-z ]+$/, 'Please fill only alphabets in Venue Name !!'],
  ['capacity', /^[1-9]/, 'Seating capacity cannot be zero or negative !!'],
  ['email', /^\w+([.-]\w+)*@\w+([.-]\w+)*\.\w{2,3}$/, 'Email ID is Invalid !!'],
  ['phone', /^[-\d,+()/]+$/, 'Only Numeric values allowed in phone numbers !!'],
];

/** A venue with its row's number, which is 1 below the header. */
export interface NumberedVenue {
  readonly row: number;
  readonly venue: Omit<ImportedVenue, 'domainID'>;
}

export type SheetVenues =
  | { readonly venues: readonly NumberedVenue[]; readonly fault?: undefined }
  /** `row` is missing if several rows have the fault. */
  | { readonly venues?: undefined; readonly fault: string; readonly row?: number };

/** The venues in a sheet, or its first fault. */
export function venuesIn(rows: readonly SheetRow[]): SheetVenues {
  // Empty rows are left out, but each row has its number.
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
