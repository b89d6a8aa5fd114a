import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { readAnswer } from '#data/sign-in/outside/provider-window';
import { openPage } from '#core/open-page';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * The page that other services return to. It passes their answer to the window that opened it,
 * which then closes it.
 */
@Component({
  selector: 'app-share',
  template: `
    <app-plain-frame title="PROVIDER_RETURN_TITLE">
      <p role="status">{{ 'PROVIDER_RETURN_TEXT' | translate }}</p>
    </app-plain-frame>
  `,
  imports: [PlainFrame, TranslatePipe],
})
export class ShareReturnComponent extends BaseComponent {
  protected readonly page = openPage('sharecode');

  constructor() {
    super();
    const { code, error, state } = readAnswer(location.href);
    const opener = window.opener as Window | null;
    if (error) opener?.oAuthResponse?.('', error, error, state);
    else if (code) opener?.oAuthResponse?.(code, '', '', state);
  }
}
