import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AppSessionObject } from '#core/app-session-object';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { searched } from '#core/searched';
import { MenuLists } from '#data/menus/menu-lists';
import { WayHere } from '#data/way-here';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import type { UserModuleRow } from '#protocol/tenant-settings/paths';
import { GuidedTour } from '#ui/guided-tour/guided-tour';
import { PageLink } from '#ui/page-link';
import { SideSwitch } from '../header/side-switch';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';
import { PagesAhead } from '../pages-ahead';
import { getAdminIconClass, menuIcon } from './menu-icons';

interface MenuEntry {
  readonly title: string;
  readonly icon: string;
  /** The tenant's own icon; "" for none. */
  readonly image: string;
  readonly iconClass: string;
  /** The whole address, with the business model or below "/admin". */
  readonly address: string;
  readonly isActive: boolean;
  /** Whether the entry's own page is open, and not one below it. */
  readonly isHere: boolean;
}

/** Pages that belong to an entry though their addresses don't lie below it. */
const pagesOf: Readonly<Record<string, RegExp>> = {
  '/bomcalhome': /^\/\w+\/(kitchenfittings|velmora|doorweight|bomcalwishlist)(\/|$)/,
  '/brenholtcmsdashboard':
    /^\/\w+\/(implementationcontrol|effectcontrol|actionplan|cmworkplace|worldmap)(\/|$)/,
};

/** The menu of a sandbox, where no other is asked for. */
const sandboxMenu: readonly UserModuleRow[] = [
  { Name: 'ELEARN', title: 'Elearn', path: '/elearn', iconClass: 'elearn' },
];

/** The side menu: the user's modules, or the top level of the administration. */
@Component({
  selector: 'app-aside-nav, app-aside-nav-b2c',
  templateUrl: './aside-nav.component.html',
  imports: [NzIconModule, PageLink, SideSwitch, TranslatePipe],
})
export class AsideNavComponent {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly breadcrumbs = inject(BreadcrumbService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly pageTurns = inject(PageTurns);
  private readonly tour = inject(GuidedTour);
  protected readonly frame = inject(FrameState);
  protected readonly lists = inject(MenuLists);
  private readonly wayHere = inject(WayHere);

  protected readonly searchText = signal('');
  protected readonly title = computed(() => {
    this.pageTurns.address();
    return this.appSessionObject.readSettings('txtProjectTitle').txtProjectTitle;
  });

  protected readonly entries = computed<readonly MenuEntry[]>(() => {
    const here = this.pageTurns.address();
    if (this.frame.isAdmin()) {
      const [top] = this.lists.pathTo(/\/subpagelist\/(\w+)/.exec(here)?.[1] ?? '');
      const scheme = this.appSessionObject.text(enAppSession.domainProtoCol);
      return this.lists.adminMenu().map(({ ImagePath, Name, Ref_MenuStructure_ID: id }) => ({
        title: Name,
        icon: menuIcon(Name),
        image: ImagePath && scheme + ImagePath,
        iconClass: getAdminIconClass(Name),
        address: `/admin/subpagelist/${id}`,
        isActive: id === top?.Ref_MenuStructure_ID,
        isHere: here === `/admin/subpagelist/${id}`,
      }));
    }
    const model = this.multiTenancy.currentDomainModel;
    const modules = environment.isSandbox ? sandboxMenu : this.lists.learnerMenu();
    return modules.map(({ Name, iconClass = '', path = '/index', title }) => {
      const address = `/${model}/${path}`.replace(/\/{2,}/g, '/');
      // The forum belongs to no business model.
      const own = [address, path];
      const isHere = own.includes(here);
      const isBelow = own.some((one) => here.startsWith(`${one}/`));
      const isActive = isHere || isBelow || Boolean(pagesOf[path]?.test(here));
      const icon = menuIcon(path + Name);
      return { title: title ?? Name, icon, image: '', iconClass, address, isActive, isHere };
    });
  });
  protected readonly shown = computed(() => {
    const isFound = searched(this.searchText());
    // Of the administration only folders show here: what lies in one finds it, too.
    const holders = new Set(
      this.lists.allEntries()?.flatMap(({ Name, Ref_MenuStructure_ID: id }) => {
        const [top] = isFound(Name) ? this.lists.pathTo(String(id)) : [];
        return top ? `/admin/subpagelist/${top.Ref_MenuStructure_ID}` : [];
      }),
    );
    return this.entries().filter(({ address, title }) => isFound(title) || holders.has(address));
  });

  constructor() {
    const ahead = inject(PagesAhead);
    effect(() => ahead.fetch(this.entries().map(({ address }) => address)));
    const menu = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Slid in, it lies over the page: the focus goes there, and back to what has opened it.
    afterRenderEffect((end) => {
      if (!this.frame.isMenuOpen()) return;
      const opener = document.activeElement as HTMLElement;
      menu.querySelector('button')?.focus();
      end(() => {
        if (menu.contains(document.activeElement)) opener.focus();
      });
    });
    // What is open can lie below the fold.
    afterRenderEffect(() => {
      if (this.entries().length)
        menu.querySelector('.active')?.scrollIntoView({ block: 'nearest' });
    });
    effect(() => {
      this.frame.side();
      untracked(() => this.load());
    });
  }

  protected load(): void {
    if (environment.isSandbox && !this.frame.isAdmin()) return;
    void this.lists
      .load(this.frame.side())
      .then(() => this.tour.whenOver())
      .then(() => this.rediretIfSingleModule());
  }

  /** Opens an entry as a new beginning, unless its own page shows. */
  protected menuClick({ address, isHere }: MenuEntry): void {
    this.frame.closeAll();
    if (isHere) return;
    this.navigation.onceLeft(() => {
      this.wayHere.begin();
      this.breadcrumbs.clearAll();
    });
    void this.openAnew(address);
  }

  /** The home page is built anew each time that somebody asks for it. */
  private async openAnew(address: string): Promise<void> {
    const { router } = this.navigation;
    const [, model = '', page] = address.split('/');
    const stop = `/${model}/clearhistory`;
    // Pressed twice it is there already; whoever else doesn't get there stays.
    if (page === 'index' && !(await router.navigateByUrl(stop)) && router.url !== stop) return;
    await router.navigateByUrl(address);
  }

  private rediretIfSingleModule(): void {
    const [only, second] = this.entries();
    const isHome = /\/index$/.test(this.pageTurns.address());
    if (!this.frame.profile().opensSingleModule || this.frame.isAdmin() || !isHome) return;
    if (only && !second && !only.isActive) void this.openAnew(only.address);
  }
}
