/*
 * Places the intervention picker inside the shared assignment form and translates between the two.
 * `picked` is the only state: the counts and the joined ids that the form reads are both derived
 * from it. Once the form reports an assignment, the picker is closed.
 */
import { Component, computed, signal, viewChild } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import {
  type Intervention,
  interventionKinds,
  type InterventionKindName,
} from '../intervention-picker/intervention-kinds';
import { InterventionPicker } from '../intervention-picker/intervention-picker';
import { AssignLearning, type ChosenLearning } from './assign-learning';

/** The page that assigns courses, assessments, learning paths and documents to users. */
@Component({
  selector: 'app-assignliusers',
  template: `
    <app-assign-learning
      inDetail
      title="ASSIGN_LEARNING"
      about="ASSIGN_LEARNING_ABOUT"
      [page]="page"
      [counts]="counts()"
      [learning]="learning()"
      [leaveOutGone]="picker.leaveOutGone"
      (assigned)="clear()"
    >
      <app-intervention-picker #picker hasBatches [value]="picked()" (valueChange)="pick($event)" />
    </app-assign-learning>
  `,
  imports: [AssignLearning, InterventionPicker],
})
export class AssignLiUsersComponent extends BaseComponent {
  private readonly assignment = viewChild.required(AssignLearning);
  private readonly picker = viewChild.required(InterventionPicker);

  protected readonly page = openPage('LearningInterventionModule', {
    component: 'LearningIntervention',
  });
  protected readonly picked = signal<readonly Intervention[]>([]);
  /**
   * Has an entry for each kind, even with a count of 0; the form leaves those out of its summary.
   */
  protected readonly counts = computed(() =>
    interventionKinds.map(({ kind, title }) => ({ title, count: this.idsOf(kind).length })),
  );
  /**
   * Courses 4 and 9 become "4,9", and a kind without a choice becomes an empty string.
   */
  protected readonly learning = computed((): ChosenLearning => ({
    CourseIDs: this.idsOf('course').join(),
    DocumentIDs: this.idsOf('document').join(),
    AssessmentIDs: this.idsOf('assessment').join(),
    LearningPathIDs: this.idsOf('path').join(),
  }));

  private idsOf(kind: InterventionKindName): number[] {
    return this.picked().flatMap((one) => (one.kind === kind ? [one.id] : []));
  }

  protected pick(picked: readonly Intervention[]): void {
    // Must run before `picked` is set, as it compares the old choice with the new. Only the step
    // from some to none clears the days; other changes keep them.
    if (this.picked().length && !picked.length) this.assignment().clearEnds();
    this.picked.set(picked);
  }

  /**
   * Leaves `picked` alone, which changes only through `pick`.
   */
  protected clear(): void {
    this.picker().close();
  }
}
