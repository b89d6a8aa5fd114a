/*
 * Filters the administration menu by the text that the header's search sends, and shows the hits
 * as tiles or else an empty state. The text arrives as a stream, is turned into a signal, and the
 * list of hits is computed from it, so a new search changes the tiles while the page stays open.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { GlobalSearchWrapper } from '#core/global-search-wrapper';
import { openPage } from '#core/open-page';
import { searched } from '#core/searched';
import { MenuLists } from '#data/menus/menu-lists';
import { EmptyState } from '#ui/empty-state/empty-state';
import { MenuState } from './menu-state';
import { MenuTiles } from './menu-tiles';

/** The entries of the menu whose names contain what was typed in the header. */
@Component({
  selector: 'app-admin-global-search',
  template: `
    <div class="page-head">
      <h1>{{ (text() ? 'FOUND_FOR' : 'SEARCH_ADMINISTRATION') | translate: { text: text() } }}</h1>
    </div>
    <app-menu-state>
      @if (found().length) {
        <app-menu-tiles mixed [rows]="found()" />
      } @else {
        <app-empty-state
          [title]="text() ? 'NORECORDFOUND' : 'NOTHING_SEARCHED'"
          text="SEARCH_BY_NAME"
        />
      }
    </app-menu-state>
  `,
  imports: [EmptyState, MenuState, MenuTiles, TranslatePipe],
})
export class AdminGlobalSearchComponent extends BaseComponent {
  private readonly lists = inject(MenuLists);
  private readonly asked = toSignal(inject(GlobalSearchWrapper).watchSearchString());

  protected readonly page = openPage('adminsearch', { menuRights: false });
  /**
   * Empty until the first search arrives, which makes the page show its invitation to search.
   */
  protected readonly text = computed(() => this.asked()?.text ?? '');
  protected readonly found = computed(() => {
    const isFound = searched(this.text());
    const shown = this.lists.adminMenu();
    // Blank text finds nothing instead of everything. A hit must also lie below a top entry that
    // this administrator's menu shows: "Rights profiles" counts because its path starts at
    // "Tenant". An entry without a path is dropped.
    return (this.lists.allEntries() ?? [])
      .filter(({ Name }) => this.text().trim() && isFound(Name))
      .filter((row) => {
        const [top] = this.lists.pathTo(String(row.Ref_MenuStructure_ID));
        return top && shown.includes(top);
      });
  });

  constructor() {
    super();
    this._base._breadCrumbService.clearAll();
  }
}
