/*
 * Draws a list of menu entries as coloured tiles, each linking to the entry's own subpagelist
 * address. The rows come from the parent, while what lies below a row, or the way to it, is looked
 * up in the shared MenuLists. A tile shows the row's own image or, without one, an icon chosen
 * from its words.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AppSessionObject } from '#core/app-session-object';
import { MenuLists } from '#data/menus/menu-lists';
import { enAppSession } from '#protocol/session-keys';
import type { AdminMenuRow } from '#protocol/tenant-settings/paths';
import { menuIcon } from '../menu/menu-icons';

/** Tenants' stylesheets colour the tiles by these, in this order. */
const colours = ['bg_one', 'bg_two', 'bg_three', 'bg_four', 'bg_five', 'bg_six'];

/** Entries of the administration's menu, each with what lies below it. */
@Component({
  selector: 'app-menu-tiles',
  template: `
    <ul class="tiles">
      @for (row of rows(); track row.Ref_MenuStructure_ID) {
        <li class="admin_responsive_box">
          <a
            [class]="colour($index)"
            [routerLink]="['/admin', 'subpagelist', row.Ref_MenuStructure_ID]"
          >
            @if (row.ImagePath) {
              <img alt="" [src]="getImage(row)" />
            } @else {
              <nz-icon aria-hidden="true" [nzType]="icon(row)" />
            }
            <strong>{{ row.Name }}</strong>
            <span>{{ contents(row) }}</span>
          </a>
        </li>
      }
    </ul>
  `,
  imports: [NzIconModule, RouterLink],
})
export class MenuTiles {
  private readonly lists = inject(MenuLists);
  /**
   * Read once at creation and put before each ImagePath.
   */
  private readonly domainProtocol = inject(AppSessionObject).text(enAppSession.domainProtoCol);

  readonly rows = input.required<readonly AdminMenuRow[]>();
  /** Whether pages say where they lie: those of several folders may have one name. */
  readonly mixed = input(false, { transform: booleanAttribute });

  protected colour(place: number): string | undefined {
    // The remainder starts the colours again after the sixth: place 7 gives 7 % 6 = 1, hence
    // 'bg_two'.
    return colours[place % colours.length];
  }

  protected getImage({ ImagePath }: AdminMenuRow): string {
    return this.domainProtocol + ImagePath;
  }

  protected icon({ Name, PageUrl }: AdminMenuRow): string {
    // Without the empty fallback, a missing PageUrl would add the word 'null' or 'undefined' to
    // the text that the icon is chosen by.
    return menuIcon(Name + (PageUrl ?? ''));
  }

  protected contents(row: AdminMenuRow): string {
    const names = (rows: readonly AdminMenuRow[]) => rows.map(({ Name }) => Name);
    const below = this.lists.below(row);
    // Names of entries below win even in a mixed list; the way to the entry shows only when
    // nothing lies below it.
    if (below.length || !this.mixed()) return names(below).join(', ');
    // The path ends with the entry itself, whose name the tile already shows, so the last step is
    // cut: A, B, C gives 'A / B'.
    return names(this.lists.pathTo(String(row.Ref_MenuStructure_ID)).slice(0, -1)).join(' / ');
  }
}
