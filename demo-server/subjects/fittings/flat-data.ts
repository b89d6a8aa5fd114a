import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { type Call, Refusal, type Tenant } from '#demo-server/world';
import type { FlatDataRecord } from '#protocol/fittings/records';

/** Phones keep what they have, and get only what has changed since this user's last call. */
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
    const isNews = change > (known.get(place) ?? 0);
    if (isPhone) known.set(place, change);
    if (wantsAll || !isPhone || isNews) rows.push(record);
  }
  return JSON.stringify(rows);
}

/** Renames an article, as a new sheet would. */
export function changeArticle(tenant: Tenant): string {
  const memory = fittingsOf(tenant);
  const code = 'NORLINDRAWERS';
  const { record } = memory.flatData.get(code) ?? {};
  if (!record) return '';
  memory.lastChange += 1;
  const OutputData = record.OutputData?.replace(
    /Runner 270 mm( \(edition \d+\))?/g,
    `Runner 270 mm (edition ${memory.lastChange})`,
  );
  const changed = { ...record, ...(OutputData && { OutputData }) };
  memory.flatData.set(code, { record: changed, change: memory.lastChange });
  return code;
}
