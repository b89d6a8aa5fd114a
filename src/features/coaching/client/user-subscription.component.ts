/*
 * Shows packages in three stages: the introduction with the client's own subscription, the choice
 * of a package, and its details. The visible ids in panels decide which sections exist, and each
 * step replaces them and then moves the focus to the new heading. The details also need the chosen
 * package, so that one is set before the last step.
 */
import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import type { CoachingPackage } from '../packages/coaching-packages';
import { PackageFacts } from '../packages/package-facts';
import { PackageChoice } from './package-choice';
import { panelSteps } from './panel-steps';

/** The page with the packages for clients. They can't be bought here, and the page says so. */
@Component({
  selector: 'app-user-subscription',
  template: `
    <a appLink="/quenby/coach">{{ 'BACK' | translate }}</a>
    <h1>{{ 'SUBSCRIPTION' | translate }}</h1>
    @if (panels.shown().includes('firstTimeLogin')) {
      <section id="firstTimeLogin">
        <h2 tabindex="-1">{{ 'SUBSCRIPTION_FIRST' | translate }}</h2>
        <p>{{ 'SUBSCRIPTION_FIRST_TEXT' | translate }}</p>
      </section>
    }
    @if (panels.shown().includes('subscription')) {
      <section id="subscription">
        <h2 tabindex="-1">{{ 'SUBSCRIPTION_OWN' | translate }}</h2>
        <p>{{ 'SUBSCRIPTION_OWN_TEXT' | translate }}</p>
        <button class="ant-btn ant-btn-primary" type="button" (click)="choosePackage()">
          {{ 'SEE_PACKAGES' | translate }}
        </button>
      </section>
    }
    @if (panels.shown().includes('selectPackage')) {
      <section id="selectPackage">
        <h2 tabindex="-1">{{ 'CHOOSE_PACKAGE' | translate }}</h2>
        <app-package-choice (chosen)="showPackageDetail($event)" />
      </section>
    }
    @if (panels.shown().includes('packageDetail') && chosen(); as one) {
      <section id="packageDetail">
        <h2 tabindex="-1">{{ one.packagename | translate }}</h2>
        <app-package-facts [package]="one" />
        <p>{{ 'SUBSCRIBE_BY_OFFICE' | translate }}</p>
      </section>
    }
  `,
  imports: [PackageChoice, PackageFacts, PageLink, TranslatePipe],
})
export class UserSubscriptionComponent extends BaseComponent {
  protected readonly page = openPage('UserSubscriptionComponent', { menuRights: false });
  /**
   * These ids must match both the includes() tests and the section ids in the template, since the
   * focus is set through a selector such as "#selectPackage h2".
   */
  protected readonly panels = panelSteps('firstTimeLogin', 'subscription');
  /**
   * While it is undefined, the detail section stays away even if its id is among the visible ones.
   */
  protected readonly chosen = signal<CoachingPackage | undefined>(undefined);

  /**
   * Both first panels go at once: the ids change from ["firstTimeLogin", "subscription"] to
   * ["selectPackage"]. Were one left out of the hidden ids, it would stay above the choice.
   */
  protected choosePackage(): void {
    this.panels.step(['firstTimeLogin', 'subscription'], 'selectPackage');
  }

  /**
   * Ends the chain, as the detail section has no button that leads on or back to the choice.
   */
  protected showPackageDetail(one: CoachingPackage): void {
    this.chosen.set(one);
    this.panels.step(['selectPackage'], 'packageDetail');
  }
}
