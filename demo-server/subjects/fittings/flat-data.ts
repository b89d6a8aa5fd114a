/*
 * Answers with calculators' records as JSON text and remembers, by user and calculator, which
 * change a phone has received. Browsers get the records each time and leave that memory alone.
 */
import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { type Call, Refusal } from '#demo-server/world';
import type { FlatDataRecord } from '#protocol/fittings/records';

/** The calculators' data that have changed since this user's last call. Phones keep the rest. */
export function answerFlatData({ account, query, tenant }: Call): string {
  if (!account) throw new Refusal();
  const { flatData, known } = fittingsOf(tenant);
  const code = query.get('calCode') ?? '';
  const isPhone = query.get('isMobile') === 'true';
  const wantsAll = isPhone && query.get('isCache') === 'true';
  const rows: FlatDataRecord[] = [];
  for (const [calculator, { record, change }] of flatData) {
    if (!wantsAll && code && code !== calculator) continue;
    const place = `${account.person.id} ${calculator}`;
    // This must be worked out before known is set. Changes start at 1 and an unknown phone counts
    // as 0, so its first call brings the data; after an import, 2 > 1 brings it again.
    const isNews = change > (known.get(place) ?? 0);
    if (isPhone) known.set(place, change);
    if (wantsAll || !isPhone || isNews) rows.push(record);
  }
  return JSON.stringify(rows);
}
