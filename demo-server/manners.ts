const exactReplies = new WeakSet<object>();

/** For replies whose types are agreed, such as the numbers of the menu tree. */
export function exact<Reply extends object>(reply: Reply): Reply {
  exactReplies.add(reply);
  return reply;
}

/**
 * The same data as other hands may write it: null for what is empty or "No", and numbers as text.
 * Texts that hold JSON stay as they are.
 */
export function rough(value: unknown): unknown {
  if (value === '' || value === 'No' || value === 'NO') return null;
  if (typeof value === 'number') return String(value);
  if (typeof value !== 'object' || value === null || exactReplies.has(value)) return value;
  if (Array.isArray(value)) return value.map(rough);
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, rough(member)]));
}
