/*
 * Shows the trail that BreadcrumbService holds and turns each way back into a navigation. The Back
 * button, the links and the phone's back button all end in navigateBack(), which first leaves the
 * page, then cuts the trail and only then opens the target. The way to the module's first page
 * takes a detour: gotoMain() tells the service, and the subscription made in the constructor
 * answers with gotoRoot(). Whether a step is possible at all depends on the tenant's modules and
 * topic structure.
 */
import { Component, computed, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type ActivatedRoute, PRIMARY_OUTLET, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzBreadCrumbModule } from 'ng-zorro-antd/breadcrumb';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { type BreadcrumbEntry, BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { MultiTenancy } from '#core/multi-tenancy';
import { wayBack } from '#core/navigation.service';
import { pageAddress, pageSide } from '#core/page-address';
import { UserSession } from '#core/user-session';
import { closeSearch } from '../close-search';
import { PageLink } from '../page-link';
import { entryAddress, moduleAddress, words } from './trail-address';

/** What a route may say of its page. */
interface RouteStep {
  /**
   * A route without it gets no step in getBreadcrumbs().
   */
  readonly breadcrumb?: string;
  readonly iconclass?: string;
}

/** Shows the trail of pages, and leads back along it, also by the phone's back button. */
@Component({
  selector: 'app-base-breadcrumbs',
  templateUrl: './breadcrumbs.component.html',
  imports: [NzBreadCrumbModule, NzIconModule, PageLink, TranslatePipe],
})
export class BreadcrumbsComponent {
  private readonly events = inject(EventBus);
  private readonly router = inject(Router);
  private readonly tenancy = inject(MultiTenancy);
  private readonly trail = inject(BreadcrumbService);
  private readonly userSession = inject(UserSession);

  protected readonly entries = computed(() => this.trail.breadcrumbs);
  /** Gives the trail its title, icon and first page. */
  protected readonly first = computed(() => this.entries()[0] ?? this.trail.module());
  protected readonly iconclass = computed(() => this.trail.module()?.iconclass ?? '');
  /** Whether this page was opened from a menu entry's own page, which isn't part of the trail. */
  protected readonly isBelowEntry = computed(() => {
    // For an entry page /admin/subpagelist/5/list the common part is /admin/subpagelist/5/, so
    // /admin/subpagelist/5/users counts as below it, with or without a query. The entry page
    // itself doesn't, nor does anything if the entry page has another form, the trail is empty or
    // its last url starts with a slash.
    const entryPage = this.trail.entryPage();
    const address = this.router.lastSuccessfulNavigation()?.finalUrl?.toString() ?? '';
    const [here = ''] = address.split('?');
    const [entry] = /^\/admin\/subpagelist\/[^/]+\//.exec(entryPage) ?? [];
    const isStep = this.entries().at(-1)?.url.startsWith('/') ?? true;
    return !isStep && here !== entryPage && entry !== undefined && here.startsWith(entry);
  });
  protected readonly isShown = computed(
    () =>
      this.trail.isShown() &&
      !this.trail.isReplaced() &&
      Boolean(this.first()) &&
      !(this.hasOneModule() && this.tenancy.topicStructure === 'Single Topic Single LI'),
  );

  constructor() {
    // onBack() returns the function that takes the handler away; without it the device would go on
    // calling a component that is gone.
    const release = inject(Device).onBack(999, () => void this.onBackButton());
    inject(DestroyRef).onDestroy(release);
    this.trail
      .watchToRoot()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.gotoRoot());
  }

  /**
   * The cases go from the nearest to the farthest. A page with a step of its own inside takes it
   * and nothing else happens. Otherwise the order is: the menu entry's page, the entry before, the
   * module's first page, the only module, and last the admin or home page. With entries A, B, C,
   * deeper holds two, so openEntry(1) opens B.
   */
  protected async goback(): Promise<void> {
    const [first, ...deeper] = this.entries();
    const inside = this.trail.inside();
    if (inside) inside();
    if (inside || this.isFixed()) return;
    const entryPage = words(this.trail.entryPage());
    // All entries are kept here, since the page being left isn't one of them.
    if (this.isBelowEntry()) await this.navigateBack(entryPage, false, deeper.length + 1);
    else if (deeper.length > 0) await this.openEntry(deeper.length - 1);
    else if (first && this.rootLink() !== this.here()) this.gotoMain();
    else if (this.hasOneModule()) await this.navigateBack(this.onlyModule());
    else if (pageSide() === 'admin') await this.navigateBack(['admin'], true);
    else await this.navigateBack(await this.userSession.homePath(), true);
  }

  protected async navigatePage(label: string): Promise<void> {
    const position = this.entries().findIndex((entry) => entry.label === label);
    // The last entry is the present page, so its link does nothing, except below a menu entry's
    // page, where it leads up.
    const isHere = position === this.entries().length - 1 && !this.isBelowEntry();
    if (this.isFixed() || position < 0 || isHere) return;
    await this.openEntry(position);
  }

  protected gotoMain(): void {
    this.trail.goToRoot();
  }

  /** The trail that routes tell of themselves, by a `breadcrumb` among their data. */
  getBreadcrumbs(
    route: ActivatedRoute,
    address = '',
    trail: readonly BreadcrumbEntry[] = [],
  ): readonly BreadcrumbEntry[] {
    // Only children are looked at, so the route passed in gives no step itself. The recursion ends
    // at the deepest primary route.
    const child = route.children.find(({ outlet }) => outlet === PRIMARY_OUTLET);
    if (!child) return trail;
    const { data, params, queryParams, routeConfig, url } = child.snapshot;
    // Read from the route's own config, because the snapshot's data may be inherited from a
    // parent, whose label would then appear twice.
    const { breadcrumb, iconclass = '' } = (routeConfig?.data ?? {}) as RouteStep;
    const { title = '' } = data as { readonly title?: string }; // some tenants have another
    // The segments of such a route are also left out of the addresses of the steps below it.
    if (!breadcrumb) return this.getBreadcrumbs(child, address, trail);
    // The empty start gives the leading slash: '' with course and 7 becomes /course/7, and the
    // child's details and 8 are added to that.
    const whole = [address, ...url.map(({ path }) => path)].join('/');
    const step: BreadcrumbEntry = {
      label: breadcrumb,
      params: { ...params, ...queryParams },
      url: whole,
      title,
      rootmodule: this.first()?.rootmodule ?? '',
      iconclass,
      isRoot: false,
    };
    return this.getBreadcrumbs(child, whole, [...trail, step]);
  }

  protected link(entry: BreadcrumbEntry): string {
    return this.written(entryAddress(entry, this.base(), pageAddress()));
  }

  protected rootLink(): string {
    const first = this.first();
    return first ? this.written(moduleAddress(first, this.base())) : '';
  }

  /**
   * Keeps no entries, as the module's first page stands above them all.
   */
  private async gotoRoot(): Promise<void> {
    const first = this.first();
    if (!first || this.isFixed()) return;
    await this.navigateBack(moduleAddress(first, this.base()));
  }

  private openEntry(position: number): Promise<void> {
    // The position must be that of an existing entry; both callers see to it. One more than the
    // position is kept, so that the opened entry stays the last of the trail.
    const entry = this.entries()[position] as BreadcrumbEntry;
    const address = entryAddress(entry, this.base(), pageAddress());
    return this.navigateBack(address, false, position + 1);
  }

  /**
   * Opens the page anew. On the learner's side an empty stop comes between, since pages that stay
   * alive above their children would show what they showed before.
   */
  private async navigateBack(
    target: readonly string[],
    isDirect = false,
    keptEntries = 0,
  ): Promise<void> {
    if (!isDirect && pageSide() === 'user') {
      const stop = ['/', this.tenancy.currentDomainModel, 'clearhistory'];
      // The stop leaves the address bar alone. As the trail is cut only after it, someone who
      // chooses to stay keeps the trail whole.
      const hasLeft = await this.router.navigate(stop, { skipLocationChange: true, info: wayBack });
      if (!hasLeft) return; // the page asked to stay, or another way was taken
    }
    // Before the navigation, so that the page being opened meets a trail that is already cut.
    if (isDirect) this.trail.clearAll();
    else this.trail.keepFirst(keptEntries);
    await this.router.navigate(['/', ...target], { info: wayBack });
    if (!isDirect) this.trail.changeBreadCrumb(`/${target.join('/')}`);
  }

  private async onBackButton(): Promise<void> {
    // A page can take the button for itself by setting isGoback to false, and an open search uses
    // up the press.
    if (!this.trail.isGoback || closeSearch(this.events)) return;
    // When this flag is set the trail is passed over: the press leads straight to the only module
    // or to the start page of the side, and no entries are kept.
    if (localStorage.getItem('islaunchfromextmodule') !== 'true') {
      await this.goback();
    } else if (this.hasOneModule()) {
      await this.navigateBack(this.onlyModule());
    } else {
      await this.navigateBack(pageSide() === 'admin' ? ['admin'] : [this.base(), 'index']);
    }
  }

  /**
   * Lets the router write the address, so that rootLink() and here() can be compared as strings in
   * goback().
   */
  private written(address: readonly string[]): string {
    return this.router.createUrlTree(['/', ...address]).toString();
  }

  private here(): string {
    return this.written(words(pageAddress()));
  }

  private base(): string {
    return pageSide() === 'admin' ? 'admin' : this.tenancy.currentDomainModel;
  }

  private hasOneModule(): boolean {
    return this.tenancy.isCompleteVersion === 'no';
  }

  private onlyModule(): string[] {
    // Falls back to the index page while no module is active.
    return [this.tenancy.currentDomainModel, this.tenancy.activeModuleName || 'index'];
  }

  /** A tenant with a single topic has no page above its list. */
  private isFixed(): boolean {
    // Only with exactly one entry: from a page deeper down, Back still leads up to the list.
    const { topicStructure } = this.tenancy;
    const hasOneTopic = topicStructure === 'Single Topic Multiple LI';
    return this.hasOneModule() && hasOneTopic && this.entries().length === 1;
  }
}
