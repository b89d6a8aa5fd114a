import { Component, computed, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { MultiTenancy } from '#core/multi-tenancy';
import { AlertComponent } from '#ui/alert/alert.component';
import { BreadcrumbsComponent } from '#ui/breadcrumbs/breadcrumbs.component';
import { FooterComponent } from '../footer/footer.component';
import { AsideNavComponent } from '../menu/aside-nav.component';
import { FrameState } from './frame-state';
import { PageTurns } from './page-turns';
import { ScrollTopComponent } from './scroll-top.component';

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
  ],
  host: {
    class: 'm-grid__item m-grid__item--fluid m-grid m-grid--ver-desktop m-grid--desktop m-body',
  },
})
export class LayoutBodyComponent {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly pageTurns = inject(PageTurns);
  protected readonly frame = inject(FrameState);

  /** Tenants with a single module have no menu, nor have visitors who aren't signed in. */
  protected readonly hasMenu = computed(() => {
    this.pageTurns.address();
    const isWhole = this.multiTenancy.isCompleteVersion !== 'no' || this.frame.isAdmin();
    return isWhole && this.appSessionObject.isSignedIn();
  });
}
