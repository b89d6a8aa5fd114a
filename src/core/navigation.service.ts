import { Location } from '@angular/common';
import { inject, Service, untracked } from '@angular/core';
import {
  type ActivatedRoute,
  NavigationEnd,
  NavigationError,
  type NavigationExtras,
  NavigationSkipped,
  NavigationStart,
  type Params,
  Router,
} from '@angular/router';
import { Helpers } from './helpers';
import { lacksCode } from './lacks-code';
import { endsTurn } from './leaving';
import { MultiTenancy } from './multi-tenancy';
import { inAdminFrame, pageAddress, PageExit, pageSide } from './page-address';
import { type Segment, targetAddress, withoutRepeats } from './target-address';

/** Marks a navigation that leads back along the trail, so that pages find their `kept` values. */
export const wayBack = 'way back';

/**
 * For the pages around a sign-in: the address that the visitor came for goes on with him, in the
 * query.
 */
export const keepsTarget: NavigationExtras = { queryParamsHandling: 'preserve' };

/** Every page changes the address through it. */
@Service()
export class NavigationService {
  readonly router = inject(Router);
  private readonly exit = inject(PageExit);
  private readonly location = inject(Location);
  private readonly multiTenancy = inject(MultiTenancy);

  /** The page's own route, for `navigateChild`. */
  route: ActivatedRoute | null = null;
  currentUrl = '';
  private urlBefore = '';
  /**
   * What `onceLeft` was given for the navigation under way: it runs before the next page begins.
   */
  private notes: readonly (() => void)[] = [];
  /** What `onceLeft` was given for the next navigation; dropped if that is given up. */
  private nextNotes: readonly (() => void)[] = [];
  /** What `onceLeft` was given for pages that failed to open, by address, for another try. */
  private readonly missedNotes = new Map<string, readonly (() => void)[]>();

  constructor() {
    // The address changes once the next page's code is there, and before that page begins.
    this.location.onUrlChange(() => {
      if (this.router.url !== this.currentUrl) this.takeNotes();
    });
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart || event instanceof NavigationSkipped) {
        this.notes = [...this.notes, ...this.nextNotes];
        this.nextNotes = [];
      }
      // `onUrlChange` doesn't tell of a page that shows without a change of the address.
      if (event instanceof NavigationSkipped || event instanceof NavigationEnd) this.takeNotes();
      if (event instanceof NavigationError) this.missedNotes.set(event.url, this.notes);
      if (endsTurn(event)) this.notes = [];
      if (!(event instanceof NavigationEnd)) return;
      this.urlBefore = this.currentUrl;
      this.currentUrl = event.urlAfterRedirects;
    });
  }

  /** The address that led here, also for a page that is only being opened. */
  get previousUrl(): string {
    const opening = untracked(this.router.currentNavigation)?.finalUrl?.toString();
    return opening && opening !== this.currentUrl ? this.currentUrl : this.urlBefore;
  }

  /**
   * Runs `note` once this page is left and before the next one begins, to store something for that.
   * If the user stays, it doesn't run.
   */
  onceLeft(note: () => void): void {
    this.nextNotes = [...this.nextNotes, note];
  }

  /** Opens a page whose code didn't arrive by loading the whole client anew. */
  openMissed(address: string): void {
    // As always, the notes follow the change of the address: some belong to the page's place in the
    // browser's history.
    if (!this.location.isCurrentPathEqualTo(address)) this.location.go(address);
    for (const note of this.missedNotes.get(address) ?? []) note();
    this.exit.reload();
  }

  /**
   * Opens a page by the words of its address, without business model or menu entry. `isInternal`
   * is false when the page belongs to another module; then it hides the trail.
   */
  navigate(
    segments: readonly Segment[],
    queryParams: Params = {},
    options: NavigationExtras = { queryParams },
    isInternal = true,
  ): Promise<boolean> {
    if (!isInternal) this.leaveModule();
    return this.attempt(() => this.router.navigate(this.address(segments), options), options);
  }

  /** Leads from an editor back to its list, where the `kept` values still are. */
  leaveFor(segments: readonly Segment[]): Promise<boolean> {
    return this.navigate(segments, {}, { info: wayBack });
  }

  /** The address that `navigate` opens for these words, for links. */
  addressOf(segments: readonly Segment[], queryParams: Params = {}): string {
    return this.router.createUrlTree(this.address(segments), { queryParams }).toString();
  }

  /** Opens an address as links hold it; `isInternal` as for `navigate`. */
  follow(address: string, isInternal = true): Promise<boolean> {
    if (!isInternal) this.leaveModule();
    return this.attempt(() => this.router.navigateByUrl(address));
  }

  /** Opens a page below the one in `route`, which can't be used meanwhile. */
  async navigateChild(segments: readonly Segment[], queryParams: Params = {}): Promise<boolean> {
    Helpers.block('.bg_global', true);
    try {
      const options = { queryParams, relativeTo: this.route };
      const address = this.removeDuplicates(segments);
      return await this.attempt(() => this.router.navigate(address, options), options);
    } finally {
      Helpers.block('.bg_global', false);
    }
  }

  /** Drops words that the address has already. Equal numbers and ids stay. */
  removeDuplicates(segments: readonly Segment[]): Segment[] {
    return withoutRepeats(segments);
  }

  getPreviousUrl(): string {
    return this.previousUrl;
  }

  private takeNotes(): void {
    for (const note of this.notes) note();
    this.notes = [];
  }

  private leaveModule(): void {
    this.onceLeft(() => {
      localStorage.setItem('url_ext', '');
      localStorage.setItem('islaunchfromextmodule', 'true');
    });
  }

  private address(segments: readonly Segment[]): Segment[] {
    const { activeModuleName, currentDomainModel: model, isCompleteVersion } = this.multiTenancy;
    const from = { model, path: pageAddress(), isFramed: inAdminFrame() };
    const address = targetAddress(segments, from);
    const isHome = address.length === 2 && address[1] === 'index' && model !== 'quenby';
    return ['/', ...(isHome && isCompleteVersion === 'no' ? [model, activeModuleName] : address)];
  }

  private async attempt(
    open: () => Promise<boolean>,
    options: NavigationExtras = {},
  ): Promise<boolean> {
    const side = pageSide();
    try {
      return await open();
    } catch (error) {
      console.error(error);
      if (lacksCode(error)) return false; // the page exists, and is offered again
      return side === 'admin' && this.router.navigate(['/admin/error'], options);
    }
  }
}
