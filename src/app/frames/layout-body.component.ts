/*
 * Lays out the side menu, the trail, alerts and the footer around the outlet in which the pages
 * change. PageTurns gives the current address, and both computed values follow it: one decides
 * whether there is a menu, the other starts the fade of a new page. Since this component stays
 * while pages change, such state must be renewed by the address and not by its creation.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { MultiTenancy } from '#core/multi-tenancy';
import { environment } from '#protocol/environment';
import { AlertComponent } from '#ui/alert/alert.component';
import { BreadcrumbsComponent } from '#ui/breadcrumbs/breadcrumbs.component';
import { FooterComponent } from '../footer/footer.component';
import { AsideNavComponent } from '../menu/aside-nav.component';
import { FrameState } from './frame-state';
import { PageBodyComponent } from './page-body.component';
import { PageTurns } from './page-turns';
import { ScrollTopComponent } from './scroll-top.component';
import { TooltipsComponent } from './tooltips.component';

/** Side menu and sheet; the page lies on the sheet. */
@Component({
  selector: 'app-layout-body',
  templateUrl: './layout-body.component.html',
  imports: [
    AlertComponent,
    AsideNavComponent,
    BreadcrumbsComponent,
    FooterComponent,
    RouterOutlet,
    ScrollTopComponent,
    TooltipsComponent,
  ],
})
export class LayoutBodyComponent extends PageBodyComponent {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly pageTurns = inject(PageTurns);
  protected readonly frame = inject(FrameState);

  /** Tenants with a single module have no menu, nor have visitors who aren't signed in. */
  protected readonly hasMenu = computed(() => {
    // The value isn't used; reading it makes the menu be decided anew with each address.
    this.pageTurns.address();
    // A sandbox with the 'business' edition therefore shows its menu to administrators only, while
    // the portal's sandbox keeps it.
    const isBare = environment.isSandbox && this.frame.profile().edition !== 'b2c';
    const isSingle = isBare || this.multiTenancy.isCompleteVersion === 'no';
    return this.appSessionObject.isSignedIn() && (this.frame.isAdmin() || !isSingle);
  });
  /** True while a page fades in. */
  protected readonly isNew = linkedSignal({
    source: this.pageTurns.address,
    // Each new address sets this back to true, even after something has written false to it.
    computation: () => true,
  });
}
