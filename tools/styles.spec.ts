import { globSync, readFileSync } from 'node:fs';

/** Lines that begin a rule outside of any cascade layer. */
const unlayered = /^(?!@layer|@import|[/}\s]).+/gm;

it.each(globSync('src/**/*.css'))('%s gives way to a tenant’s stylesheet', (path) => {
  expect(readFileSync(path, 'utf8').match(unlayered)).toBeNull();
});
