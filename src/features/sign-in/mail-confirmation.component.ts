import { Component, inject, Service, signal } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { BaseService } from '#core/base.service';
import { openPage } from '#core/open-page';
import { PageExit } from '#core/page-address';
import { environment } from '#protocol/environment';
import { queryText } from '#protocol/query-text';
import { checkTaken } from '#protocol/says-no';
import { mailconfirmation } from '#protocol/sign-in/paths';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PlainFrame } from '#ui/plain-frame/plain-frame';

@Service()
class MailConfirmationService extends BaseService {
  /** Confirms the e-mail address that belongs to the id from the link. */
  activeUser(RowGUID: string): Observable<unknown> {
    return this.api.getAsVisitor(queryText(mailconfirmation.userid, { RowGUID }));
  }
}

/** The page for the link in the mail to new users. It confirms their e-mail address. */
@Component({
  selector: 'app-mailconfirmation',
  template: `
    <app-plain-frame title="MAIL_CONFIRMATION">
      @switch (state()) {
        @case ('failed') {
          <app-load-failed text="MAIL_NOT_CONFIRMED" (retry)="confirm()" />
          <a class="ant-btn ant-btn-text" routerLink="/login">
            {{ 'BACK_TO_SIGN_IN' | translate }}
          </a>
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
  imports: [LoadFailed, PlainFrame, RouterLink, TranslatePipe],
})
export class MailConfirmationComponent extends BaseComponent {
  private readonly exit = inject(PageExit);
  private readonly _MailConfirmationService = inject(MailConfirmationService);
  private readonly rowGUID = inject(ActivatedRoute).snapshot.paramMap.get('userid') ?? '';

  protected readonly page = openPage('mailconfirmation');
  protected readonly state = signal<'waiting' | 'done' | 'failed'>('waiting');

  constructor() {
    super();
    localStorage.setItem('LMSver', environment.version);
    void this.confirm();
  }

  /** Not repeated by itself after a failure, since the request changes data. */
  protected confirm(): Promise<void> {
    this.state.set('waiting');
    return this.page.run(
      'activeUser',
      async () => {
        try {
          const request = this._MailConfirmationService.activeUser(this.rowGUID);
          // If the link is opened again, the address is confirmed, too.
          checkTaken(await firstValueFrom(request));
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
