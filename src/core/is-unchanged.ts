/**
 * Whether a chosen file is still as it was. Browsers neither read nor send one that has changed
 * since.
 */
export async function isUnchanged(file: Blob): Promise<boolean> {
  try {
    await file.slice(0, 1).arrayBuffer();
    return true;
  } catch {
    return false;
  }
}
