/*
 * Shows a report built from constant answers, so nothing is loaded. Each answer gets a chart
 * colour by its place in the list, and slicesOf turns the counts into one CSS gradient for the
 * pie.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openSurveyPage } from './survey-page';

/** Invented answers for the example. */
const answers = [
  { name: 'Storngly Disagree', count: 30, share: 0.175 },
  { name: 'Somewhat Disagree', count: 4, share: 0.238 },
  { name: 'Neither Agree nor Disagree', count: 10, share: 0.118 },
  { name: 'Somewhat Agree', count: 20, share: 0.052 },
  { name: 'Strongly Agree', count: 30, share: 0.225 },
].map((answer, i) => ({ ...answer, color: `var(--chart-${i + 1})` }));
/**
 * 30 + 4 + 10 + 20 + 30 = 94, the whole that the slices are measured against.
 */
const sum = answers.reduce((all, { count }) => all + count, 0);

/** An example of a report on a survey. */
@Component({
  selector: 'app-survey-surveyreport',
  templateUrl: './survey-report.component.html',
  styleUrl: './survey-report.component.css',
  imports: [TranslatePipe],
})
export class SurveyReportComponent extends BaseComponent {
  protected readonly page = openSurveyPage('surveyreport', 'SURVEY_REPORT');
  protected readonly answers = answers;
  protected readonly series = [1, 2, 3, 4, 5];
  protected readonly slices = slicesOf(answers);

  /**
   * 0.175 gives `17.5%`; the one decimal stays even if it is zero.
   */
  protected percent(share: number): string {
    return `${(share * 100).toFixed(1)}%`;
  }
}

/** The colours of the pie chart, as a gradient around its centre. */
function slicesOf(parts: typeof answers): string {
  // Carries the end of one slice over as the start of the next: the first runs from 0% to 30 / 94,
  // about 31.9%, the second from there to about 36.2%.
  let end = 0;
  const slices = parts.map(({ color, count }) => {
    const start = end;
    end += (count / sum) * 100;
    return `${color} ${start}% ${end}%`;
  });
  return `conic-gradient(${slices.join()})`;
}
