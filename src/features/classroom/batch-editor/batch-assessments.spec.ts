import type { TrainingBatchData } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

it.each([
  { ticks: 0, batch: '61', sessions: ['62', '0'] },
  { ticks: 1, batch: '', sessions: ['', ''] },
  { ticks: 2, batch: '61', sessions: ['62', '0'] },
  { ticks: 3, batch: '', sessions: ['', ''] },
])(
  'sends the assessments of a training whose box was pressed $ticks times',
  async ({ ticks, batch, sessions }) => {
    const client = new TestClient({ user: 'admin' });
    await client.openEntry('classroomtraining/tmsadminview');
    await client.open(`${location.pathname}/${encodeURIComponent(encryptText('7'))}`);
    for (let i = 0; i < ticks; i++) await client.tick('Assessments belong to this training');
    await client.click('Save');
    const sent = client.requests.find(({ url }) => url.endsWith(paths.addTrainingBatch));
    const { batchTiming, pre_AssessmentIDs } = sent?.body as TrainingBatchData;
    expect(pre_AssessmentIDs).toBe(batch);
    expect(batchTiming.map((one) => one.pre_Assessment_ID)).toEqual(sessions);
  },
);
