import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CodeStep } from './code-step';
import { NameStep } from './name-step';
import { type NewPassword, PasswordStep } from './password-step';

/** Shows one of the three steps to a new password: the user's name, the code, the password. */
@Component({
  selector: 'app-password-steps',
  template: `
    @switch (step()) {
      @case ('name') {
        <app-name-step
          [isBusy]="isBusy()"
          [isClosed]="isLimited()"
          [mayMailPassword]="mayMailPassword()"
          [name]="name()"
          (named)="named.emit($event)"
        >
          <ng-container [ngTemplateOutlet]="cancel" />
        </app-name-step>
      }
      @case ('code') {
        <app-code-step
          [isBusy]="isBusy()"
          [isSent]="isSent()"
          (entered)="entered.emit($event)"
          (resend)="resend.emit(name())"
        >
          <ng-container [ngTemplateOutlet]="cancel" />
        </app-code-step>
      }
      @case ('password') {
        <app-password-step
          [asksCurrent]="asksCurrent()"
          [isBusy]="isBusy()"
          [isPanel]="isPanel()"
          [name]="name()"
          (chosen)="chosen.emit($event)"
        >
          <ng-container [ngTemplateOutlet]="cancel" />
        </app-password-step>
      }
    }
    <ng-template #cancel>
      <button class="ant-btn ant-btn-text" type="button" (click)="cancelled.emit()">
        {{ 'CANCEL' | translate }}
      </button>
    </ng-template>
  `,
  imports: [CodeStep, NameStep, NgTemplateOutlet, PasswordStep, TranslatePipe],
})
export class PasswordSteps {
  readonly step = input.required<'name' | 'code' | 'password'>();
  readonly isBusy = input(false);
  /** The name of the user whose password is changed, or "" if it isn't known yet. */
  readonly name = input.required<string>();
  /** Whether a code was sent. */
  readonly isSent = input(true);
  /** Whether too many codes were requested. */
  readonly isLimited = input(false);
  /** Whether the tenant's own service mails a password in place of a code, if it knows the user. */
  readonly mayMailPassword = input(false);
  /** Whether the user must also type his present password. */
  readonly asksCurrent = input(false);
  readonly isPanel = input(false);

  readonly named = output<string>();
  readonly entered = output<string>();
  /** Requests another code for the user with this name. */
  readonly resend = output<string>();
  readonly chosen = output<NewPassword>();
  readonly cancelled = output();
}
