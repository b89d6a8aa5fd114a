/*
 * Plays through the assessments section in the whole application with a test client, looking at
 * what is sent and what is shown. The first test saves a stored batch after pressing a box several
 * times; the second removes and adds sessions in a copied batch while assessments are switched
 * off. Both make sure that undoing a switch brings earlier choices back.
 */
import type { TrainingBatchData } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

const [all, before] = ['Assessments belong to this training', 'Assessment beforehand'];

// An even number of presses has to send what was stored. In what is sent, "" means that
// assessments are off altogether, and "0" that none is chosen. The box for the time beforehand
// changes only the batch's own ids, so the sessions keep "62" and "0".
it.each([
  { box: all, ticks: 0, batch: '61', sessions: ['62', '0'] },
  { box: all, ticks: 1, batch: '', sessions: ['', ''] },
  { box: all, ticks: 2, batch: '61', sessions: ['62', '0'] },
  { box: all, ticks: 3, batch: '', sessions: ['', ''] },
  { box: before, ticks: 1, batch: '0', sessions: ['62', '0'] },
  { box: before, ticks: 2, batch: '61', sessions: ['62', '0'] },
])(
  'sends the assessments of a training whose box “$box” was pressed $ticks times',
  async ({ box, ticks, batch, sessions }) => {
    const client = new TestClient({ user: 'admin' });
    await client.openEntry('classroomtraining/tmsadminview');
    await client.open(`${location.pathname}/${encodeURIComponent(encryptText('7'))}`);
    for (let i = 0; i < ticks; i++) await client.tick(box);
    await client.click('Save');
    const sent = client.requests.find(({ url }) => url.endsWith(paths.addTrainingBatch));
    const { batchTiming, pre_AssessmentIDs } = sent?.body as TrainingBatchData;
    expect(pre_AssessmentIDs).toBe(batch);
    expect(batchTiming.map((one) => one.pre_Assessment_ID)).toEqual(sessions);
  },
);

// With session 1 gone, the one that moves up had no assessment beforehand, so it has no field and
// gives undefined. With session 2 gone, the first keeps its own choice. The added session shows
// "None" in both cases.
it.each([
  { removed: 1, assessments: [undefined, 'None'] },
  { removed: 2, assessments: ['Radio alphabet', 'None'] },
])(
  'brings assessments back to their own sessions after session $removed was replaced',
  async ({ removed, assessments }) => {
    const client = new TestClient({ user: 'admin' });
    await client.openEntry('classroomtraining/tmsadminview');
    await client.open(`${location.pathname}/${encodeURIComponent(encryptText('7|copy'))}`);
    const page = client.element();
    await client.tick('Assessments belong to this training');
    page.querySelector<HTMLElement>(`li:nth-child(${removed}) [aria-label^="Remove: "]`)?.click();
    await client.settle();
    expect(client.text()).toMatch(/Remove “.+” with its trainers/);
    // Removing a session has to be confirmed in a dialog first.
    page.querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
    await client.click('Add a session');
    await client.tick('Assessments belong to this training');
    const shown = [0, 1].map((i) =>
      page.querySelector(`#session-before-${i}-0`)?.textContent.trim(),
    );
    expect(shown).toEqual(assessments);
  },
);
