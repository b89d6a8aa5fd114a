/*
 * Turns the sections in FormSetup and their questions in FormQuestions into one FormAnswers
 * object, which the slide and both buttons share, so moving with a button changes what the slide
 * reads. An empty state replaces them while no question is shown. Closing only emits an event, so
 * the parent has to remove the dialog.
 */
import { Component, computed, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FormAnswers } from '../request-field/form-answers';
import { FormSlide } from '../request-field/form-slide';
import { FormQuestions } from './form-questions';
import { FormSetup } from './form-setup';
import { previewSection } from './question-draft';

/** The form as people will fill it in, beginning with the present section. Nothing is sent. */
@Component({
  selector: 'app-form-preview',
  template: `
    <app-dialog-frame class="wide" title="PREVIEW_FORM" (closed)="closed.emit()">
      @if (answers.shown().length) {
        <app-form-slide isTrial [answers]="answers" />
        <div>
          <button
            type="button"
            class="ant-btn"
            [disabled]="answers.isFirst()"
            (click)="answers.previous()"
          >
            {{ 'PREVIOUS' | translate }}
          </button>
          <button
            type="button"
            class="ant-btn ant-btn-primary"
            [disabled]="answers.isLast()"
            (click)="answers.next()"
          >
            {{ 'NEXT' | translate }}
          </button>
        </div>
      } @else {
        <app-empty-state title="NO_QUESTIONS_YET" />
      }
    </app-dialog-frame>
  `,
  styles: `
    @layer page {
      div {
        display: flex;
        gap: var(--s1);
      }
    }
  `,
  imports: [DialogFrame, EmptyState, FormSlide, TranslatePipe],
})
export class FormPreview {
  private readonly questions = inject(FormQuestions);
  private readonly setup = inject(FormSetup);

  readonly closed = output();

  /**
   * Computed from signals, so a changed section or question reaches an open preview. A section
   * without stored questions gives an empty list, not an error.
   */
  protected readonly answers = new FormAnswers(
    computed(() =>
      this.setup
        .sections()
        .map(({ code, name }) => previewSection(code, name, this.questions.of(code))),
    ),
  );

  constructor() {
    // Read once, so opening another section later doesn't move the preview. The empty object keeps
    // the destructuring from throwing while no section is open.
    const { code } = this.setup.opened() ?? {};
    const first = this.answers.questions().find((one) => one.sectionCode === code);
    // Without a match, as in a section that has no questions, the answers keep their initial
    // position.
    if (first) this.answers.goTo(first);
  }
}
