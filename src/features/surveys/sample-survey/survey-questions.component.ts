import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openSurveyPage } from './survey-page';

/** An example of a question that is answered by a range. */
@Component({
  selector: 'app-survey-surveyquestions',
  templateUrl: './survey-questions.component.html',
  styleUrl: './survey-questions.component.css',
  imports: [TranslatePipe],
})
export class SurveyQuestionsComponent extends BaseComponent {
  protected readonly page = openSurveyPage('surveyquestions', 'SURVEY_QUESTIONS');
  protected readonly scale = Array.from({ length: 11 }, (_, value) => value);
  protected readonly from = signal(2);
  protected readonly to = signal(5);

  /** Moves one end of the range, at most to the other one. */
  protected move(end: 'from' | 'to', field: HTMLInputElement): void {
    const value = Number(field.value);
    if (end === 'from') this.from.set(Math.min(value, this.to()));
    else this.to.set(Math.max(value, this.from()));
    field.value = String(this[end]());
  }
}
