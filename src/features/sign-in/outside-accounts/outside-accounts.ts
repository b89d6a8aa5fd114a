import { Component, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type ConfirmUser, ExternalLogin } from './external-login';

/** Buttons for accounts of other services. What they take loads for those who come near. */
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
  /** Their names, as the tenant's settings have them. */
  readonly providers = input.required<readonly string[]>();
  readonly confirm = input.required<ConfirmUser>();
  /** Whether an account of the service is asked for, to link the other one to. */
  readonly isExtScreenVisible = model(false);

  /** Another one with each click. */
  protected readonly attempt = signal<{ readonly name: string } | undefined>(undefined);
}
