/** Whether a page didn't open because its code didn't arrive, as browsers say it. */
export function lacksCode(error: unknown): boolean {
  return /dynamically imported module|module script/i.test(String(error));
}
