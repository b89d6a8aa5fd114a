/*
 * Shows the welcome page with links to sign-in and registration, once its texts are there. The
 * language comes from the session, its file from SplashTexts, and the result is put into the
 * translate service that the template's pipes read. Until then the template shows only the waiting
 * element.
 */
import { Component, inject } from '@angular/core';
import { provideChildTranslateService, TranslatePipe, TranslateService } from '@ngx-translate/core';
import { switchMap, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { enAppSession } from '#protocol/session-keys';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { SplashTexts } from './splash-texts';

/** The first page of the coaching edition. */
@Component({
  selector: 'app-splash',
  template: `
    @if (!texts.isReady()) {
      <app-waiting [of]="texts" />
    } @else {
      <h1>{{ 'COACHING_WELCOME' | translate }}</h1>
      <p>{{ 'COACHING_WELCOME_TEXT' | translate }}</p>
      <ul>
        <li>{{ 'COACHING_WRITE' | translate }}</li>
        <li>{{ 'COACHING_TALK' | translate }}</li>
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
  imports: [PageLink, TranslatePipe, Waiting],
  providers: [provideChildTranslateService()],
})
export class SplashComponent extends BaseComponent {
  private readonly splashTexts = inject(SplashTexts);
  /**
   * This is the component's own service, from its providers, and the pipes in the template use the
   * same one. Texts set on another one might not reach them.
   */
  private readonly translate = inject(TranslateService);

  protected readonly page = openPage('SplashComponent', { menuRights: false });
  /** The page's texts, without which nothing shows. */
  protected readonly texts = this.page.load(
    'initLanguage',
    () => {
      // An empty language would ask for a file named ".json", so 'en' takes its place.
      const language = this._base._appSessionObject.text(enAppSession.defaultLanguage) || 'en';
      // The order counts: the language is switched first, then its file is fetched. Since tap
      // stores the texts before passing them on, they are in place when the page becomes ready.
      return this.translate.use(language).pipe(
        switchMap(() => this.splashTexts.getTranslation(language)),
        tap((texts) => this.translate.setTranslation(language, texts)),
      );
    },
    {},
  );
}
