/**
 * The rows of a list. For an empty one, services also send nothing, "", or a list with only null or
 * "". Any other reply is an error.
 */
export function listOf<Row>(reply: readonly Row[] | '' | null | undefined): readonly Row[] {
  if (reply === null || reply === undefined || reply === '') return [];
  const isList: boolean = Array.isArray(reply);
  if (!isList) throw new Error('The reply is no list');
  return reply.some((row) => row !== null && row !== '') ? reply : [];
}
