import { inject, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { type CanActivateChildFn, type CanActivateFn, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { wayBack } from '#core/navigation.service';
import { pageAddress, pageSide } from '#core/page-address';
import { MenuLists } from '#data/menus/menu-lists';
import type { AdminMenuRow } from '#protocol/tenant-settings/paths';

/** The words of the page that an entry opens. */
export function pageOf({ PageUrl, Ref_MenuStructure_ID: id }: AdminMenuRow): (number | string)[] {
  const words = (PageUrl ?? '').split('/').map((word) => word.replace('approot', ''));
  return ['admin', 'subpagelist', id, ...words.filter(Boolean)];
}

/** The trail from the top of the administration's menu down to one of its entries. */
@Service()
export class MenuTrail {
  private readonly breadcrumbs = inject(BreadcrumbService);
  private readonly lists = inject(MenuLists);
  private readonly router = inject(Router);
  private readonly entries = toObservable(this.lists.allEntries);

  lay(path: readonly AdminMenuRow[]): void {
    const addressOf = (row: AdminMenuRow) => `subpagelist/${row.Ref_MenuStructure_ID}`;
    const [top] = path;
    if (!top) return;
    for (const row of path) {
      const isTop = row === top;
      const step = [row.Name, addressOf(row), top.Name, addressOf(top), ''] as const;
      this.breadcrumbs.add(...step, isTop, isTop);
    }
  }

  /** For whoever comes by a reload or a link, and has no trail: it shows when the menu does. */
  async restore(menuID: string): Promise<void> {
    if (pageSide() === 'user') this.breadcrumbs.clearAll(); // that one leads through learners' pages
    if (this.breadcrumbs.module()) return;
    await firstValueFrom(this.entries.pipe(filter(Boolean)), { defaultValue: undefined });
    const opening = this.router.currentNavigation()?.finalUrl?.toString();
    const isHere = (opening ?? pageAddress()).includes(`/subpagelist/${menuID}/`);
    if (!isHere || this.breadcrumbs.module()) return;
    const path = this.lists.pathTo(menuID);
    this.lay(path);
    const entry = path.at(-1);
    const page = entry ? this.router.createUrlTree(['/', ...pageOf(entry)]).toString() : '';
    this.breadcrumbs.entryPage.set(page);
  }

  /** An editor may be an entry itself; the list that it leads back to is often another one. */
  leadBack(url: string): void {
    const [here = ''] = url.split('?');
    if (here === this.breadcrumbs.entryPage()) return;
    const belowMenu = (address: string) => address.replace(/^\/admin\/subpagelist\/[^/]+/, '');
    const addressOf = (row: AdminMenuRow) =>
      this.router.createUrlTree(['/', ...pageOf(row)]).toString();
    const entry = this.lists
      .allEntries()
      ?.find((row) => row.PageUrl && belowMenu(addressOf(row)) === belowMenu(here));
    if (!entry) return;
    this.lay(this.lists.pathTo(String(entry.Ref_MenuStructure_ID)));
    this.breadcrumbs.entryPage.set(here);
  }
}

export const withTrail: CanActivateFn = ({ params }) => {
  void inject(MenuTrail).restore(params['menuID'] as string);
  return true;
};

export const withTrailBack: CanActivateChildFn = (_, { url }) => {
  const isBack = inject(Router).currentNavigation()?.extras.info === wayBack;
  if (isBack) inject(MenuTrail).leadBack(url);
  return true;
};
