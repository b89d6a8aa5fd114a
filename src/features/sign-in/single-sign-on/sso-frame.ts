import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PlainFrame } from '#ui/plain-frame/plain-frame';

/** The state of a single sign-on. */
export interface SsoState {
  readonly is: 'working' | 'failed' | 'idle';
  /** The error message, or what is being done. */
  readonly text?: string;
}

/**
 * The page for a single sign-on. It shows that the sign-in is running or has failed, with buttons
 * to try again or go back.
 */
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
  // Tenants' stylesheets need the two elements with these ids. They have no box of their own.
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
