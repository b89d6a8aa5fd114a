import { inject, Service, signal, untracked } from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  Router,
} from '@angular/router';
import { type Observable, Subject } from 'rxjs';
import { decoded } from '#protocol/decoded';
import { pageAddress } from './page-address';
import { injectSay } from './say';
import { storeTrail } from './stored-trails';

export interface BreadcrumbEntry {
  /** The entry's text, which isn't translated here. No other entry of the trail has the same. */
  readonly label: string;
  readonly params: unknown;
  /** A whole address when it begins with "/", else one below the module or the page above. */
  readonly url: string;
  readonly title: string;
  readonly rootmodule: string;
  readonly iconclass: string;
  /** A module's first page: it gives title and icon and is no step of the trail. */
  readonly isRoot: boolean;
}

/** The trail of the pages that led here. */
@Service()
export class BreadcrumbService {
  private readonly say = injectSay();
  private readonly trail = signal<readonly BreadcrumbEntry[]>([]);
  private readonly start = signal<BreadcrumbEntry | null>(null);
  private readonly shown = signal(false);
  private readonly rootAsked = new Subject<readonly BreadcrumbEntry[]>();
  private readonly moved = new Subject<string>();
  /** Brings back the trail as it was before the user set out for another page, in case he stays. */
  private restore: (() => void) | undefined;

  /** False while a page handles the phone's back button itself. */
  isGoback = true;
  /** Whether the page shows a trail of its own in place of this one. */
  readonly isReplaced = signal(false);
  /** Set while a form or the like covers its page: the way back then leads out of that. */
  readonly inside = signal<(() => void) | undefined>(undefined);
  /** The address of the page that the administration's menu has opened last. */
  readonly entryPage = signal('');
  /** The first page of the module that the trail belongs to. */
  readonly module = this.start.asReadonly();
  readonly isShown = this.shown.asReadonly();

  constructor() {
    inject(Router).events.subscribe((step) => {
      // The page has asked about unsaved input, and the user stays.
      const isRefused =
        step instanceof NavigationCancel && step.code === NavigationCancellationCode.GuardRejected;
      if (isRefused) this.restore?.();
      if (isRefused || step instanceof NavigationEnd) this.restore = undefined;
    });
  }

  get breadcrumbs(): readonly BreadcrumbEntry[] {
    return this.trail();
  }

  /** A module's first page begins a new trail, deeper pages continue it. */
  add(
    label: string,
    url: string,
    title: string,
    rootmodule: string,
    iconclass: string,
    reset = false,
    isRoot = false,
    params: unknown = '',
  ): void {
    this.restore = undefined;
    const trail = reset ? [] : [...this.trail()];
    const isKnown = trail.some((entry) => entry.label.toLowerCase() === label.toLowerCase());
    if (!isKnown) {
      trail.push({ label, params, url: decoded(url), title, rootmodule, iconclass, isRoot });
    }
    storeTrail(trail);
    const [first] = trail;
    if (first?.isRoot) this.start.set(first);
    this.trail.set(first?.isRoot ? [] : trail);
    this.show(localStorage.getItem('islaunchfromextmodule') !== 'true');
  }

  /**
   * Continues the trail by a page that another page has opened; that one stays the way back.
   * Takes the key of its name.
   */
  addBelow(name: string): void {
    const module = this.start();
    const address = pageAddress().replace(/^\/[^/]+/, ''); // without "admin" or the business model
    if (module) this.add(this.say(name), address, module.title, module.rootmodule, '');
  }

  /** Pages of other modules hide the trail while they are open. */
  show(isShown: boolean): void {
    this.shown.set(isShown);
  }

  clearAll(): void {
    this.remember();
    this.trail.set([]);
    this.start.set(null);
    this.show(false);
  }

  removeLastItem(): void {
    this.trail.update((trail) => trail.slice(0, -1));
  }

  /** Shortens the trail to its first entries, when the user goes back to the last of these. */
  keepFirst(count: number): void {
    this.remember();
    this.trail.update((trail) => trail.slice(0, count));
  }

  private remember(): void {
    const [trail, start, isShown] = untracked(() => [this.trail(), this.start(), this.shown()]);
    this.restore ??= () => {
      this.trail.set(trail);
      this.start.set(start);
      this.shown.set(isShown);
    };
  }

  /** The user wants to go back to the module's first page; the trail's component leads there. */
  goToRoot(): void {
    this.rootAsked.next(this.trail());
  }

  watchToRoot(): Observable<readonly BreadcrumbEntry[]> {
    return this.rootAsked;
  }

  /** Tells that one went back along the trail, and where to. */
  changeBreadCrumb(address: string): void {
    this.moved.next(address);
  }

  onBreadCrumbChange(): Observable<string> {
    return this.moved;
  }
}
