import { Component, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type ConfirmUser, ExternalLogin } from './external-login';

/**
 * Buttons to sign in with accounts of other services. Their code is loaded when the pointer is
 * near.
 */
@Component({
  selector: 'app-outside-accounts',
  template: `
    <div #buttons id="signinbuttongrp">
      @if (!isExtScreenVisible()) {
        @for (name of providers(); track name) {
          <button class="ant-btn ant-btn-lg" type="button" (click)="attempt.set({ name })">
            {{ 'SIGN_IN_BY' | translate: { name } }}
          </button>
        }
      }
    </div>
    @defer (when attempt(); prefetch on hover(buttons)) {
      @if (attempt(); as attempt) {
        <app-external-login
          [attempt]="attempt"
          [confirm]="confirm()"
          [(isExtScreenVisible)]="isExtScreenVisible"
        />
      }
    }
  `,
  imports: [ExternalLogin, TranslatePipe],
})
export class OutsideAccounts {
  /** The names of the other services, as in the tenant's settings. */
  readonly providers = input.required<readonly string[]>();
  readonly confirm = input.required<ConfirmUser>();
  /** Whether the form is shown that links such an account to one of this service. */
  readonly isExtScreenVisible = model(false);

  /** The service whose button was clicked. Each click sets a new object. */
  protected readonly attempt = signal<{ readonly name: string } | undefined>(undefined);
}
