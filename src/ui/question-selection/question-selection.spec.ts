/*
 * Runs the question selection inside a small host that owns the set through a two-way binding. The
 * tests act as a user through `TestClient`, then compare what the page shows with what the host's
 * `set` holds. Both matter, because a refused change has to vanish from the control as well as
 * stay out of the set.
 */
import { Component, signal } from '@angular/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { newSection, newSet, type QuestionSet } from '#data/assessments/question-set';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import { TestClient } from '#testing/test-client';
import { AlertComponent } from '../alert/alert.component';
import { QuestionSelection } from './question-selection';

@Component({
  template: `
    <app-alert />
    <app-question-selection
      of=" of Assessment no. 2"
      [banks]="banks"
      [isDrawn]="isDrawn()"
      [taken]="taken"
      [(value)]="set"
    />
  `,
  imports: [AlertComponent, QuestionSelection],
})
class Host {
  protected readonly banks: readonly QuestionBankRow[] = [
    {
      QuestionBank: 'Quay',
      Complexity: [
        { QuestionComplexityID: 1, QuestionComplexity: 'Easy' },
        { QuestionComplexityID: 2, QuestionComplexity: 'Hard' },
      ],
    },
  ];
  readonly isDrawn = signal(true);
  /**
   * The place counts from 0, so 2 is announced as step 3.
   */
  protected readonly taken = new Map([['30001', 2]]);
  readonly set = signal<QuestionSet>({ ...newSet, banks: new Set(['Quay']) });
}

it('clears the later of two equal complexities, and says where', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  await client.tick('By complexity');
  await client.click('Add a complexity');
  await client.choose('questions-section-0-level-1', 'Easy');
  // The second choice is made in the first row, yet the row further down loses its complexity:
  // position decides, not the order of choosing.
  await client.choose('questions-section-0-level-0', 'Easy');
  expect(client.text()).toContain(
    'Complexity Easy is already selected for section no. 1 of Assessment no. 2',
  );
  const levels = () => host.set().sections[0]?.levels.map(({ id }) => id);
  // Polls because the repeated complexity is cleared by a timer of 50 ms, after the message is
  // already there.
  await expect.poll(levels).toEqual(['1', '']);
});

it('asks before the numbers of sections go with their bank', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  const level = { id: '1', count: '5' };
  const section = { ...newSection, slots: ['COMPLEX', undefined] as const, levels: [level] };
  const set = { ...newSet, banks: new Set(['Quay']), sections: [section] };
  host.set.set(set);
  await client.settle();
  const { questions } = client.get(ConfirmDialogService);
  // The refusal has to come first: it restores the bank, so the second round can untick it again.
  // After a yes, the same click would tick it.
  for (const isYes of [false, true]) {
    await client.tick('Quay');
    expect(questions()[0]).toMatchObject({ message: 'BANK_TAKES_NUMBERS', params: { numbers: 1 } });
    questions()[0]?.answer(isYes);
    await client.settle();
    expect(host.set().banks.size).toBe(isYes ? 0 : 1);
    expect(host.set().sections[0]?.levels).toMatchObject(isYes ? [{ id: '', count: '' }] : [level]);
  }
});

it('leaves a question to the step that has it', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  // The list of questions is loaded only while they aren't drawn and a bank is ticked, so the
  // switch needs time to settle before a question can be ticked.
  host.isDrawn.set(false);
  await client.settle();
  await client.tick('A crane’s load swings');
  expect(client.text()).toContain('Already Selected in Configuration of Step 3');
  expect(host.set().questions).toEqual([]);
  // The refused tick is rendered once and then taken back, so the box itself is checked too.
  expect(client.element().querySelector('.questions li input:checked')).toBeNull();
  await client.tick('What belongs on every truck?');
  expect(host.set().questions.map(({ questionsID }) => String(questionsID))).toEqual(['30002']);
});

it('takes no number before there is a bank to draw from', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  host.set.set(newSet);
  await client.settle();
  await client.type('Number of questions', '5');
  expect(client.text()).toContain('Please select a question bank first.');
  // The typed 5 is wiped after a render, and the total never leaves 0.
  expect(client.element().querySelector<HTMLInputElement>('#questions-total')?.value).toBe('');
  expect(host.set().total).toBe(0);
  // Ticking a bank clears the message about the missing one, provided it is still the latest
  // alert.
  await client.tick('Quay');
  expect(client.text()).not.toContain('Please select a question bank first.');
});
