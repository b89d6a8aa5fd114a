/*
 * Shows documents for participants, trainers or both, depending on which blocks the batch page has
 * available, and nothing if neither is. The short text joins the batch's own documents with those
 * linked from the library.
 */
import { Component, computed, inject } from '@angular/core';
import { FormSection } from '#ui/form-row/form-section';
import type { Side } from './batch-draft';
import { BatchPage, inShort } from './batch-page';
import { DocumentSide } from './document-side';

/** The section for documents, for participants and for trainers. */
@Component({
  selector: 'app-batch-documents',
  template: `
    @if (sides().length) {
      <app-form-section title="BATCH_DOCUMENTS" [holds]="holds()">
        @for (side of sides(); track side) {
          <app-document-side [side]="side" />
        }
      </app-form-section>
    }
  `,
  imports: [DocumentSide, FormSection],
})
export class BatchDocuments {
  private readonly batch = inject(BatchPage);

  protected readonly sides = computed(() =>
    (['User', 'Trainer'] as const).filter((side: Side) => {
      // Block and field have the same name, such as "Assign Document To User".
      const block = `Assign Document To ${side}`;
      return this.batch.checkElementIsAvailabe(block, block);
    }),
  );
  protected readonly holds = computed(() => {
    const { documents, libraryDocuments } = this.batch.form().value();
    // One set for both sides, so a document linked to both is named once. It holds texts, hence
    // the `String` around the list's ids below.
    const linked = new Set([...libraryDocuments.User, ...libraryDocuments.Trainer]);
    const all = this.batch.lists.documentList.value();
    return inShort(
      ...documents.map(({ documentName }) => documentName),
      ...all
        .filter(({ Ref_Document_ID }) => linked.has(String(Ref_Document_ID)))
        .map(({ Document_Name }) => Document_Name),
    );
  });
}
