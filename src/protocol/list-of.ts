/**
 * The rows of a list. Services also answer nothing, "", or a list of nothing but null or "" when it
 * is empty; anything else isn't one.
 */
export function listOf<Row>(reply: readonly Row[] | '' | null | undefined): readonly Row[] {
  if (reply === null || reply === undefined || reply === '') return [];
  const isList: boolean = Array.isArray(reply);
  if (!isList) throw new Error('The reply is no list');
  return reply.some((row) => row !== null && row !== '') ? reply : [];
}
