/**
 * Tidies a reply. The service sends empty fields as null or not at all; here they are left out, so
 * that defaults stand in for both. A list of a lone null becomes empty, and dates with a time get
 * one form. What needs no change stays the same object, since replies may have a hundred thousand
 * rows.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (typeof value === 'string') return yearFirstText(value) as Value;
  if (typeof value !== 'object' || value === null) return value;
  return (Array.isArray(value) ? listWithoutNulls(value) : recordWithoutNulls(value)) as Value;
}

function listWithoutNulls(list: readonly unknown[]): readonly unknown[] {
  if (list.length === 1 && list[0] === null) return [];
  const kept = list.map(withoutNulls);
  return kept.every((member, at) => member === list[at]) ? list : kept;
}

function recordWithoutNulls(record: object): object {
  const names = Object.keys(record);
  let kept: Record<string, unknown> | undefined;
  for (let at = 0; at < names.length; at++) {
    const name = names[at] as keyof typeof record;
    const member: unknown = record[name];
    const isGone = member === null || name === '__proto__';
    const own = isGone ? undefined : withoutNulls(member);
    if (!kept && !isGone && own === member) continue;
    if (!kept) {
      kept = {};
      for (const one of names.slice(0, at)) kept[one] = record[one as never];
    }
    if (!isGone) kept[name] = own;
  }
  return kept ?? record;
}

/** "3/9/2026 2:05:00 PM", as some services write stored moments, as 2026-03-09T14:05:00. */
function yearFirstText(text: string): string {
  if (!text.endsWith('M')) return text; // a reply may hold a million texts
  const parts = /^(0?[1-9]|1[0-2])\/(\d\d?)\/(\d{4}) (\d\d?)(:\d\d:\d\d) ([AP])M$/.exec(text);
  if (!parts) return text;
  const [, month = '', day = '', year = '', hour = '', clock = '', half] = parts;
  const two = (part: number | string) => String(part).padStart(2, '0');
  const hours = (Number(hour) % 12) + (half === 'P' ? 12 : 0);
  return `${year}-${two(month)}-${two(day)}T${two(hours)}${clock}`;
}
