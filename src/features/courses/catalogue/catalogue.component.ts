/*
 * Shows three tabs above a router outlet and sends a bare catalogue address on to the first tab.
 * The tenant's prefix, read once at creation, goes into the tab links, the check for the active
 * tab and the check for the bare address. An effect follows the signal from followTop, so the
 * redirect is considered each time that signal turns true.
 */
import { Component, effect, inject, untracked } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { MultiTenancy } from '#core/multi-tenancy';
import { followTop } from '#core/on-top';
import { pageAddress } from '#core/page-address';
import { PageLink } from '#ui/page-link';

/** The catalogue of learning that isn't assigned, with a tab for each kind that has pages. */
@Component({
  selector: 'app-index-catalogue',
  template: `
    <nav class="tabs" [attr.aria-label]="'CATALOGUE' | translate">
      @for (tab of tabs; track tab.path) {
        <a
          [class]="getActiveClass('/catalogue/' + tab.path)"
          [appLink]="currentDomainModel + '/catalogue/' + tab.path"
        >
          {{ tab.text | translate }}
        </a>
      }
    </nav>
    <router-outlet />
  `,
  imports: [PageLink, RouterOutlet, TranslatePipe],
})
export class CatalogueComponent extends BaseComponent {
  private readonly isOnTop = followTop();
  protected readonly currentDomainModel = `/${inject(MultiTenancy).currentDomainModel}`;
  protected readonly tabs = [
    { path: 'elearn', text: 'ELEARN' },
    { path: 'assess', text: 'ASSESS' },
    { path: 'learningpath', text: 'LEARNINGPATHS' },
  ];

  constructor() {
    super();
    effect(() => {
      // Untracked, so that no signal read during the navigation can make this effect run again.
      if (this.isOnTop()) untracked(() => this.openFirst());
    });
  }

  protected getActiveClass(path: string): string {
    const active = this._base._commonService.getActiveClass(this.currentDomainModel.slice(1), path);
    return `${active} nav-link m-tabs__link show`;
  }

  private openFirst(): void {
    // A query or a deeper path keeps its address: "/catalogue" after the prefix leads to elearn,
    // "/catalogue/assess" stays.
    const isBare = pageAddress() === `${this.currentDomainModel}/catalogue` && !location.search;
    if (isBare) void this._base._navigation.navigate(['catalogue', 'elearn']);
  }
}
