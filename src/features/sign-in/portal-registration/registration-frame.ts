import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import { CodeStep } from '../passwords/steps/code-step';
import { type Sender, SpeakUp } from './speak-up';

/**
 * The parts around a registration form: the link to the sign-in, the form for the code, and a
 * message to the tenant.
 */
@Component({
  selector: 'app-registration-frame',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ heading() | translate }}</h1>
        <p>
          {{ 'REGISTERED_ALREADY' | translate }}
          <a appLink="/b2chome">{{ 'SIGN_IN' | translate }}</a>
        </p>
      </div>
    </div>
    <ng-content />
    @if (isCodeSent()) {
      <div class="narrow">
        <app-code-step
          [isBusy]="page().busy()"
          (entered)="entered.emit($event)"
          (resend)="resend.emit()"
        />
      </div>
    }
    <app-speak-up [component]="component()" [known]="sender()" />
  `,
  imports: [CodeStep, PageLink, SpeakUp, TranslatePipe],
})
export class RegistrationFrame {
  readonly heading = input.required<string>();
  readonly page = input.required<PageVisit>();
  /** The component's name in the error log. */
  readonly component = input.required<string>();
  readonly sender = input.required<Sender>();
  readonly isCodeSent = input.required<boolean>();
  readonly entered = output<string>();
  readonly resend = output();
}
