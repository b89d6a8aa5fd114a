/*
 * Gives the header its state and runs search, logo and manual. What it takes from the session is
 * computed again when the address in PageTurns changes, as each computed reads that signal. A
 * search is logged, closes what is open, hands its words to GlobalSearchWrapper and then goes to
 * the search page, unless that page already shows. Through the frame's popOver the header shares
 * what is open with the account menu and with PageFrame, which closes it on a press elsewhere.
 */
import { Component, computed, DestroyRef, type ElementRef, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { GlobalSearchWrapper } from '#core/global-search-wrapper';
import { LoggingService } from '#core/logging.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { openExternal } from '#core/open-external';
import { pageAddress } from '#core/page-address';
import { injectSay } from '#core/say';
import { UserSession } from '#core/user-session';
import { TenantEdition } from '#data/edition';
import { PageLink } from '#ui/page-link';
import { LanguageChoice } from '#ui/plain-frame/language-choice';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';
import { AccountMenu } from './account-menu';
import { readHeaderSettings } from './header-settings';
import { Notifications } from './notifications';
import { SideSwitch } from './side-switch';
import { WishListLink } from './wish-list-link';

/** The header of all frames: tenant, search, the other side, news, account. */
@Component({
  selector: 'app-header-nav, app-header-nav-b2c',
  templateUrl: './header-nav.component.html',
  imports: [
    AccountMenu,
    LanguageChoice,
    Notifications,
    NzIconModule,
    PageLink,
    SideSwitch,
    TranslatePipe,
    WishListLink,
  ],
  host: { id: 'desktopWidth' }, // for tenants' stylesheets
})
export class HeaderNavComponent {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly breadcrumbs = inject(BreadcrumbService);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly globalSearch = inject(GlobalSearchWrapper);
  private readonly loggingService = inject(LoggingService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly pageTurns = inject(PageTurns);
  private readonly say = injectSay();
  private readonly userSession = inject(UserSession);
  protected readonly commonService = inject(CommonService);
  protected readonly frame = inject(FrameState);

  /**
   * Undefined as long as the template draws no such field.
   */
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('words');

  /**
   * The address is read for its dependency alone, its value isn't used; without it the first
   * settings would stay. A turn that ends on the same path leaves the signal equal, so nothing is
   * read again then.
   */
  protected readonly settings = computed(() => {
    this.pageTurns.address(); // another user or tenant may have come with another page
    return readHeaderSettings(this.appSessionObject);
  });
  /**
   * Depends on the address for the same reason as settings: a sign-in or sign-out shows here with
   * the next change of page.
   */
  protected readonly isSignedIn = computed(() => {
    this.pageTurns.address();
    return this.appSessionObject.isSignedIn();
  });
  /** Tenants' stylesheets know the header by their template. */
  protected readonly template = computed(() => this.multiTenancy.currentDomainTemplate || null);
  protected readonly searchLabel = computed(() =>
    this.frame.isAdmin() ? 'SEARCH_ADMINISTRATION' : 'SEARCH_LEARNING',
  );
  /**
   * Follows the edition, so isSigningIn compares with the right page in each of them. The
   * comparison is exact: a longer path below the sign-in page doesn't count.
   */
  protected readonly signInAddress = computed(() => this.edition.signInPage());
  protected readonly isSigningIn = computed(
    () => this.pageTurns.address() === this.signInAddress(),
  );

  constructor() {
    const events = inject(EventBus);
    // Kept in a constant, because unsubscribe has to get the very function that was subscribed.
    const close = () => this.frame.popOver.set(null);
    events.subscribe('serach:backbutton', close);
    inject(DestroyRef).onDestroy(() => events.unsubscribe('serach:backbutton', close));
  }

  /**
   * Runs the search with what the field holds. The order matters: the connection is checked first,
   * so a portal user who is offline on a phone keeps his words and the open field, and nothing is
   * logged.
   */
  protected async search(event: Event, words: HTMLInputElement): Promise<void> {
    // Keeps the browser from its own answer, which for a form would load the page anew and end the
    // app's state.
    event.preventDefault();
    const { edition, searchPage } = this.frame.profile();
    if (edition === 'b2c' && this.device.isPhone && !this.device.isOnline()) {
      this.alertService.error('Please check Internet.');
      return;
    }
    // Blanks around the words are dropped, so a field with nothing but blanks counts as empty.
    // Such a search is still logged and closes the field, but it reaches neither the search
    // service nor another page.
    const text = words.value.trim();
    const [module, action] = [this.say('GLOBALSEARCH'), this.say('SEARCH')];
    this.loggingService.setEventlog(module, module, action, text, module, action);
    this.frame.popOver.set(null);
    if (!text) return;
    const page = this.frame.isAdmin() ? 'search' : searchPage;
    // The page takes the words when it is ready for them.
    this.globalSearch.search(text);
    // The last word of the path decides: at /admin/search it is "search", the administration's
    // page, so no navigation follows and the open page works with the words just handed over.
    // Elsewhere the field is emptied only if the navigation succeeds.
    const isThere = pageAddress().split('/').at(-1) === page;
    const address = this.frame.isAdmin() ? ['admin', 'search'] : [`/${page}`];
    // Whoever stays for unsaved input may want his words again.
    if (isThere || (await this.navigation.navigate(address))) words.value = '';
  }

  /**
   * The field may not exist until the change of popOver has been drawn, so the focus waits for a
   * timer. If no field is there by then, for instance after closing, nothing happens.
   */
  protected openSearch(): void {
    this.frame.toggle('search');
    setTimeout(() => this.field()?.nativeElement.focus());
  }

  /**
   * Leads home on the side that shows. The administration's home has a fixed address and begins
   * with an empty trail; the learner's comes from the session and has to be awaited.
   */
  protected async redirectlogo(): Promise<void> {
    if (this.frame.isAdmin()) {
      this.breadcrumbs.clearAll();
      await this.navigation.router.navigateByUrl('/admin');
    } else await this.navigation.router.navigate([...(await this.userSession.homePath())]);
  }

  /**
   * Whether the manual is offered and which file it is are two separate settings, so the entry can
   * show while no file is named. The user then gets a message instead of an empty window.
   */
  protected user_Manual(): void {
    const { manual } = this.settings();
    if (manual) openExternal(this.device, manual);
    else this.alertService.error('NODOCUMENT');
  }
}
