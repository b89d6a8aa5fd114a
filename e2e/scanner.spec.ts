/*
 * Shows Chromium a film of two QR codes in place of a camera, and checks that scanning puts a
 * learner on the list of the running training. The film is made while the module loads, since the
 * browser needs its path at launch. It is drawn from a world of its own, so that world and the
 * test's must agree on the running training and its codes.
 */
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import encodeQR from 'qr';
import { newWorld } from '#demo-server/new-world';
import { batchesOf, type DemoBatch } from '#demo-server/subjects/classroom/batches';
import type { World } from '#demo-server/world';
import { sessionCode } from '#protocol/classroom/trainings';
import { findChromium } from '#tools/find-chromium';
import { tenantOf } from '#testing/signed-calls';
import { test } from './test';

/** The training that is on now; every world has one. */
function runningBatch(world: World): DemoBatch {
  const now = Date.now();
  // Judges a batch by its first session alone; one without sessions is not on.
  const isOn = ({ sessions: [first] }: DemoBatch) =>
    first !== undefined && Number(first.start) < now && now < Number(first.end);
  const batch = batchesOf(tenantOf(world, 'b2b')).find(isOn);
  if (!batch) throw new Error('No training goes on');
  return batch;
}

/** The picture of a code as a camera's film, in black and white. */
function picture(text: string): Buffer {
  // With 8 pixels to a module, a code fits if it is at most 480 / 8 = 60 modules high.
  const [width, height, dot] = [640, 480, 8];
  const light = Buffer.alloc(width * height, 255);
  for (const [y, row] of encodeQR(text, 'raw', { scale: dot }).entries()) {
    for (const [x, isDark] of row.entries()) if (isDark) light[y * width + x] = 0;
  }
  // A frame is 640 * 480 = 307200 bytes of brightness and half as many for colour, where 128 means
  // none.
  return Buffer.concat([Buffer.from('FRAME\n'), light, Buffer.alloc((width * height) / 2, 128)]);
}

function film(): string {
  const batch = runningBatch(newWorld());
  const [session] = batch.sessions;
  const code = sessionCode({
    trainingName: batch.name,
    sessionName: session?.name ?? '',
    Unique_ID: session?.code ?? '',
    batchID: batch.id,
    timingID: 0,
  });
  // Five frames last one second at the F5:1 of the header.
  const second = (text: string) => Array<Buffer>(5).fill(picture(text));
  const path = join(mkdtempSync(join(tmpdir(), 'camera-')), 'codes.y4m');
  const head = Buffer.from('YUV4MPEG2 W640 H480 F5:1 Ip A1:1 C420jpeg\n');
  // A foreign code comes first, so the scanner has to get past it.
  writeFileSync(path, Buffer.concat([head, ...second('https://example.org'), ...second(code)]));
  return path;
}

test.use({
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-video-capture=${film()}`,
    ],
  },
});

test('a learner scans the code of his session with the camera', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await page.context().grantPermissions(['camera', 'geolocation']);
  const [session] = runningBatch(world).sessions;
  await page.context().setGeolocation(session?.place ?? { latitude: 0, longitude: 0 });
  await page.goto('/b2b/qrcodescanner');
  await expect(page.getByText('You are on the list')).toBeVisible();

  const learner = tenantOf(world, 'b2b').accounts[0]?.person.id ?? 0;
  const attendance = runningBatch(world).participants.get(learner)?.attendance;
  expect(attendance?.get(session?.timingID ?? 0)).toBe('Present');
});
