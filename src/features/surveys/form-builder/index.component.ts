/*
 * Lays out the form builder as an accordion of three sections, of which the questions start open,
 * and shows one dialog for the whole page. The component provides SurveyLists, so the sections
 * share one instance that lives as long as the page. While its `dialog` signal holds a plan, the
 * template shows the dialog; closing it sets the signal back to undefined.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { QuickAdd } from '#ui/quick-add/quick-add';
import { CategorySection } from './category-section';
import { FormSection } from './form-section';
import { QuestionSection } from './question-section';
import { SurveyLists } from './survey-lists';

/** The form builder for feedback, with a section each for questions, forms and categories. */
@Component({
  selector: 'app-index',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'FEEDBACK_FORMS' | translate }}</h1>
        <p>{{ 'FEEDBACK_FORMS_TEXT' | translate }}</p>
      </div>
    </div>
    <div id="only-one" data-accordion-group>
      <section data-accordion class="accordian_arrow_icon open">
        <h2 class="accordian-header" data-control>{{ 'SURVEY_QUESTIONS' | translate }}</h2>
        <div data-content><app-feedbacksurveyqf /></div>
      </section>
      <section data-accordion class="accordian_arrow_icon">
        <h2 class="accordian-header" data-control>{{ 'SURVEY_FORMS' | translate }}</h2>
        <div data-content><app-feedbacksurveyfrom /></div>
      </section>
      <section data-accordion class="accordian_arrow_icon">
        <h2 class="accordian-header" data-control>{{ 'QUESTION_CATEGORIES' | translate }}</h2>
        <div data-content><app-feedbacksurveyqc /></div>
      </section>
    </div>
    @if (lists.dialog(); as plan) {
      <app-quick-add [page]="lists.page" [plan]="plan" (closed)="lists.dialog.set(undefined)" />
    }
  `,
  imports: [CategorySection, FormSection, QuestionSection, QuickAdd, TranslatePipe],
  providers: [SurveyLists],
})
export class IndexComponent extends BaseComponent {
  /**
   * The same instance that the sections inject. A section with a provider of its own would set a
   * `dialog` signal that this template doesn't watch.
   */
  protected readonly lists = inject(SurveyLists);
}
