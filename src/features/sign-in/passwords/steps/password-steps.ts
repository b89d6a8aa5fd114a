import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CodeStep } from './code-step';
import { NameStep } from './name-step';
import { type NewPassword, PasswordStep } from './password-step';

/** The way to a new password: who are you, the code that was sent, the password. */
@Component({
  selector: 'app-password-steps',
  template: `
    @switch (step()) {
      @case ('name') {
        <app-name-step
          [isBusy]="isBusy()"
          [isClosed]="isLimited()"
          [name]="name()"
          (named)="named.emit($event)"
        >
          <ng-container [ngTemplateOutlet]="cancel" />
        </app-name-step>
      }
      @case ('code') {
        <app-code-step
          [isBusy]="isBusy()"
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
  /** Whose password it is, as far as that is known. */
  readonly name = input.required<string>();
  /** Too many codes were asked for. */
  readonly isLimited = input(false);
  /** Whether the present password is asked for along with the new one. */
  readonly asksCurrent = input(false);
  readonly isPanel = input(false);

  readonly named = output<string>();
  readonly entered = output<string>();
  /** With the name that the code is for. */
  readonly resend = output<string>();
  readonly chosen = output<NewPassword>();
  readonly cancelled = output();
}
