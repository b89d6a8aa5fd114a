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
 * The present slide of a form with its questions. A template inside stands below each field, and
 * gets the question's code in `let-code`.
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
  /** Whether this is a preview, which sends nothing, not even files. */
  readonly isTrial = input(false, { transform: booleanAttribute });
  /** Called when an answer is complete and can be saved. */
  readonly finished = output<FormQuestion>();

  protected readonly below = contentChild<TemplateRef<unknown>>('below');
  private readonly fields = viewChildren(RequestField);
  protected readonly section = computed(
    () => this.answers().sectionData()[this.answers().place().section - 1]?.FormSectionName ?? '',
  );

  /**
   * The questions on all slides that were opened. They stay in the page, since their fields keep
   * invalid answers.
   */
  protected readonly opened = linkedSignal<readonly FormQuestion[], readonly FormQuestion[]>({
    source: () => this.answers().shown(),
    computation: (shown, before) => {
      const known = [...(before?.value ?? []), ...shown];
      return this.answers()
        .questions()
        .filter((one) => known.includes(one));
    },
  });

  /** The texts of questions whose answers are invalid, or whose files aren't uploaded yet. */
  faults(): string[] {
    return this.fields()
      .filter((field) => !field.isRight())
      .map((field) => field.question().code);
  }

  /** Whether a typed answer is invalid, so that the values lack it. */
  hasHalf(): boolean {
    return this.fields().some((field) => field.isHalf());
  }

  showFault(code: string): void {
    this.fields()
      .find((field) => field.question().code === code)
      ?.showFault();
  }
}
