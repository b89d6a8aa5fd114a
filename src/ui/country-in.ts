import { pageLanguage } from '#core/day-text';

/** Names of the world map that browsers write otherwise. */
const codes = new Map([
  ['Congo', 'CG'],
  ['Democratic Republic of the Congo', 'CD'],
  ['Macedonia', 'MK'],
  ['Myanmar', 'MM'],
  ['Palestine', 'PS'],
  ['Turkey', 'TR'],
  ['eSwatini', 'SZ'],
]);

function learnCodes(): void {
  const english = new Intl.DisplayNames('en', { type: 'region', fallback: 'none' });
  const letters = Array.from('ABCDEFGHIJKLMNOPQRSTUVWXYZ');
  for (const code of letters.flatMap((one) => letters.map((other) => one + other))) {
    const name = english.of(code)?.replace(' & ', ' and ').replace('’', "'");
    if (name && !codes.has(name)) codes.set(name, code);
  }
}

/** A country in the page's language, by its English name; what somebody else has typed stays. */
export function countryIn(name: string): string {
  if (!codes.has('Germany')) learnCodes();
  const code = codes.get(name);
  return (code && new Intl.DisplayNames(pageLanguage(), { type: 'region' }).of(code)) || name;
}
