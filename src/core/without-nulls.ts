/**
 * What is empty comes as null or not at all, as the service pleases. The client knows only the
 * second, so that defaults stand in for both. A list of a lone null is an empty one.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) {
    const isEmpty = value.length === 1 && value[0] === null;
    return (isEmpty ? [] : value.map(withoutNulls)) as Value;
  }
  // A loop, since replies may hold a hundred thousand rows.
  const kept: Record<string, unknown> = {};
  for (const name of Object.keys(value)) {
    const member: unknown = value[name as keyof Value];
    if (member !== null && name !== '__proto__') kept[name] = withoutNulls(member);
  }
  return kept as Value;
}
