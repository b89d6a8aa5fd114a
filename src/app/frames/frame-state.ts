import { computed, DOCUMENT, effect, inject, Service, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { pageSide } from '#core/page-address';
import { type FrameProfile, learnerFrame } from './frame-profile';

type PopOver = 'notifications' | 'account' | 'search' | null;

/**
 * Holds which parts of the frame are open or folded, and shows that as classes of the body, which
 * tenants' stylesheets use.
 */
@Service()
export class FrameState {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly body = inject(DOCUMENT).body;
  private readonly device = inject(Device);

  readonly profile = signal(learnerFrame);
  readonly side = signal<'admin' | 'user'>(pageSide());
  readonly isAdmin = computed(() => this.side() === 'admin');
  /** The menu slid in, on narrow screens. */
  readonly isMenuOpen = signal(false);
  /** The menu folded to its icons, on wide screens. */
  readonly isMinimized = signal(false);
  readonly popOver = signal<PopOver>(null);
  /** True while a picture of the page is taken, which leaves out the header. */
  readonly isPictured = signal(false);

  private width = innerWidth;

  constructor() {
    effect(() => {
      const { classList } = this.body;
      classList.toggle('m-aside-left--on', this.isMenuOpen());
      classList.toggle('m-aside-left--minimize', this.isMinimized());
      classList.toggle('m-brand--minimize', this.isMinimized());
    });
    effect((end) => {
      if (!this.isMenuOpen() && !this.popOver()) return;
      end(this.device.onBack(1800, () => this.closeAll())); // before the pages, after dialogs
    });
  }

  begin(profile: FrameProfile): void {
    this.profile.set(profile);
    this.isMinimized.set(profile.beginsFolded);
    this.foldIfWanted();
  }

  /** On narrow screens the menu slides in, on wide ones it unfolds. */
  menuOpen(): void {
    if (matchMedia('(max-width: 1023px)').matches) {
      this.isMenuOpen.update((isOpen) => !isOpen);
      this.popOver.set(null);
      return;
    }
    this.isMinimized.update((isMinimized) => !isMinimized);
  }

  /** Folds the menu on each new page, if the tenant's settings say so. */
  foldIfWanted(): void {
    if (this.profile().edition === 'b2c' || this.device.isPhone) return;
    const { rbtLeftMenuToggle } = this.appSessionObject.readSettings('rbtLeftMenuToggle');
    if (rbtLeftMenuToggle === 'Closed') this.isMinimized.set(true);
  }

  /** Called when the window changes its size: the portal's menu folds with each new width. */
  fitWidth(): void {
    const isNew = innerWidth !== this.width; // a phone's keyboard changes only the height
    this.width = innerWidth;
    if (!isNew || this.profile().edition !== 'b2c') return;
    this.isMenuOpen.set(false);
    this.isMinimized.set(true);
  }

  toggle(popOver: PopOver): void {
    this.popOver.update((open) => (open === popOver ? null : popOver));
  }

  closeAll(): void {
    this.isMenuOpen.set(false);
    this.popOver.set(null);
  }
}
