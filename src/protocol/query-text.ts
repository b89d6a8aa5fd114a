/** A path with its query: names and order as given, every value escaped once. */
export function queryText(
  path: string,
  values: Readonly<Record<string, string | number | boolean>>,
): string {
  const pairs = Object.entries(values).map(([name, value]) => `${name}=${escapeValue(value)}`);
  return `${path}?${pairs.join('&')}`;
}

/** Writes an apostrophe as the browser sends it, since the address is signed before. */
export function escapeValue(value: string | number | boolean): string {
  return encodeURIComponent(value).replaceAll("'", '%27');
}
