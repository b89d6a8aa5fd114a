/**
 * Adds `URL.parse`, which Safari has only since version 18. The sign-in and all links to other
 * sites need it.
 */
if (!('parse' in URL)) {
  const parse = (address: string, base?: string) =>
    URL.canParse(address, base) ? new URL(address, base) : null;
  Object.assign(URL, { parse });
}
