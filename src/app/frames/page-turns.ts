import { DestroyRef, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationStart,
  Router,
} from '@angular/router';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { Helpers } from '#core/helpers';
import { LoggingService } from '#core/logging.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { pageAddress, pageSide } from '#core/page-address';
import { justSignedIn, UserSession } from '#core/user-session';
import { OwnLook } from '#data/users/own-look';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { enAppSession } from '#protocol/session-keys';
import { WindowTitle } from '../window-title';
import { FrameState } from './frame-state';
import { KeptFocus } from './kept-focus';

/** What has to happen around every change of the page, in all frames. */
@Service()
export class PageTurns {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly breadcrumbs = inject(BreadcrumbService);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly frame = inject(FrameState);
  private readonly loggingService = inject(LoggingService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly outbox = inject(ProgressOutbox);
  private readonly ownLook = inject(OwnLook);
  private readonly router = inject(Router);
  private readonly userSession = inject(UserSession);
  private readonly windowTitle = inject(WindowTitle);

  /** The path of the page that shows. */
  readonly address = signal(pageAddress());
  private readonly gone = new AbortController();
  /** Whether the user knows that the server refuses his progress. */
  private hasTold = false;
  /**
   * Whether a new page has opened and the user hasn't pressed anything in it yet: then the focus
   * goes to its title. After a sign-in that is so from the start.
   */
  private hasTurned = localStorage.getItem(justSignedIn) !== null;
  /** When the page opened, as events tell time. */
  private turnedAt = Infinity;
  /** Whether the user types in header or menu: then the focus stays there when a page opens. */
  private isTyping = false;
  /** The trail when the user set out for the next page. */
  private trailBefore: unknown;

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationStart) this.begin(event.url);
      if (event instanceof NavigationEnd) this.end(event.urlAfterRedirects);
      if (event instanceof NavigationCancel || event instanceof NavigationError) {
        this.commonService.showMainUI(true);
      }
    });
    this.outbox.watch();
    this.opened();
    this.windowTitle.follow = (heading) => this.leadTo(heading);
    inject(KeptFocus).leadsOn = () => !this.hasTurned;
    // After the first press in a new page, the focus is left to the user. The press that opened the
    // page may arrive late, and doesn't count.
    const act = (event: Event) => {
      const isKey = event instanceof KeyboardEvent && event.key !== 'Enter';
      this.isTyping = isKey && event.target instanceof HTMLInputElement;
      this.hasTurned &&= event.timeStamp <= this.turnedAt;
    };
    for (const type of ['click', 'keydown', 'pointerdown']) {
      addEventListener(type, act, { signal: this.gone.signal }); // screen readers only click
    }
    // All tabs share the stored side, so the tab in front writes its own.
    for (const type of ['focus', 'visibilitychange']) {
      addEventListener(type, () => this.keepSide(), { signal: this.gone.signal });
    }
    inject(DestroyRef).onDestroy(() => this.gone.abort());
  }

  /**
   * Called when a new page shows its title: focuses that, so that screen readers begin there. Pages
   * without a frame focus their first field instead.
   */
  private leadTo(heading: HTMLElement | undefined): void {
    if (!heading?.closest('#content') || !this.hasTurned) return;
    const focused = document.activeElement ?? document.body;
    const isLost = focused === document.body || !focused.checkVisibility();
    const isBeside = focused.closest('.m-header, #m_aside_left, .breadcrumb1');
    if (!isLost && (this.isTyping || !isBeside)) return;
    heading.tabIndex = -1; // what was pressed lies beside the page, or went with the last one
    heading.focus({ preventScroll: true });
  }

  private begin(url: string): void {
    this.frame.closeAll();
    Helpers.setLoading(true, true); // it shows only when the page takes its time
    this.trailBefore = this.breadcrumbs.breadcrumbs;
    // An address with "undefined" comes from a missing value: the user goes home instead.
    if (!/[/=]undefined(?=[/?&#;]|$)/.test(url)) return;
    this.breadcrumbs.clearAll();
    const isPortal = this.frame.profile().edition === 'b2c';
    const home = isPortal ? Promise.resolve(['b2c', 'index']) : this.userSession.homePath();
    void home.then((words) => this.router.navigate(words));
  }

  private end(url: string): void {
    // The first page is no turn: there the keyboard begins at the skip link.
    this.hasTurned ||= pageAddress() !== this.address();
    this.turnedAt = performance.now();
    this.windowTitle.write();
    Helpers.setLoading(false);
    document.documentElement.scrollTop = 0;
    this.loggingService.setGoogleAnalyticsScreenPageView(this.multiTenancy.domainName, url, url);
    if (!this.device.isPhone) void this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
    this.followExternalModule(url);
    // A page of another module that has not entered itself has no part in the trail.
    const isOwnTrail = this.breadcrumbs.breadcrumbs !== this.trailBefore;
    if (!isOwnTrail && moduleOf(pageAddress()) !== moduleOf(this.address())) {
      this.breadcrumbs.show(false);
    }
    this.opened();
  }

  private opened(): void {
    this.address.set(pageAddress());
    this.ownLook.read();
    this.frame.side.set(pageSide());
    this.frame.foldIfWanted();
    this.keepSide();
    if (!this.appSessionObject.isSignedIn()) return;
    void this.sendProgress();
    if (localStorage.getItem(justSignedIn)) {
      localStorage.removeItem(justSignedIn);
      this.events.publish('signIn');
    }
    const isDeviceKnown = this.appSessionObject.text(enAppSession.isDeviceInfoSet) === 'yes';
    if (!isDeviceKnown || this.userSession.isSingleDeviceMessageShown) return;
    this.userSession.isSingleDeviceMessageShown = true;
    void this.userSession.validateDeviceAndaccountStatus();
  }

  /** Stores whether the administration shows: the next start and the way home lead to that side. */
  private keepSide(): void {
    if (!document.hidden) localStorage.setItem('mode', pageSide());
  }

  /** Sends waiting progress with each page. If the server refuses it, the user is told once. */
  private async sendProgress(): Promise<void> {
    const isSent = await this.outbox.sendLeft();
    if (isSent || this.hasTold) return;
    const text = this.outbox.whyAnythingWaits();
    if (!text) return;
    this.hasTold = true;
    this.alertService.warning(text);
    void this.alertService.endWith(this.outbox.whenSent());
  }

  /** A page opened out of another module hides the trail until the user moves on. */
  private followExternalModule(url: string): void {
    if (localStorage.getItem('islaunchfromextmodule') !== 'true') return;
    const first = localStorage.getItem('url_ext');
    const hasMovedOn = first && first !== 'null' && first !== url;
    localStorage.setItem('islaunchfromextmodule', String(!hasMovedOn));
    localStorage.setItem('url_ext', hasMovedOn ? '' : url);
    this.breadcrumbs.show(Boolean(hasMovedOn));
  }
}

/** The first two words of a path. */
function moduleOf(path: string): string {
  return path.split('/', 3).join('/');
}
