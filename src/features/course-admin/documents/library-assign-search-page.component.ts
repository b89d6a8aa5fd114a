/*
 * Shows the library search with a single action, which takes the ticked documents on to the page
 * that assigns them by spreadsheet. The IDs don't travel in the address but in `selectedLibIds` of
 * the shared CommonService, so they have to be set before the navigation starts.
 */
import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { FoundDocument } from '#protocol/course-admin/documents';
import { SearchLibraryComponent } from '#ui/library-search/search-library.component';
import type { ListActions } from '#ui/list-page/list-actions';

/** The search for documents that are to be assigned to the users in a spreadsheet. */
@Component({
  selector: 'app-admin-assign-searchlib',
  template: `
    <app-search-library
      title="CHOOSE_DOCUMENTS"
      about="CHOOSE_DOCUMENTS_ABOUT"
      [page]="page"
      [actions]="actions"
    />
  `,
  imports: [SearchLibraryComponent],
})
export class LibraryAssignSearchPageComponent extends BaseComponent {
  protected readonly page = openPage('searchlibrary');
  protected readonly actions: ListActions<FoundDocument> = {
    offered: [{ flag: 'ASSIGN_BY_SHEET', act: (documents) => this.assignBySheet(documents) }],
    whenNone: 'PLEASESELECTKMSFORASSIGN',
    inTickOrder: true,
  };

  private assignBySheet(documents: readonly FoundDocument[]): Promise<unknown> {
    return this.page.run('assignlibrarybyexcel', () => {
      this._base._alertService.clear(); // an earlier message may still ask for a tick
      // The IDs become one text with commas, in the order of the given documents: 503 and 504 give
      // "503,504".
      const ids = documents.map(({ Ref_Document_ID }) => Ref_Document_ID).join();
      this._base._commonService.selectedLibIds = ids;
      return this._base._navigation.navigate(['assignlibrarybyexcel']);
    });
  }
}
