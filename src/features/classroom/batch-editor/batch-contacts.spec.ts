/*
 * Types addresses into the field for report recipients, saves, and looks at the requests that went
 * out. Saving has to fail while an incomplete address is left, and to send the complete ones
 * joined by commas after it is replaced.
 */
import type { TrainingBatchData } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

it('sends reports to addresses as mail programs write them, and to nothing else', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/tmsadminview');
  await client.open(`${location.pathname}/${encodeURIComponent(encryptText('7'))}`);
  const sent = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.endsWith(paths.addTrainingBatch))
      .map(({ body }) => (body as TrainingBatchData).sendReportToEmail);
  const type = async (text: string) => {
    await client.fill('#report-to', text);
    // Leaving the field is part of the typing, so a blur event follows each text.
    client.element().querySelector('#report-to')?.dispatchEvent(new Event('blur'));
  };
  await type('ana@harbour.example;');
  // One address is complete, one lacks its ending, and one was already entered; the last must not
  // be sent twice.
  await type('tomas@harbour.example; bo@harbour <ana@harbour.example>');
  await client.click('Save');
  expect(client.text()).toContain('Write e-mail addresses in full');
  expect(sent()).toEqual([]);
  await type('bo@harbour.example;');
  await client.click('Save');
  expect(sent()).toEqual(['ana@harbour.example,tomas@harbour.example,bo@harbour.example']);
});
