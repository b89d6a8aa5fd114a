/*
 * Sets up the shared search component as the list of library documents for administrators, giving
 * it the page, the actions for ticked rows and the link to a document's editor. An action gets the
 * ticked documents and its flag, posts them in one request, and has its reply shown by the page
 * and not by the list.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminLibraryService } from '#data/course-admin/admin-library.service';
import type { FoundDocument, LibraryAction } from '#protocol/course-admin/documents';
import { SearchLibraryComponent } from '#ui/library-search/search-library.component';
import type { ListActions } from '#ui/list-page/list-actions';

/** The list of documents, with actions to activate, change and delete them. */
@Component({
  selector: 'app-admin-modifylibrarystatus',
  template: `
    <app-search-library
      gridFlag
      title="DOCUMENTS"
      add="NEW_DOCUMENT"
      [addPage]="['addmodifylibrary']"
      [opens]="editor"
      [page]="page"
      [actions]="actions"
    />
  `,
  imports: [SearchLibraryComponent],
})
export class LibraryStatusPageComponent extends BaseComponent {
  private readonly libraryService = inject(AdminLibraryService);

  protected readonly page = openPage('modifylibrarystatus');
  protected readonly actions: ListActions<FoundDocument, LibraryAction> = {
    name: 'activateDeActivateDeleteDocument',
    offered: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE', text: 'DEACTIVATE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_DOCUMENTS' },
    ],
    whenNone: 'Please Select atleast one Document to Activate',
    inTickOrder: true,
    // The whole selection goes out as one string: documents 4 and 9 become "4,9".
    send: (documents, DocFlag) =>
      this.libraryService.modifyDocumentStatus({
        Ref_Domain_ID: this.page.visitor.domainID,
        Ref_Document_IDs: documents.map((one) => one.Ref_Document_ID).join(),
        DocFlag,
      }),
    // The page shows the reply, so no lines are left for the list. Scrolling to the top brings the
    // reader back from far down a long list.
    lines: (reply) => {
      this.page.tell(reply, { '*': { type: 'success', stays: 2000 } });
      window.scrollTo({ top: 0 });
      return [];
    },
  };

  /**
   * The route gets the id as addressId writes it, not the plain number.
   */
  protected readonly editor = ({ Ref_Document_ID }: FoundDocument) => [
    'addmodifylibrary',
    this._base._encryptedStorage.addressId(Ref_Document_ID),
  ];
}
