/*
 * Lets a learner accept the undertaking and then offers the way back. The course id in the address
 * decides where that leads: to the course if the store knows it among the learner's own, otherwise
 * to the list of courses. The record is asked for once as the page opens; accepting it swaps the
 * button for the thanks and the link.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import { CourseListStore } from '#data/courses/course-list-store';
import { LearningLink } from '#data/learning-link';
import { AlertComponent } from '#ui/alert/alert.component';
import { PageLink } from '#ui/page-link';
import { UndertakingService } from './undertaking.service';

/** The page with the undertaking that some courses want learners to accept. */
@Component({
  selector: 'app-undertaking-component',
  template: `
    <main class="undertaking">
      <app-alert />
      <h1>{{ 'UNDERTAKING' | translate }}</h1>
      @if (isUndertakingDone()) {
        <p>{{ 'UNDERTAKING_DONE' | translate }}</p>
        <a class="ant-btn ant-btn-primary" [appLink]="wayBack">
          {{ (course ? 'TO_THE_COURSE' : 'TO_MY_COURSES') | translate }}
        </a>
      } @else {
        <p>{{ 'UNDERTAKING_TEXT' | translate }}</p>
        <button
          class="ant-btn ant-btn-primary"
          type="button"
          [disabled]="page.busy()"
          (click)="setUndertakingData()"
        >
          {{ 'GIVE_UNDERTAKING' | translate }}
        </button>
      }
    </main>
  `,
  styles: `
    .undertaking {
      display: grid;
      gap: 1.25rem;
      justify-items: start;
      max-width: 36rem;
      margin: 12vh auto;
      padding: 0 1.5rem;
    }
  `,
  imports: [AlertComponent, PageLink, TranslatePipe],
})
export class UndertakingComponent extends BaseComponent {
  private readonly undertakingService = inject(UndertakingService);

  protected readonly page = openPage('undertaking');
  /** The id of the course; 0 if the running course has led here. */
  private readonly courseId = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['courseID'] as string | undefined,
  );
  /**
   * Undefined if the id fits none of the learner's own courses. The link below and its label both
   * go by this, so they agree, and these fields must stay in this order because each reads the one
   * before.
   */
  protected readonly course = inject(CourseListStore).course(this.courseId, 'own');
  protected readonly wayBack = this.course
    ? inject(LearningLink).course(this.courseId, this.course.topicId).address
    : this._base._navigation.addressOf(['elearn']);
  protected readonly isUndertakingDone = signal(false);

  constructor() {
    super();
    const [title, address] = [injectSay()('UNDERTAKING'), '/undertaking'];
    const trail = this._base._breadCrumbService;
    trail.add(title, address, title, title, 'breadCrumb_undertaking', true, true);
    // A constructor can't wait, so the page shows at once and the loading goes on beside it.
    void this.getUndertakingData();
  }

  /** Loads the server's record of the undertaking. Its text is fixed, so only a failure matters. */
  private async getUndertakingData(): Promise<void> {
    const place = ['undertaking', 'Get undertaking data', 'getUndertakingData'] as const;
    const { domainID } = this.page.visitor;
    // Passed as a function, so that the request begins within "run" and its failure is handled
    // there.
    const ask = () => firstValueFrom(this.undertakingService.getUndertaking(domainID));
    await this.page.run(place, ask, { quiet: true });
  }

  protected async setUndertakingData(): Promise<void> {
    const place = ['undertaking', 'Set undertaking data', 'setUndertakingData'] as const;
    await this.page.run(place, async () => {
      await whenDone(this.undertakingService.setUndertaking());
      // Set only after the server has answered: if the sending fails, this is skipped and the
      // button stays for another try.
      this.isUndertakingDone.set(true);
    });
  }
}
