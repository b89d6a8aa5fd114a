import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { connect, createServer } from 'node:net';
import { setTimeout } from 'node:timers/promises';
import { newWorld } from '#demo-server/new-world';
import { watchLaunch } from '#tools/build-launch';
import { writeLanguages } from '#tools/join-texts';

/**
 * Runs the client with live reload, and the demo server, which starts anew when its code changes.
 */
const { PORT: port = '8100', CLIENT_PORT: clientPort = '4200' } = process.env;
const start = (command: string, settings: Record<string, string>) =>
  spawn(command, { shell: true, stdio: 'inherit', env: { ...process.env, ...settings } });
await watchLaunch();
const parts = [
  start('exec node --watch demo-server/main.ts', { PORT: port, CLIENT_PORT: clientPort }),
  start('exec ng serve', { PORT: clientPort, DEMO_PORT: port }),
];

/** Ends all processes when one of them ends. */
const stop = () => {
  for (const part of parts) part.kill();
  process.exit();
};
for (const part of parts) part.on('exit', stop);
process.on('SIGINT', stop).on('SIGTERM', stop);

watch('texts', { recursive: true }, () => {
  try {
    writeLanguages();
  } catch (error) {
    console.error(String(error)); // a file may be half written; the next change tries again
  }
});

/**
 * Whether the client's own server runs. It has to start first, since it warns of others at its
 * port.
 */
const isServed = () =>
  new Promise<boolean>((resolve) => {
    const caller = connect(Number(clientPort), '127.0.0.1', () => {
      caller.destroy();
      resolve(true);
    });
    caller.on('error', () => resolve(false));
  });
while (!(await isServed())) await setTimeout(500);

// The client's server has only the first tenant's address. Those of the others lead to it.
for (const { host } of newWorld().tenants.slice(1)) {
  const forward = createServer((caller) => {
    const client = connect(Number(clientPort), '127.0.0.1');
    caller.pipe(client).pipe(caller);
    caller.on('error', () => client.destroy());
    client.on('error', () => caller.destroy());
  });
  forward.on('error', () => forward.close()); // the demo server tells which addresses are missing
  forward.listen(Number(clientPort), host);
}
