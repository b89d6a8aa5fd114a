import { Component, computed, inject } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { FormSection } from '#ui/form-row/form-section';
import { AssessmentRows } from './assessment-rows';
import type { BatchDraft } from './batch-draft';
import { BatchPage, inShort } from './batch-page';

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

  /** The assessments before they were switched off, to restore them. */
  private unlinked: BatchDraft | undefined;

  /** Switches assessments on or off. If that is undone, earlier choices come back. */
  protected changeLinkAss(isLinked: boolean): void {
    if (isLinked) {
      this.unlinked = this.form().value();
      return;
    }
    const before = this.unlinked;
    const none = { preAssessments: [0], postAssessments: [0] };
    this.form().value.update((batch) => ({
      ...batch,
      ...none,
      isLinkAssessment: false,
      isBatchPreAssess: before?.isBatchPreAssess ?? false,
      isBatchPostAssess: before?.isBatchPostAssess ?? false,
      sessions: batch.sessions.map((one, i) => ({
        ...one,
        ...none,
        isPreAssessment: before?.sessions[i]?.isPreAssessment ?? false,
        isPostAssessment: before?.sessions[i]?.isPostAssessment ?? false,
      })),
    }));
  }
}
