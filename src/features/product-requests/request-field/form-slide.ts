import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  contentChild,
  input,
  linkedSignal,
  output,
  type TemplateRef,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { FormAnswers, FormQuestion } from './form-answers';
import { RequestField } from './request-field';

/**
 * The slide of a form on which somebody is: where that is, and its questions. A template inside
 * stands below each field, with the question's code in `let-code`.
 */
@Component({
  selector: 'app-form-slide',
  templateUrl: './form-slide.html',
  styleUrl: './form-slide.css',
  imports: [NgTemplateOutlet, RequestField, TranslatePipe],
})
export class FormSlide {
  readonly answers = input.required<FormAnswers>();
  readonly isLocked = input(false);
  /** Whether nothing is sent, not even files. */
  readonly isTrial = input(false, { transform: booleanAttribute });
  /** An answer is as it should be saved. */
  readonly finished = output<FormQuestion>();

  protected readonly below = contentChild<TemplateRef<unknown>>('below');
  private readonly fields = viewChildren(RequestField);
  protected readonly section = computed(
    () => this.answers().sectionData()[this.answers().place().section - 1]?.FormSectionName ?? '',
  );

  /** The questions of all slides that were opened: what can't be an answer yet stays in its field. */
  protected readonly opened = linkedSignal<readonly FormQuestion[], readonly FormQuestion[]>({
    source: () => this.answers().shown(),
    computation: (shown, before) => {
      const known = [...(before?.value ?? []), ...shown];
      return this.answers()
        .questions()
        .filter((one) => known.includes(one));
    },
  });

  /** The questions whose answers are wrong, can't be read, or lack a file that isn't there yet. */
  faults(): string[] {
    return this.fields()
      .filter((field) => !field.isRight())
      .map((field) => field.question().code);
  }

  /** Whether something was entered that can't be an answer yet. */
  hasHalf(): boolean {
    return this.fields().some((field) => field.isHalf());
  }

  showFault(code: string): void {
    this.fields()
      .find((field) => field.question().code === code)
      ?.showFault();
  }
}
