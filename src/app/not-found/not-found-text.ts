/*
 * Draws the message and the button home that the not-found pages of learners, administration and
 * B2C portal share. NoPageHere belongs to those pages, not to this text, so the text itself never
 * sends anybody away.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';

/** Says that there is no such page, and offers the way home. */
@Component({
  selector: 'app-not-found-text',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'PAGE_NOT_FOUND' | translate }}</h1>
        <p>{{ 'PAGE_NOT_FOUND_TEXT' | translate }}</p>
      </div>
    </div>
    <button class="ant-btn ant-btn-primary" type="button" (click)="redirectToHome()">
      {{ 'PAGE_NOT_FOUND_HOME' | translate }}
    </button>
  `,
  imports: [TranslatePipe],
})
export class NotFoundText extends BaseComponent {
  /**
   * As a field initialiser this runs while the component is being built, before its template is
   * drawn.
   */
  protected readonly page = openPage('notfound', { menuRights: false });

  protected redirectToHome(): void {
    void this._base._navigation.navigate(['index']);
  }
}
