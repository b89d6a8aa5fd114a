/**
 * Prepares what a form sends: its files are stored, and all else lies over the record as it is now.
 * While a large file was on its way, colleagues have had time to change that, so it is read once
 * more; stored files aren't sent again.
 */
export async function afterUploads<Sent>(
  files: readonly (File | string)[],
  prepare: () => Promise<Sent | undefined>,
): Promise<Sent | undefined> {
  const first = await prepare();
  return first && files.some((one) => one instanceof File) ? prepare() : first;
}
