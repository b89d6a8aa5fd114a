/*
 * Takes a new password twice, and the present one if asked, and emits them through `chosen` when
 * the rules hold. The tenant's settings supply the validator, the PIN mode and the policy text.
 * `asksCurrent` drives several parts together: the extra row, its required rule and the ids of
 * fields and icons. Nothing is saved here; the parent acts on the event and shows progress through
 * `isBusy`.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { form, FormRoot, pattern, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { isOn } from '#protocol/is-on';
import { showFirstFault } from '#ui/form-row/first-fault';
import { focusFirstField } from '#ui/form-row/first-field';
import { SecretRow } from '#ui/form-row/secret-row';
import { passwordRule, policyTexts } from '../password-rules';

export interface NewPassword {
  /** The present password, or "" if it wasn't asked for. */
  readonly current: string;
  /**
   * Has passed the tenant's rule and equals the repeated entry by the time it is emitted.
   */
  readonly fresh: string;
}

/**
 * The form for a new password, which is typed twice. If needed, it also asks for the present one.
 */
@Component({
  selector: 'app-password-step',
  template: `
    <form class="ant-form ant-form-vertical" [formRoot]="form">
      <!-- Password managers store the new password under this name. -->
      <div class="ant-form-item">
        <div class="ant-form-item-label">
          <label for="username">{{
            settings.txtLoginUsernameText || 'Username / Email ID' | translate
          }}</label>
        </div>
        <input
          class="ant-input ant-input-lg"
          id="username"
          autocomplete="username"
          readonly
          [value]="name()"
        />
      </div>
      @if (asksCurrent()) {
        <app-secret-row
          autocomplete="current-password"
          for="currentPWD"
          label="CURRENT_PASSWORD"
          [field]="form.current"
          [iconIds]="['pwd_show', 'pwd_hide']"
          [isPin]="isPin"
        />
      }
      @if (policy().length) {
        <p [id]="fresh() + '-hint'">
          @for (text of policy(); track text) {
            {{ text | translate }}{{ $last ? '' : ', ' }}
          }
        </p>
      }
      <app-secret-row
        autocomplete="new-password"
        label="NEW_PASSWORD"
        [field]="form.fresh"
        [for]="fresh()"
        [iconIds]="
          asksCurrent() ? ['pwd_show1', 'pwd_hide1'] : ['show_icon_forget', 'hide_icon_forget']
        "
        [isPin]="isPin"
      />
      <app-secret-row
        autocomplete="new-password"
        label="REPEAT_PASSWORD"
        [field]="form.repeated"
        [for]="asksCurrent() ? 'ConfirmNewPWD' : 'confirm'"
        [iconIds]="
          asksCurrent() ? ['pwd_show2', 'pwd_hide2'] : ['show_icon_forget1', 'hide_icon_forget1']
        "
        [isPin]="isPin"
      />
      <button class="ant-btn ant-btn-primary ant-btn-lg" [class.ant-btn-loading]="isBusy()">
        {{ 'SAVE_PASSWORD' | translate }}
      </button>
      <ng-content />
    </form>
  `,
  imports: [FormRoot, SecretRow, TranslatePipe],
})
export class PasswordStep {
  private readonly appSessionObject = inject(AppSessionObject);

  /** The name of the user whose password is changed. */
  readonly name = input.required<string>();
  readonly asksCurrent = input(false);
  readonly isBusy = input(false);
  /**
   * Whether it is shown inside the sign-in page. The tenant has another text about its rule there.
   */
  readonly isPanel = input(false);
  readonly chosen = output<NewPassword>();

  /** The id of the field for the new password, as tenants' stylesheets expect it. */
  protected readonly fresh = computed(() => (this.asksCurrent() ? 'newPWD' : 'new'));

  /**
   * Must come before `isPin` and `form`, whose initialisers read it.
   */
  protected readonly settings = this.appSessionObject.readSettings(
    'rbtIsMPIN',
    'txtLoginUsernameText',
    'txtPasswordPolicy',
    'txtPasswordValidator',
  );
  protected readonly isPin = isOn(this.settings.rbtIsMPIN);
  /**
   * Purely a hint: the check in `form` uses `txtPasswordValidator`, so another policy text doesn't
   * change what is accepted. With no texts, the paragraph is left out.
   */
  protected readonly policy = computed(() =>
    policyTexts(
      this.isPanel()
        ? [this.settings.txtPasswordPolicy]
        : this.appSessionObject.settingValues('chkPasswordPolicy'),
    ),
  );
  protected readonly form = form(
    signal({ current: '', fresh: '', repeated: '' }),
    (field) => {
      required(field.current, {
        message: 'SIGN_IN_PASSWORD_MISSING',
        // Without this condition, the empty field would keep the form invalid while its row isn't
        // shown, and the user couldn't submit.
        when: () => this.asksCurrent(),
      });
      required(field.fresh, { message: 'NEW_PASSWORD_MISSING' });
      // The expression is built once, when the form is created. An empty field isn't tested
      // against it and gets only the message above.
      pattern(field.fresh, passwordRule(this.settings.txtPasswordValidator), {
        message: 'PASSWORD_WEAK',
      });
      // Reads the other field through `valueOf`, so the check runs again when either entry
      // changes: "abc1" and "abc2" give the error, and correcting the first to "abc2" clears it.
      // Two empty entries count as equal, which leaves the message to the rule for `fresh`.
      validate(field.repeated, ({ value, valueOf }) =>
        value() === valueOf(field.fresh)
          ? undefined
          : { kind: 'repeated', message: 'PASSWORD_MATCH' },
      );
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  constructor() {
    focusFirstField();
  }

  private submit(): Promise<void> {
    // Nothing is trimmed, so spaces at the ends stay part of the password. At run time the object
    // also has `repeated`, which `NewPassword` doesn't declare.
    this.chosen.emit(this.form().value());
    return Promise.resolve();
  }
}
