import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PlainFrame } from '#ui/plain-frame/plain-frame';

/** Where a sign-in without a form stands. */
export interface SsoState {
  readonly is: 'working' | 'failed' | 'idle';
  /** What went wrong, or what is under way. */
  readonly text?: string;
}

/** The page around a sign-in that needs no form: under way, failed, or waiting for the user. */
@Component({
  selector: 'app-sso-frame',
  template: `
    <app-plain-frame title="SSO_TITLE">
      @if (state().is === 'working') {
        <div id="inprogressLogin" role="status">
          <p id="status-message">{{ state().text || 'SSO_WORKING' | translate }}</p>
        </div>
      } @else {
        @if (state().is === 'failed') {
          <div id="sucessmessage" role="alert">
            <p id="msg">{{ state().text || 'UNABLETOPROCESSREQUEST' | translate }}</p>
          </div>
          @if (canRetry()) {
            <button
              class="ant-btn ant-btn-primary ant-btn-lg"
              id="btnRetry"
              type="button"
              (click)="retry.emit()"
            >
              {{ 'Try again' | translate }}
            </button>
          }
        }
        <button class="ant-btn ant-btn-lg" id="topButton" type="button" (click)="back.emit()">
          {{ 'BACK_TO_SIGN_IN' | translate }}
        </button>
      }
    </app-plain-frame>
  `,
  imports: [PlainFrame, TranslatePipe],
})
export class SsoFrame {
  readonly state = input.required<SsoState>();
  readonly canRetry = input(false);
  readonly retry = output();
  readonly back = output();
}
