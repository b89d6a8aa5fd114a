import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '#core/api.service';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageExit } from '#core/page-address';
import { environment } from '#protocol/environment';
import { queryText } from '#protocol/query-text';
import { mailconfirmation } from '#protocol/sign-in/paths';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PlainFrame } from '#ui/plain-frame/plain-frame';

/** Where the link in the mail to new users leads: their address is confirmed. */
@Component({
  selector: 'app-mailconfirmation',
  template: `
    <app-plain-frame title="MAIL_CONFIRMATION">
      @switch (state()) {
        @case ('failed') {
          <app-load-failed text="MAIL_NOT_CONFIRMED" (retry)="confirm()" />
        }
        @case ('done') {
          <p>{{ 'MAIL_CONFIRMED' | translate }}</p>
        }
        @default {
          <p>{{ 'Please Wait' | translate }}</p>
        }
      }
    </app-plain-frame>
  `,
  imports: [LoadFailed, PlainFrame, TranslatePipe],
})
export class MailConfirmationComponent extends BaseComponent {
  private readonly apiService = inject(ApiService);
  private readonly exit = inject(PageExit);
  private readonly rowGUID = inject(ActivatedRoute).snapshot.paramMap.get('userid') ?? '';

  protected readonly page = openPage('mailconfirmation');
  protected readonly state = signal<'waiting' | 'done' | 'failed'>('waiting');

  constructor() {
    super();
    localStorage.setItem('LMSver', environment.version);
    void this.confirm();
  }

  /** The request changes data, so it is repeated only when the user asks for it. */
  protected confirm(): Promise<void> {
    this.state.set('waiting');
    return this.page.run(
      'activeUser',
      async () => {
        const address = queryText(mailconfirmation.userid, { RowGUID: this.rowGUID });
        try {
          await firstValueFrom(this.apiService.get(address));
        } catch (error) {
          this.state.set('failed');
          throw error;
        }
        this.state.set('done');
        this.page.after(3000, () => this.exit.leave(this.page.visitor.domainUrl || '/'));
      },
      { quiet: true },
    );
  }
}
