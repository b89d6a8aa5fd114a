/*
 * Drives a list of option rows through a real signal form, the way a user would: by focus, keys,
 * typing and clicks. The host keeps the record and notes each row change, so a test can compare
 * the data, the events and the focus. Each action waits until the fixture is stable before the
 * next one looks at the page.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { applyEach, form, FormField, required } from '@angular/forms/signals';
import { provideTranslateService } from '@ngx-translate/core';
import { FormRow } from '../form-row/form-row';
import { type OptionRow, OptionRows } from './option-rows';

interface Answer extends OptionRow {
  readonly isRight: boolean;
}

@Component({
  template: `
    <app-form-row for="answers" label="Answers" [field]="answers">
      <app-option-rows
        id="answers"
        label="Answer"
        [blank]="{ isRight: false }"
        [faults]="['', 'Twice']"
        [formField]="answers"
        [least]="2"
        (rowChange)="told.push($event.type + ' ' + $event.at + ' of ' + record().length)"
      >
        <ng-template let-at="at">
          <label><input type="checkbox" [formField]="answers[at]!.isRight" /> Right</label>
        </ng-template>
      </app-option-rows>
    </app-form-row>
  `,
  imports: [FormField, FormRow, OptionRows],
})
class Host {
  /**
   * Each entry also takes the record's length at the moment of the event, which shows that the
   * record has changed before the event is told.
   */
  readonly told: string[] = [];
  readonly record = signal<Answer[]>([
    { key: 1, text: 'Rope', isRight: true },
    { key: 2, text: 'Chain', isRight: false },
  ]);
  protected readonly answers = form(this.record, (path) =>
    applyEach(path, (answer) => required(answer.text)),
  );
}

async function openForm() {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Host);
  const element = fixture.nativeElement as HTMLElement;
  // Focus and lookups by id work only for elements within the document.
  document.body.append(element);
  await fixture.whenStable();
  const act = async (action: () => void) => {
    action();
    await fixture.whenStable();
  };
  return {
    told: fixture.componentInstance.told,
    rows: () => fixture.componentInstance.record().map(({ text, isRight }) => `${text} ${isRight}`),
    // Keys go to whatever has the focus, not to a given row, so a test that presses or types also
    // relies on where the focus went. The event bubbles, as a real key press does.
    press: (key: string) =>
      act(() =>
        document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true })),
      ),
    type: (text: string) =>
      act(() => {
        // Setting the value by script fires no event, so the input event has to follow for the
        // form to take up the text.
        (document.activeElement as HTMLInputElement).value = text;
        document.activeElement?.dispatchEvent(new Event('input'));
      }),
    all: (selector: string) => [...element.querySelectorAll<HTMLElement>(selector)],
    click: (one: HTMLElement | undefined) => act(() => one?.click()),
  };
}

it('adds a row below by Enter, and keeps at each row what else it holds', async () => {
  const { all, click, press, rows, told, type } = await openForm();
  all('.text')[0]?.focus();
  await press('Enter');
  // The text lands in the new row only because Enter has moved the focus there; otherwise it would
  // replace "Rope".
  await type('Wire');
  expect(rows()).toEqual(['Rope true', 'Wire false', 'Chain false']);

  // The second box belongs to the new row, whose false came from the blank. Ticking it adds
  // nothing to the told changes, which stay at three.
  await click(all('[type=checkbox]')[1]);
  await click(all('.icon-button')[0]);
  expect(rows()).toEqual(['Wire true', 'Chain false']);
  expect(told).toEqual(['added 1 of 3', 'changed 1 of 3', 'removed 0 of 2']);
  expect(document.activeElement).toBe(all('.text')[0]);
  // Two rows are left, the least allowed, so no enabled icon button remains.
  expect(all('.icon-button:not(:disabled)')).toHaveLength(0);
});

it('says what is wrong with a row at that row', async () => {
  const { all } = await openForm();
  // Each attribute is looked up as one whole id, so a field described by several elements would
  // find none.
  const described = all('.text').map((field) => field.getAttribute('aria-describedby') ?? '');
  const said = () => described.map((id) => document.getElementById(id)?.textContent.trim());
  // The first row's empty text still needs an element: a missing one would give undefined instead.
  await expect.poll(said).toEqual(['', 'Twice']); // not while another test's press lasts
});
