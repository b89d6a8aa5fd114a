import { Component, computed, inject, linkedSignal } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { FormSection } from '#ui/form-row/form-section';
import { AssessmentRows } from './assessment-rows';
import type { BatchDraft, SessionDraft } from './batch-draft';
import { BatchPage, inShort } from './batch-page';

/** The assessments that a batch or session had; none is chosen where it had none. */
const earlierChoices = (old?: Pick<SessionDraft, 'postAssessments' | 'preAssessments'>) => ({
  preAssessments: old?.preAssessments ?? [0],
  postAssessments: old?.postAssessments ?? [0],
});

/** The section for assessments before and after the batch, or its sessions. */
@Component({
  selector: 'app-batch-assessments',
  templateUrl: './batch-assessments.html',
  imports: [AssessmentRows, FormField, FormSection, TranslatePipe],
})
export class BatchAssessments {
  protected readonly batch = inject(BatchPage);

  protected readonly form = this.batch.form;
  protected readonly holds = computed(() => {
    const { isLinkAssessment, isLinkBatchAssess, postAssessments, preAssessments, sessions } =
      this.form().value();
    if (!isLinkAssessment) return '';
    const ids = new Set([
      ...(isLinkBatchAssess ? [...preAssessments, ...postAssessments] : []),
      ...sessions.flatMap((one) => [...one.preAssessments, ...one.postAssessments]),
    ]);
    const all = this.batch.lists.assessmentListData.value();
    return inShort(...all.filter(({ id }) => ids.has(Number(id))).map(({ text }) => text));
  });

  /** The batch, and the rows of its sessions, when the tick last changed. None in a new form. */
  private readonly before = linkedSignal<
    BatchDraft,
    { readonly batch: BatchDraft; readonly rows: readonly unknown[] } | undefined
  >({ source: this.batch.initial, computation: () => undefined });

  /**
   * Switches assessments on or off. If that is undone, earlier choices come back, also where other
   * sessions were added or removed meanwhile.
   */
  protected changeLinkAss(isLinked: boolean): void {
    const before = this.before();
    const batch = this.form().value();
    const rows = [...this.form.sessions];
    this.before.set({ batch, rows });
    if (isLinked && !before) return;
    const old = before?.batch;
    this.form().value.set({
      ...batch,
      isLinkAssessment: isLinked,
      isBatchPreAssess: old?.isBatchPreAssess ?? false,
      isBatchPostAssess: old?.isBatchPostAssess ?? false,
      ...earlierChoices(old),
      sessions: batch.sessions.map((one, i) => {
        const own = before?.batch.sessions[before.rows.indexOf(rows[i])];
        if (isLinked && !own) return one;
        return {
          ...one,
          isPreAssessment: own?.isPreAssessment ?? false,
          isPostAssessment: own?.isPostAssessment ?? false,
          ...earlierChoices(own),
        };
      }),
    });
  }
}
