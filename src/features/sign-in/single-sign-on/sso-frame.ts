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
        <div id="topButton">
          @if (state().is === 'failed') {
            <div id="sucessmessage">
              <p id="msg" role="alert">
                {{ state().text || 'UNABLETOPROCESSREQUEST' | translate }}
              </p>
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
              <button class="ant-btn ant-btn-lg" id="btnError" type="button" (click)="back.emit()">
                {{ 'BACK_TO_SIGN_IN' | translate }}
              </button>
            </div>
          } @else {
            <button class="ant-btn ant-btn-lg" type="button" (click)="back.emit()">
              {{ 'BACK_TO_SIGN_IN' | translate }}
            </button>
          }
        </div>
      }
    </app-plain-frame>
  `,
  // Tenants' stylesheets know the two by their ids; the frame spaces what stands in them.
  styles: `
    @layer page {
      #topButton,
      #sucessmessage {
        display: contents;
      }
    }
  `,
  imports: [PlainFrame, TranslatePipe],
})
export class SsoFrame {
  readonly state = input.required<SsoState>();
  readonly canRetry = input(false);
  readonly retry = output();
  readonly back = output();
}
