/*
 * Offers the session's languages in a select, and renders nothing where there is no choice to
 * make. The list is computed from the tenant and the session's settings; a chosen code goes into
 * the local signal and on to MultiLingualService.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { MultiLingualService } from '#core/multi-lingual.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { enAppSession } from '#protocol/session-keys';

/** Lets visitors choose a language, if the tenant offers several. */
@Component({
  selector: 'app-language-choice',
  template: `
    @if (languages().length) {
      <select
        class="language"
        [attr.aria-label]="'LANGUAGE' | translate"
        [value]="language()"
        (change)="choose($any($event.target).value)"
      >
        @for (row of languages(); track row.Language_Code) {
          <option [selected]="row.Language_Code === language()" [value]="row.Language_Code">
            {{ row.Language_Name }}
          </option>
        }
      </select>
    }
  `,
  styles: ':host { display: contents }',
  imports: [TranslatePipe],
})
export class LanguageChoice {
  private readonly alerts = inject(AlertService);
  private readonly multiLingual = inject(MultiLingualService);
  private readonly session = inject(AppSessionObject);
  private readonly tenancy = inject(MultiTenancy);

  /**
   * Read once, when the component is created, with 'en' where the session has no default. The
   * session has to be injected above this line.
   */
  protected readonly language = signal(this.session.text(enAppSession.defaultLanguage) || 'en');
  protected readonly languages = computed(() => {
    if (!this.tenancy.currentDomainModel) return []; // some pages look it up themselves
    const offered = this.session.list(enAppSession.languageMaster);
    const { rbtShowLanguageDropdown } = this.session.readSettings('rbtShowLanguageDropdown');
    const isOffered = rbtShowLanguageDropdown.toUpperCase() === 'YES';
    // A single language is no choice: one entry gives an empty list and hides the select, two show
    // it.
    return isOffered && offered.length > 1 ? offered : [];
  });

  protected choose(code: string): void {
    this.language.set(code);
    // Nobody waits for this promise, so its failure is caught here and shown as an alert instead
    // of ending as an unhandled rejection.
    this.multiLingual.changeLanguage(code).catch(() => this.alerts.error('SOMETHING_WENT_WRONG'));
  }
}
