/*
 * Holds back projected content until the administration's menu is there: six bones stand in while
 * allEntries() is falsy and no load has failed, and after a failure the retry loads 'admin' again.
 */
import { Component, inject } from '@angular/core';
import { MenuLists } from '#data/menus/menu-lists';
import { LoadFailed } from '#ui/load-failed/load-failed';

/** Shows what stands inside once the administration's menu is there. */
@Component({
  selector: 'app-menu-state',
  template: `
    @if (lists.allEntries()) {
      <ng-content />
    } @else if (lists.hasFailed()) {
      <app-load-failed title="MENU_FAILED" (retry)="lists.load('admin')" />
    } @else {
      <ul class="tiles" aria-busy="true">
        @for (bone of [1, 2, 3, 4, 5, 6]; track bone) {
          <li class="bone"></li>
        }
      </ul>
    }
  `,
  imports: [LoadFailed],
})
export class MenuState {
  protected readonly lists = inject(MenuLists);
}
