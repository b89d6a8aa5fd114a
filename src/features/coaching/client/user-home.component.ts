/*
 * Leads through a fixed chain of panels: introduction, packages, package details, questions,
 * coaches, coach details and chat. Each handler names the panels to hide and the one to show next,
 * and panelSteps keeps the list of visible ids and moves the focus. The chosen package is the only
 * other state.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import type { CoachingPackage } from '../packages/coaching-packages';
import { PackageFacts } from '../packages/package-facts';
import { PackageChoice } from './package-choice';
import { panelSteps } from './panel-steps';

/**
 * The page that explains the way to a coach, step by step. Nothing is sent, and the last step has
 * links to the real pages.
 */
@Component({
  selector: 'app-user-home',
  templateUrl: './user-home.component.html',
  imports: [PackageChoice, PackageFacts, PageLink, TranslatePipe],
})
export class UserHomeComponent extends BaseComponent {
  protected readonly page = openPage('UserHomeComponent', { menuRights: false });
  /**
   * The first two panels show together, which is why choosePackage() has to hide both.
   */
  protected readonly panels = panelSteps('firstTimeLogin', 'subscription');
  protected readonly chosen = signal<CoachingPackage | undefined>(undefined);

  constructor() {
    super();
    // The handler does nothing when it is called. What onBack() returns runs when the page is
    // destroyed, so the registration is tied to the page's life.
    inject(DestroyRef).onDestroy(inject(Device).onBack(9999, () => undefined));
  }

  protected choosePackage(): void {
    this.panels.step(['firstTimeLogin', 'subscription'], 'selectPackage');
  }

  /**
   * The package is set before the step, so that it is known when the detail panel is drawn.
   */
  protected showPackageDetail(one: CoachingPackage): void {
    this.chosen.set(one);
    this.panels.step(['selectPackage'], 'packageDetail');
  }

  protected showQuestions(): void {
    this.panels.step(['packageDetail'], 'questions');
  }

  protected selectCoach(): void {
    this.panels.step(['questions'], 'selectCoach');
  }

  protected showCoachDetails(): void {
    this.panels.step(['selectCoach'], 'coachDetails');
  }

  /**
   * The last step: the visible ids go from ["coachDetails"] to ["chatHeader"], and no handler here
   * leads on from there.
   */
  protected showChatScreen(): void {
    this.panels.step(['coachDetails'], 'chatHeader');
  }
}
