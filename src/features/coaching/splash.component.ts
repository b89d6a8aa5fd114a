import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  provideChildTranslateService,
  provideTranslateLoader,
  TranslatePipe,
  TranslateService,
} from '@ngx-translate/core';
import { catchError, of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { enAppSession } from '#protocol/session-keys';
import { PageLink } from '#ui/page-link';
import { SplashTexts } from './splash-texts';

/** The way into the coaching edition. */
@Component({
  selector: 'app-splash',
  template: `
    @if (texts()) {
      <h1>{{ 'COACHING_WELCOME' | translate }}</h1>
      <p>{{ 'COACHING_WELCOME_TEXT' | translate }}</p>
      <ul>
        <li>{{ 'COACHING_WRITE' | translate }}</li>
        <li>{{ 'COACHING_TALK' | translate }}</li>
        <li>{{ 'COACHING_CHOOSE' | translate }}</li>
      </ul>
      <div class="ways">
        <a class="ant-btn ant-btn-primary ant-btn-lg" appLink="/quenby/login">
          {{ 'COACHING_TO_SIGN_IN' | translate }}
        </a>
        <a class="ant-btn ant-btn-lg" appLink="/quenby/registration">
          {{ 'COACHING_TO_REGISTRATION' | translate }}
        </a>
      </div>
    }
  `,
  imports: [PageLink, TranslatePipe],
  providers: [provideChildTranslateService({ loader: provideTranslateLoader(SplashTexts) })],
})
export class SplashComponent extends BaseComponent {
  protected readonly page = openPage('SplashComponent', { menuRights: false });
  /** Nothing shows before its texts are there. */
  protected readonly texts = toSignal(
    inject(TranslateService)
      .use(this._base._appSessionObject.text(enAppSession.defaultLanguage) || 'en')
      .pipe(catchError(() => of({}))),
  );
}
