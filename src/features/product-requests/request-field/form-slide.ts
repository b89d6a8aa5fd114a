import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  contentChild,
  input,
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

  /** The code of the first question here whose answer is wrong, or can't be read. */
  firstFault(): string | undefined {
    return this.fields()
      .find((field) => !field.isRight())
      ?.question().code;
  }

  showFault(code: string): void {
    this.fields()
      .find((field) => field.question().code === code)
      ?.showFault();
  }
}
