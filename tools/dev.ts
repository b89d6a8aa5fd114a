import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { writeLanguages } from '#tools/join-texts';

/** The client with live reload, and the demo server started anew with every change of its own. */
const port = process.env['PORT'] ?? '8100';
const start = (command: string, args: readonly string[], settings = {}) =>
  spawn(command, args, { stdio: 'inherit', env: { ...process.env, ...settings } });

writeLanguages();
watch('texts', { recursive: true }, () => {
  try {
    writeLanguages();
  } catch (error) {
    console.error(String(error)); // a half-written file; the next change tries again
  }
});
const parts = [
  start('node', ['--watch', 'demo-server/main.ts'], { PORT: port }),
  start('ng', ['serve', ...process.argv.slice(2)], { DEMO_PORT: port, PORT: '' }),
];
/** All parts end together. */
const stop = () => {
  for (const part of parts) part.kill();
  process.exit();
};
for (const part of parts) part.on('exit', stop);
process.on('SIGINT', stop).on('SIGTERM', stop);
