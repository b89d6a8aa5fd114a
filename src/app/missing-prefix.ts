import { inject, Service } from '@angular/core';
import { type ActivatedRouteSnapshot, Router, type UrlTree } from '@angular/router';
import { CommonService } from '#core/common.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { pageAddress, pageSide } from '#core/page-address';
import { addressTree, hasAddress } from '#core/routes';
import { MenuLists } from '#data/menus/menu-lists';
import { adminPages, learnerPages } from './page-tables';
import { StartUp } from './start-up';

/**
 * Older links, and navigation inside the older administration page, leave out what stands before
 * a page's own words. Each guard finds the page and names its whole address.
 */
@Service()
export class MissingPrefix {
  private readonly commonService = inject(CommonService);
  private readonly menuLists = inject(MenuLists);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly router = inject(Router);
  private readonly startUp = inject(StartUp);

  /** Passes an address that names no page at all: it may begin with a partner's name. */
  async findPage({ url, queryParams }: ActivatedRouteSnapshot): Promise<true | UrlTree> {
    await this.startUp.startPageless();
    const model = await this.multiTenancy.businessModel;
    const words = url.map(({ path }) => path);
    const isForLearners = hasAddress(learnerPages[model === 'b2c' ? 'b2c' : 'b2b'], words);
    const isForAdmins = hasAddress(adminPages, words);
    if (!isForLearners && !isForAdmins) return true;
    // Where both sides have the page, the side one stands on wins.
    const isAdmin = isForAdmins && (!isForLearners || pageSide() === 'admin');
    const prefix = isAdmin ? 'admin' : model;
    return addressTree(this.router, `/${prefix}/${url.join('/')}`, queryParams);
  }

  /** Puts a page of the administration below its menu entry, whose rights it then has. */
  async findMenuEntry({ url, queryParams }: ActivatedRouteSnapshot): Promise<UrlTree> {
    const words = url.map(({ path }) => path);
    if (!hasAddress(adminPages, words)) return this.router.parseUrl('/admin/error');
    const menuID = /\/subpagelist\/(\d+)/.exec(pageAddress())?.[1] ?? (await this.entryOf(words));
    const address = `/admin/subpagelist/${menuID}/${url.join('/')}`;
    return addressTree(this.router, address, queryParams);
  }

  /** The id of the entry that opens the page; 0 when none does. Reports are named in any case. */
  private async entryOf(words: readonly string[]): Promise<number | string> {
    await this.commonService.isAppInitialized();
    await this.menuLists.load('admin');
    const addressOf = (all: readonly string[]) =>
      all.map((word) => `${word.trim().toLowerCase()}/`).join('');
    const address = addressOf(words);
    const entry = this.menuLists.allEntries()?.find(({ PageUrl }) => {
      const page = PageUrl?.replace('approot', '').split('/').filter(Boolean);
      return page?.length && address.startsWith(addressOf(page));
    });
    return entry?.Ref_MenuStructure_ID ?? 0;
  }
}
