/** Safari has it since version 18; the sign-in and every link outside need it. */
if (!('parse' in URL)) {
  const parse = (address: string, base?: string) =>
    URL.canParse(address, base) ? new URL(address, base) : null;
  Object.assign(URL, { parse });
}
