/** A path with its query. Names keep their order, and values are escaped. */
export function queryText(
  path: string,
  values: Readonly<Record<string, string | number | boolean>>,
): string {
  const pairs = Object.entries(values).map(([name, value]) => `${name}=${escapeValue(value)}`);
  return `${path}?${pairs.join('&')}`;
}

/**
 * Escapes a value as browsers do, with the apostrophe: the address is signed before it is sent, so
 * both must be the same.
 */
function escapeValue(value: string | number | boolean): string {
  return encodeURIComponent(value).replaceAll("'", '%27');
}
