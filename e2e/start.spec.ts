/*
 * Runs the demo server as a process of its own on port 0, where the system picks a free one, until
 * its output names the addresses.
 */
import { spawn } from 'node:child_process';
import { expect, test } from '@playwright/test';

test('the demo server starts by itself, and says where', async () => {
  const server = spawn(process.execPath, ['demo-server/main.ts'], {
    env: { ...process.env, PORT: '0' },
  });
  let said = '';
  server.stdout.on('data', (text: Buffer) => (said += text.toString()));
  server.stderr.on('data', (text: Buffer) => (said += text.toString()));
  try {
    await expect.poll(() => said).toContain('Open one of these');
  } finally {
    server.kill();
  }
});
