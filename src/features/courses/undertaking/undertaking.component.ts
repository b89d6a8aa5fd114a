import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { AlertComponent } from '#ui/alert/alert.component';
import { PageLink } from '#ui/page-link';
import { UndertakingService } from './undertaking.service';

/** Where a learner gives the undertaking that a course asks for. */
@Component({
  selector: 'app-undertaking-component',
  template: `
    <main class="undertaking">
      <app-alert />
      <h1>{{ 'UNDERTAKING' | translate }}</h1>
      @if (isUndertakingDone()) {
        <p>{{ 'UNDERTAKING_DONE' | translate }}</p>
        <a nz-button nzType="primary" [appLink]="courses">{{ 'TO_MY_COURSES' | translate }}</a>
      } @else {
        <p>{{ 'UNDERTAKING_TEXT' | translate }}</p>
        <button
          nz-button
          nzType="primary"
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
  imports: [AlertComponent, NzButtonModule, PageLink, TranslatePipe],
})
export class UndertakingComponent extends BaseComponent {
  private readonly undertakingService = inject(UndertakingService);

  protected readonly page = openPage('undertaking');
  protected readonly isUndertakingDone = signal(false);
  protected readonly courses = this._base._navigation.addressOf(['elearn']);

  constructor() {
    super();
    const [title, address] = [injectSay()('UNDERTAKING'), '/undertaking'];
    const trail = this._base._breadCrumbService;
    trail.add(title, address, title, title, 'breadCrumb_undertaking', true, true);
  }

  protected async setUndertakingData(): Promise<void> {
    await this.page.run('setUndertakingData', async () => {
      await firstValueFrom(this.undertakingService.setUndertaking());
      this.isUndertakingDone.set(true);
    });
  }
}
