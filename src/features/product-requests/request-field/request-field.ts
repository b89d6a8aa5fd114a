import {
  afterNextRender,
  Component,
  computed,
  inject,
  input,
  model,
  output,
  viewChild,
  viewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { form, FormField, readonly, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { fileOfTenant } from '#core/file-address';
import type { FileRule } from '#core/file-rule';
import { untaken } from '#core/leaving';
import { injectSay } from '#core/say';
import { settingNames } from '#protocol/product-requests/forms';
import { enAppSession } from '#protocol/session-keys';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FileField } from '#ui/file-field/file-field';
import { showControl } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { isLeft } from '#ui/form-row/is-left';
import { OutsideLink } from '#ui/outside-link';
import { faultIn, readChoices, readSizes, writeChoices, writeSizes } from './answers';
import type { Question } from './questions';

/** The field for a question of a request's form. Its answer is always a text. */
@Component({
  selector: 'app-request-field',
  templateUrl: './request-field.html',
  styleUrl: './request-field.css',
  imports: [
    ChoiceField,
    DayField,
    FileField,
    FormField,
    FormRow,
    NumbersDirective,
    OutsideLink,
    TranslatePipe,
  ],
  encapsulation: ViewEncapsulation.None,
  host: { '(focusout)': 'leave($event)' },
})
export class RequestField {
  private readonly domainUrl = inject(AppSessionObject).text(enAppSession.domainUrl);
  private readonly say = injectSay();

  readonly question = input.required<Question>();
  readonly answer = model.required<string>();
  /** Whether the question must be answered. */
  readonly isNeeded = input(false);
  readonly isLocked = input(false);
  /** Whether this is a preview, where a chosen file isn't sent. */
  readonly isTrial = input(false);
  /** Called when an answer can be saved: after a choice, or when a valid text field is left. */
  readonly finished = output();

  private readonly fileField = viewChild(FileField);
  private readonly numbers = viewChildren(NumbersDirective);
  protected readonly field = form(this.answer, (path) => {
    readonly(path, { when: () => this.isLocked() });
    required(path, { message: 'FIELD_MISSING', when: () => this.isNeeded() });
    validate(path, ({ value }) => {
      const half = this.numbers().find((number) => !number.isReadable());
      if (half) return { kind: 'half', message: half.fault() || 'NO_NUMBER' };
      const fault = faultIn(this.question(), value(), this.isNeeded());
      return fault && { kind: 'answer', message: this.say(fault.text, fault.values) };
    });
  });
  protected readonly id = computed(() => `answer-${this.question().code}`);
  protected readonly chosen = computed(() => readChoices(this.answer()));
  protected readonly sizes = computed(() => readSizes(this.answer()));
  protected readonly choices = computed(() =>
    this.question().options.map(({ text }) => ({ id: text, text })),
  );
  protected readonly steps = computed(() => {
    const count = Number(this.question().settings.get(settingNames.ratingSize)) || 5;
    return Array.from({ length: count }, (_, i) => String(i + 1));
  });
  /** The chosen file. In a preview only its name is known. */
  protected readonly file = computed(() =>
    this.isTrial() && this.answer() ? new File([], this.answer()) : this.answer(),
  );
  /** The address of a file that the server has. */
  protected readonly stored = computed(
    () => !this.isTrial() && this.answer() && fileOfTenant(this.domainUrl, this.answer()),
  );
  protected readonly files = computed(() => fileRule(this.question().settings));

  constructor() {
    // Shows at once what is wrong with an earlier answer.
    afterNextRender({
      write: () => {
        if (this.answer() && !this.isRight()) this.field().markAsTouched();
      },
    });
  }

  /** Whether something was entered that isn't a valid answer. */
  isHalf(): boolean {
    const isUnread = this.numbers().some((number) => !number.isReadable());
    return isUnread || untaken(this.field).length > 0 || this.fileField()?.isSettled() === false;
  }

  /** Whether the answer is valid. */
  isRight(): boolean {
    return this.field().valid() && (this.fileField()?.isSettled() ?? true);
  }

  /** Moves the focus to the field, and shows its fault. */
  showFault(): void {
    this.field().markAsTouched();
    showControl(this.field);
  }

  protected put(answer: string): void {
    this.field().markAsTouched();
    this.answer.set(answer);
    this.finished.emit();
  }

  protected putFile(file: File | string): void {
    this.put(typeof file === 'string' ? file : file.name);
  }

  protected tick(text: string, isOn: boolean): void {
    const others = this.chosen().filter((one) => one !== text);
    this.put(writeChoices(isOn ? [...others, text] : others));
  }

  protected measure(name: string, typed: string): void {
    const { [name]: _, ...others } = this.sizes();
    this.answer.set(writeSizes(typed === '' ? others : { ...others, [name]: Number(typed) }));
  }

  protected leave(event: FocusEvent): void {
    if (!isLeft(event)) return;
    this.field().markAsTouched();
    this.finished.emit();
  }
}

/**
 * The rule for files: the allowed types with their smallest and largest sizes. Without any, all
 * files are allowed.
 */
function fileRule(settings: Question['settings']): FileRule {
  const rules = [...settings].flatMap(([name, sizes]) => {
    if (!name.startsWith('.')) return [];
    const [least = 0, most = 0] = sizes.split('-').map(Number);
    return [{ ending: name.toLowerCase(), least: least || 0, most: most || Infinity }];
  });
  const megabyte = 1024 * 1024;
  return {
    moduleName: 'ProductRequest',
    // The dialog for files compares capitals, too. The check itself is below.
    ...(rules.length && {
      extensions: rules.flatMap(({ ending }) => [ending.slice(1), ending.slice(1).toUpperCase()]),
    }),
    otherType: 'ANSWER_OTHER_FILE',
    accepts: ({ name, size }) =>
      !rules.length ||
      rules.some(
        ({ ending, least, most }) =>
          name.toLowerCase().endsWith(ending) &&
          size >= least * megabyte &&
          size <= most * megabyte,
      ),
  };
}
