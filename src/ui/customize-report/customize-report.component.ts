/*
 * Gathers the criteria by which a report is narrowed to certain courses and hands them to the
 * page. Two signals hold the state: `controls`, which the form writes through to, and `topicID`,
 * the ticked topic. An effect reads both, and `courseCriteria` turns them into what is emitted.
 * Ticking a topic goes through `handleChecking`, which also drops the chosen courses, since the
 * course list is asked for by topic.
 */
import { Component, computed, effect, inject, output, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { ReportService } from '#data/reports/report.service';
import type { CourseEntry, GroupEntry } from '#protocol/reports/filter-lists';
import { ChoiceField } from '../choice-field/choice-field';
import { RangeField } from '../day-field/range-field';
import { FormRow } from '../form-row/form-row';
import { LoadFailed } from '../load-failed/load-failed';
import { PickTree } from '../pick-tree/pick-tree';
import {
  courseCriteria,
  type CustomizeReportCriteria,
  newControls,
  noCriteria,
} from './course-criteria';

/**
 * `as const` keeps the names and words as literal types. A name such as `courseStatus` is also the
 * key of its control and recurs in the saved filter, so the three change together.
 */
const choices = [
  { name: 'history', label: 'COURSE_HISTORY', words: ['Normal', 'Show History'] },
  { name: 'courseStatus', label: 'COURSE_IS_ACTIVE', words: ['All', 'Yes', 'No'] },
  {
    name: 'userCompletiontatus',
    label: 'COURSE_COMPLETION',
    words: ['All', 'Completed', 'Incompleted', 'Not Started'],
  },
  { name: 'catalogue', label: 'CATALOGUE', words: ['All', 'Yes', 'No'] },
  { name: 'courseLevel', label: 'LEVEL', words: ['All', 'Advanced', 'Basic', 'Intermediate'] },
  { name: 'courseDetail', label: 'COURSE_DUTY', words: ['All', 'Mandatory', 'Non-Mandatory'] },
] as const;

/** By which courses a report is narrowed. The page hears of it at once and after each change. */
@Component({
  selector: 'app-customize-report',
  templateUrl: './customize-report.component.html',
  styles: `
    @layer page {
      .masters {
        margin-bottom: var(--s3);
      }
    }
  `,
  imports: [ChoiceField, FormField, FormRow, LoadFailed, PickTree, RangeField, TranslatePipe],
})
export class CustomizeReportComponent {
  private readonly reportService = inject(ReportService);
  private readonly domainID = readVisitor(inject(AppSessionObject)).domainID;

  readonly eventEmitterOfCustomizeReport = output<CustomizeReportCriteria>();

  protected readonly choices = choices;
  private readonly controls = signal(newControls());
  protected readonly form = form(this.controls);
  /** The id of the ticked topic, or 0. */
  private readonly topicID = signal(0);
  /**
   * Ids are numbers in the signal but texts in the set: topic 7 gives a set of "7", and 0 gives an
   * empty set. `handleChecking` converts the other way.
   */
  protected readonly ticked = computed(
    () => new Set(this.topicID() ? [String(this.topicID())] : []),
  );

  protected readonly topics = load(
    ['report', 'CustomizeReportComponent', 'getMasterTopicName'],
    () => this.reportService.getMasterTopicName(this.domainID),
    [],
  );
  protected readonly topicRows = computed(() =>
    this.topics.value().map(({ name: text, parentID, topicID: id }) => ({
      id,
      text,
      parent: parentID,
    })),
  );
  /**
   * An answer of null counts as an empty list, so whoever reads the groups needs no check of their
   * own.
   */
  protected readonly groups = load(
    ['report', 'CustomizeReportComponent', 'getLearningInterventionGroup'],
    () =>
      this.reportService
        .getLearningInterventionGroup(this.domainID)
        .pipe(
          map((groups: readonly GroupEntry[] | null) =>
            (groups ?? []).map(({ learningInterventionGroupID: id, name: text }) => ({ id, text })),
          ),
        ),
    [],
  );
  /** The courses of the ticked topic. */
  protected readonly courses = load(
    ['report', 'CustomizeReportComponent', 'getCourseName'],
    () => {
      const topicID = this.topicID();
      // Without a topic the empty list is given at once and no request is sent.
      if (!topicID) return of([]);
      return this.reportService
        .getCourseName(this.domainID, topicID)
        .pipe(
          map((courses: readonly CourseEntry[] | null) =>
            (courses ?? []).map(({ courseName: text, ref_CourseID: id }) => ({ id, text })),
          ),
        );
    },
    [],
  );

  constructor() {
    // A plain variable rather than a signal, so that changing it doesn't run the effect again.
    let isFirst = true;
    effect(() => {
      const criteria = courseCriteria(this.controls(), this.topicID());
      // The first run comes from opening the page, not from a choice, so it tells blank criteria.
      // Later runs tell the controls as they stand, untouched ones included, such as "Normal" for
      // the history.
      this.eventEmitterOfCustomizeReport.emit(isFirst ? noCriteria(criteria) : criteria);
      isFirst = false;
    });
  }

  /** Courses of another topic aren't on offer any more, and their ticks go with them. */
  protected handleChecking([topicID = '0']: Iterable<string>): void {
    // Only the first id counts. If nothing is ticked, the default "0" becomes 0, which means no
    // topic.
    this.topicID.set(Number(topicID));
    // Both signals are set before the effect runs again, so the page hears once and doesn't get
    // the new topic together with courses of the old one.
    this.form.getCourseName().value.set([]);
  }
}
