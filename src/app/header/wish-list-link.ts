/*
 * Shows a heart that links to the wish list, with the number of articles in it. It appears outside
 * the administration, when the user's modules include the calculators' start page. Address and
 * highlighting are computed anew as pages turn, while the number comes from the shared
 * WishListCount.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { NavigationService } from '#core/navigation.service';
import { WishListCount } from '#data/fittings/wish-list-count';
import { MenuLists } from '#data/menus/menu-lists';
import { PageLink } from '#ui/page-link';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';

/** Leads to the articles kept from the calculators, at tenants that have these. */
@Component({
  selector: 'app-wish-list-link',
  template: `
    @if (isOffered()) {
      <a
        class="icon-button wishlist_Bom_img"
        id="wishlist_icon"
        [class.active]="isOpen()"
        [attr.aria-current]="isOpen() ? 'page' : null"
        [attr.aria-label]="'WISH_LIST' | translate"
        [appLink]="address()"
      >
        <nz-icon aria-hidden="true" nzType="heart" [nzTheme]="isOpen() ? 'fill' : 'outline'" />
        @if (count(); as count) {
          <span id="BomwishListCount" class="m-nav__link-badge">{{
            count > 999 ? '999+' : count
          }}</span>
        }
      </a>
    }
  `,
  imports: [NzIconModule, PageLink, TranslatePipe],
})
export class WishListLink {
  private readonly frame = inject(FrameState);
  private readonly menuLists = inject(MenuLists);
  private readonly navigation = inject(NavigationService);
  private readonly pageTurns = inject(PageTurns);

  /**
   * The template shows no badge for 0, the plain number up to 999, and "999+" from 1000 on.
   */
  protected readonly count = inject(WishListCount).count;
  /**
   * The path must match exactly. While the list of modules is empty, nothing is offered.
   */
  protected readonly isOffered = computed(
    () =>
      !this.frame.isAdmin() &&
      this.menuLists.allModules().some(({ path }) => path === '/bomcalhome'),
  );
  protected readonly address = computed(() => {
    this.pageTurns.address(); // the business model may have come with another page
    return this.navigation.addressOf(['bomcalwishlist']);
  });
  /**
   * The slash belongs to the comparison: /b2b/bomcalwishlist counts as open, a page below it
   * doesn't.
   */
  protected readonly isOpen = computed(() => this.pageTurns.address().endsWith('/bomcalwishlist'));
}
