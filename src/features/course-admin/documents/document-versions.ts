/*
 * Lists the versions of a document and opens a dialog to change one or to add one. The signal
 * `edited` alone decides about the dialog: a row sets it to its version, the button sets it to an
 * empty object, and closing sets it to undefined, which removes the dialog. Closing also tells the
 * parent through `closed`. The rows are derived from the `document` input, so a saved change shows
 * here only once the parent passes a newly loaded document.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import type { StoredVersion } from '#protocol/course-admin/documents';
import { isOn } from '#protocol/is-on';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { type LoadedDocument, shownFileName, versionsOf } from './document-form';
import { VersionDialog } from './version-dialog';

/** The list of a document's versions. */
@Component({
  selector: 'app-document-versions',
  template: `
    <h2>{{ 'DOCUMENT_VERSIONS' | translate }}</h2>
    <p>{{ 'DOCUMENT_VERSIONS_TEXT' | translate }}</p>
    <app-admin-grid
      rowKey="Ref_VersionLog_ID"
      [hasFilters]="false"
      [hasTicks]="false"
      [page]="page()"
      [rows]="rows"
      [columns]="columns"
      (opened)="edited.set({ version: $event })"
    />
    @if (page().can('edit')) {
      <button class="ant-btn" type="button" [disabled]="page().busy()" (click)="edited.set({})">
        {{ 'ADD_VERSION' | translate }}
      </button>
    }
    @if (edited(); as one) {
      <app-version-dialog
        [page]="page()"
        [document]="document()"
        [version]="one.version"
        (closed)="edited.set(undefined); closed.emit()"
      />
    }
  `,
  styles: `
    @layer page {
      h2 {
        margin-block: var(--s3) var(--s1);
      }
      p {
        margin-block-end: var(--s2);
      }
      .ant-btn {
        margin-top: var(--s2);
      }
    }
  `,
  imports: [AdminGrid, TranslatePipe, VersionDialog],
})
export class DocumentVersions {
  readonly page = input.required<PageVisit>();
  readonly document = input.required<LoadedDocument>();
  /**
   * Called when the dialog has closed. The versions are then loaded again, since others may have
   * changed them.
   */
  readonly closed = output();

  /**
   * versionsOf leaves out log entries without a Ref_Document_ID, so a document whose log holds
   * nothing else gets an empty list.
   */
  protected readonly rows = rowsAtHand(computed(() => versionsOf(this.document())));
  protected readonly columns: readonly GridColumn<StoredVersion>[] = [
    { field: 'Document_Name', title: 'NAME', opens: true },
    { field: 'FilePath', title: 'DOCUMENT_FILE', text: (one) => shownFileName(one.FilePath) },
    { field: 'FileSize', title: 'VERSION_FILE_SIZE', isSpare: true },
    {
      field: 'Active_Flag',
      title: 'ACTIVE',
      // This is the test that presentVersion makes, so the first version in stored order with
      // "Yes" is the one learners open.
      text: (one) => (isOn(one.Active_Flag) ? 'Yes' : 'No'),
    },
  ];
  /**
   * The version in the dialog; without `version` it is a new one, undefined while the dialog is
   * closed.
   */
  protected readonly edited = signal<{ readonly version?: StoredVersion } | undefined>(undefined);
}
