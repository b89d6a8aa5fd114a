/*
 * Shows the registration form that the tenant's rows describe and checks it without sending the
 * details. The rows load first, then the form appears, with a retry for each list of choices that
 * failed. The button stays disabled until the form is complete. Pressing it only sets a signal,
 * and the template then shows the note about the office for as long as the details remain
 * complete.
 */
import { Component, inject, signal } from '@angular/core';
import { FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import { ConfiguredForm } from '#ui/configured-form/configured-form';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { accountForm } from './account-form';
import { CoachingAuthenticationService } from './coaching-authentication.service';

/** The registration form for clients. No service takes registrations yet, and the page says so. */
@Component({
  selector: 'app-registration-process',
  template: `
    <a appLink="/quenby/splash">{{ 'BACK' | translate }}</a>
    <h1>{{ 'COACHING_REGISTER' | translate }}</h1>
    <p>{{ 'COACHING_REGISTER_TEXT' | translate }}</p>
    @if (!account.rows.isReady()) {
      <app-waiting [of]="account.rows" />
    } @else {
      <form class="ant-form ant-form-vertical" [formRoot]="account.form.tree">
        <app-configured-form
          [fields]="account.fields()"
          [form]="account.form"
          [isShown]="isShown"
          [lists]="account.lists()"
        />
        @for (name of account.failedLists(); track name) {
          <p role="alert">
            {{ 'LIST_FAILED' | translate: { name } }}
            <button class="ant-btn ant-btn-sm" type="button" (click)="account.retry(name)">
              {{ 'Try again' | translate }}
            </button>
          </p>
        }
        <div class="ways">
          <button class="ant-btn ant-btn-lg" [disabled]="!account.isComplete()">
            {{ 'COACHING_CHECK_DETAILS' | translate }}
          </button>
        </div>
        @if (enableRegisterBtn() && account.isComplete()) {
          <p role="status">{{ 'COACHING_REGISTER_BY_OFFICE' | translate }}</p>
        }
      </form>
    }
  `,
  imports: [ConfiguredForm, FormRoot, PageLink, TranslatePipe, Waiting],
})
export class RegistrationProcessComponent extends BaseComponent {
  protected readonly page = openPage('RegistrationProcessComponent', { menuRights: false });
  /**
   * The callback reads enableRegisterBtn, which is initialised only after this field, so it must
   * not run before the component is built. The arrow function puts that off until the form is
   * submitted.
   */
  protected readonly account = accountForm(
    this.page,
    inject(CoachingAuthenticationService),
    'REGISTRATION',
    () => this.sendOTP(),
  );
  /**
   * Set by the first press and not reset afterwards. The template therefore also asks isComplete,
   * so the note disappears when a field becomes invalid and returns without another press once it
   * is right again.
   */
  protected readonly enableRegisterBtn = signal(false);
  /**
   * Whether a field shows. One for a code that is sent to another field doesn't, since no codes are
   * sent here.
   */
  protected readonly isShown = (field: UserFieldDefinition) =>
    field.enableRequired || !field.visible;

  /** Shows how the registration would go on. Nothing is sent. */
  private sendOTP(): Promise<void> {
    this.enableRegisterBtn.set(true);
    return Promise.resolve();
  }
}
