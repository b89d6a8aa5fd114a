/*
 * Shows the folder that the address names by its menu ID, or moves on to the page if the entry is
 * one. The path found in MenuLists is the source of the rest: its last step is the entry, and the
 * rows are what lies below that. Two effects act on it: one renews the menu once if the entry is
 * lacking, the other lays the trail and opens the page as soon as the entry is known.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { MenuLists } from '#data/menus/menu-lists';
import type { AdminMenuRow } from '#protocol/tenant-settings/paths';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { MenuState } from './menu-state';
import { MenuTiles } from './menu-tiles';
import { MenuTrail, pageOf } from './menu-trail';

/** What lies below an entry of the menu. An entry that is a page itself opens it. */
@Component({
  selector: 'app-subpage-component',
  template: `
    <app-menu-state>
      @if (!entry() && !isRenewed()) {
        <app-waiting />
      } @else if (!entry()) {
        <app-empty-state title="ENTRY_UNKNOWN" text="ENTRY_UNKNOWN_TEXT" />
      } @else if (!isPage()) {
        <div class="page-head">
          <h1>{{ entry()?.Name }}</h1>
        </div>
        @if (rows().length) {
          <app-menu-tiles [rows]="rows()" />
        } @else {
          <app-empty-state title="FOLDER_EMPTY" text="FOLDER_EMPTY_TEXT" />
        }
      }
    </app-menu-state>
  `,
  imports: [EmptyState, MenuState, MenuTiles, Waiting],
})
export class SubPage extends BaseComponent {
  private readonly lists = inject(MenuLists);
  private readonly trail = inject(MenuTrail);
  /**
   * A snapshot is enough while the route strategy builds a new page for each new address; under a
   * route with followsAddress this ID would go stale.
   */
  private readonly menuID = inject(ActivatedRoute).snapshot.params['menuID'] as string;

  protected readonly page = openPage('subpage', { menuRights: false });
  private readonly path = computed(() => this.lists.pathTo(this.menuID));
  protected readonly entry = computed(() => this.path().at(-1));
  protected readonly rows = computed(() => {
    const entry = this.entry();
    return entry ? this.lists.below(entry) : [];
  });
  /**
   * Entries below come first: an entry that has both a PageUrl and rows is shown as a folder and
   * isn't opened.
   */
  protected readonly isPage = computed(() => !this.rows().length && Boolean(this.entry()?.PageUrl));

  /** An entry that the session's menu lacks may be new. */
  private readonly isNew = computed(() => Boolean(this.lists.allEntries()) && !this.entry());
  protected readonly isRenewed = signal(false);

  constructor() {
    super();
    effect(() => {
      if (!this.isNew() || this.isRenewed()) return;
      // Set only once the renewal has resolved: until then the template waits instead of calling
      // the entry unknown, and afterwards the check above keeps the effect from asking again.
      void untracked(() => this.lists.renewEntries()).then(() => this.isRenewed.set(true));
    });
    effect(() => {
      const entry = this.entry();
      // Untracked, so that only another entry runs this again, not a change in something that
      // arrive() reads.
      if (entry) untracked(() => this.arrive(entry));
    });
  }

  private arrive(entry: AdminMenuRow): void {
    this.trail.lay(this.path());
    if (this.isPage()) void this.openEntry(entry);
  }

  private async openEntry(entry: AdminMenuRow): Promise<void> {
    const { _breadCrumbService, _navigation } = this._base;
    // Replaces this address in the history; otherwise the back button would return here and be
    // sent forward to the page again.
    const isOpen = await _navigation.navigate(pageOf(entry), {}, { replaceUrl: true });
    // Read after the navigation, so it is the address really reached. The query is cut off because
    // leadBack compares entryPage with an address without one.
    const [address = ''] = _navigation.currentUrl.split('?');
    if (isOpen) _breadCrumbService.entryPage.set(address);
  }
}
