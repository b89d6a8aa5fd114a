/*
 * Starts the demo and prints how to reach it. It builds the world, hands it to `serve`, and from
 * the tenants that `serve` could reach prints one address each; the others are listed at the end
 * with a hint.
 */
import { existsSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { demoPassword, demoPin } from '#demo-server/demo-accounts';
import { kinds } from '#demo-server/demo-pages';
import { serve } from '#demo-server/serve';
import { newWorld } from '#demo-server/new-world';

/**
 * `basename` drops any folders from the name, so "../../en" reads "en.json" in the i18n folder. A
 * language without a file gives no texts instead of an error.
 */
function textsIn(language: string): Readonly<Record<string, string>> {
  const folder = join(import.meta.dirname, '../public/assets/i18n');
  const file = join(folder, `${basename(language)}.json`);
  return existsSync(file) ? (JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>) : {};
}

const world = { ...newWorld(), textsIn };
const { PORT = 8100, CLIENT_PORT } = process.env;
/**
 * Only a port in use gets the friendly message and exit code 1; any other error is thrown again
 * and ends the start.
 */
const { port: ownPort, reached } = await serve(world, Number(PORT)).catch((error: unknown) => {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  console.error(`\nSomething else uses port ${PORT}. The setting PORT chooses another one.\n`);
  process.exit(1);
});
const port = CLIENT_PORT ?? ownPort; // while developing, the client runs on a port of its own

console.log('\nOpen one of these:\n');
for (const { host, name, kind } of reached) {
  console.log(`  http://${host}:${port}/  ${name.padEnd(11)} ${kinds[kind]}`);
}
console.log(`\nSign in as learner, manager or admin, with the password ${demoPassword};`);
console.log(
  `at the portal for customers by an account’s e-mail address, with the MPIN ${demoPin}.`,
);
console.log(`Accounts, mails, requests and faults: http://127.0.0.1:${port}/demo\n`);
/**
 * `includes` compares by identity, so `reached` must hold the same tenant objects as the world.
 */
const missing = world.tenants.filter((tenant) => !reached.includes(tenant));
if (missing.length) {
  const addresses = missing.map(({ host }) => host).join(', ');
  console.log(`This machine has no address ${addresses}, so these tenants cannot be reached.`);
  console.log('On a Mac, "sudo ifconfig lo0 alias 127.0.0.2 up" adds one.\n');
}
