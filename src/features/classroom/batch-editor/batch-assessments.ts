import { Component, computed, inject, linkedSignal } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { FormSection } from '#ui/form-row/form-section';
import { AssessmentRows } from './assessment-rows';
import type { BatchDraft } from './batch-draft';
import { BatchPage, inShort } from './batch-page';

/** Which sessions a batch has, and in which order. */
const sessionsOf = ({ sessions }: BatchDraft) => sessions.map((one) => one.timing_ID).join();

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

  /** The batch when its assessments were last switched on or off; nothing for a cleared form. */
  private readonly before = linkedSignal<BatchDraft, BatchDraft | undefined>({
    source: this.batch.initial,
    computation: () => undefined,
  });

  /** Switches assessments on or off. If that is undone, earlier choices come back. */
  protected changeLinkAss(isLinked: boolean): void {
    const [before, now] = [this.before(), this.form().value()];
    this.before.set(now);
    const isUndone = before !== undefined && sessionsOf(before) === sessionsOf(now);
    if (isLinked && !isUndone) return;
    const old = isUndone ? before : undefined;
    this.form().value.set({
      ...now,
      isLinkAssessment: isLinked,
      isBatchPreAssess: old?.isBatchPreAssess ?? false,
      isBatchPostAssess: old?.isBatchPostAssess ?? false,
      preAssessments: old?.preAssessments ?? [0],
      postAssessments: old?.postAssessments ?? [0],
      sessions: now.sessions.map((one, i) => ({
        ...one,
        isPreAssessment: old?.sessions[i]?.isPreAssessment ?? false,
        isPostAssessment: old?.sessions[i]?.isPostAssessment ?? false,
        preAssessments: old?.sessions[i]?.preAssessments ?? [0],
        postAssessments: old?.sessions[i]?.postAssessments ?? [0],
      })),
    });
  }
}
