/*
 * Joins the three lists of a reply into a row for each user, then spreads such rows into flat
 * records for export. `resultRows` comes first, and `exportRows` takes its result with the same
 * plan. Ids are compared as texts throughout.
 */
import { textOf } from '#data/reports/report-fields';
import type { CalculatorReportReply } from '#protocol/fittings/admin';
import { listOf } from '#protocol/list-of';
import type { CalculatorPlan } from './report-plans';

export type Entry = Readonly<Record<string, unknown>>;

/** A user with all his entries. */
export interface ResultRow {
  readonly [field: string]: unknown;
  readonly Ref_User_ID: string;
  readonly entries: readonly Entry[];
}

/** A row for each user in the reply, where ids may be numbers or texts. */
export function resultRows(plan: CalculatorPlan, reply: CalculatorReportReply): ResultRow[] {
  const { users, userMasters } = reply;
  if (!users?.length) return [];
  // Groups the entries by user in one pass, in the order of the reply.
  const own = new Map<string, Entry[]>();
  for (const entry of listOf(reply[plan.entries])) {
    const id = textOf(entry[plan.entryOf]);
    const known = own.get(id);
    if (known) known.push(entry);
    else own.set(id, [entry]);
  }
  const [people, masters] = [byUser(users), byUser(userMasters)];
  // The fields of `last` win over those of `first` when both are spread below.
  const [first, last] = plan.isByUser ? [people, masters] : [masters, people];
  // A set lists each id once. By user, masters without a user are left out; otherwise the masters
  // lead and users without one follow.
  const ids = new Set(plan.isByUser ? people.keys() : [...masters.keys(), ...people.keys()]);
  return [...ids].map((Ref_User_ID) => {
    const entries = own.get(Ref_User_ID) ?? [];
    const fields = { ...first.get(Ref_User_ID), ...last.get(Ref_User_ID) };
    // The id comes after the fields, so that its text replaces a number from the reply.
    return { ...fields, Ref_User_ID, entries };
  });
}

function byUser(rows: CalculatorReportReply['users']): Map<string, Entry> {
  // If an id occurs twice, the later row replaces the earlier one but keeps its place.
  return new Map(listOf(rows).map((row) => [textOf(row['Ref_User_ID']), row]));
}

/** A row for each entry. Users without any have one, too. */
export function exportRows({ columns }: CalculatorPlan, rows: readonly ResultRow[]): Entry[] {
  // Takes `entries` out of the record. The single undefined stands for a missing entry and yields
  // one row with dashes.
  return rows.flatMap(({ entries, ...user }) =>
    (entries.length ? entries : [undefined]).map((entry) => ({
      ...user,
      ...Object.fromEntries(columns.map(([field, title]) => [title, entry ? entry[field] : '-'])),
    })),
  );
}
