/*
 * Shows a fixed set of questions with the same choices for each, and a link to the coaches. The
 * radio buttons have no handlers, so the browser alone holds the answers and they are gone once
 * the page is left.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';

/** Questions that help clients to choose a coach. The answers aren't sent or stored. */
@Component({
  selector: 'app-user-questions',
  template: `
    <h1>{{ 'COACH_QUESTIONS' | translate }}</h1>
    <p>{{ 'COACH_QUESTIONS_TEXT' | translate }}</p>
    @for (question of questions; track question) {
      <fieldset>
        <legend>{{ question | translate }}</legend>
        <div class="choices">
          @for (choice of choices; track choice) {
            <label>
              <input type="radio" [name]="question" />
              {{ choice | translate }}
            </label>
          }
        </div>
      </fieldset>
    }
    <div class="ways">
      <a class="ant-btn ant-btn-primary" appLink="/quenby/coach">{{ 'COACHES' | translate }}</a>
    </div>
  `,
  styles: `
    @layer page {
      fieldset {
        margin-block: var(--s3);
      }
      legend {
        font: var(--type-strong);
      }
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class UserQuestionsComponent extends BaseComponent {
  protected readonly page = openPage('UserQuestionsComponent', { menuRights: false });
  /**
   * Each key is both the text to translate and the name of its radio group. The names must differ,
   * or two questions would share a single answer.
   */
  protected readonly questions = ['ASK_WORK', 'ASK_WRITING', 'ASK_PLAN'] as const;
  protected readonly choices = ['YES', 'NO', 'NOT_SURE'] as const;

  constructor() {
    super();
    // Registers a handler that does nothing, and hands what onBack() returns to onDestroy(), so it
    // runs when the page goes. Both inject() calls need the injection context, which the
    // constructor has.
    inject(DestroyRef).onDestroy(inject(Device).onBack(9999, () => undefined));
  }
}
