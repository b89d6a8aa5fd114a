/*
 * Looks up the kind of objects by the route's `kind` and derives everything else from it: the
 * title, the ids chosen before, the visit that is logged and the way back. The ids are read once,
 * on creation, and handed to the inner component, which does the assigning.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageLink } from '../page-link';
import { AssignByExcelComponent } from './assign-by-excel.component';
import { type AssignedKind, assignedKinds } from './assigned-kind';

/** Assigns by spreadsheet what was ticked on the search page before. The route tells the kind. */
@Component({
  selector: 'app-assign-by-sheet',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ kind.title | translate }}</h1>
        @if (count) {
          <p>{{ 'CHOSEN_FOR_SHEET' | translate: { count } }}</p>
        }
      </div>
      <a [appLink]="back">{{ 'BACK_TO_SEARCH' | translate }}</a>
    </div>
    <app-admin-commonassignbyexcel
      [isExpiry]="isExpiry"
      [kind]="kind"
      [moduleIds]="moduleIds"
      [page]="page"
    />
  `,
  imports: [AssignByExcelComponent, PageLink, TranslatePipe],
})
export class AssignBySheetPage extends BaseComponent {
  /**
   * Has to stay the first field, since the initialisers below read it and run in this order.
   */
  protected readonly kind: AssignedKind =
    assignedKinds[inject(ActivatedRoute).snapshot.data['kind'] as keyof typeof assignedKinds];

  protected readonly page = openPage(this.kind.log, { component: 'assignbyexcel' });
  protected readonly moduleIds = this.kind.chosen(this._base._commonService);
  /**
   * Splitting "" gives one empty string, which the filter drops, so nothing chosen counts as 0 and
   * the line about it stays hidden. "12,14" gives 2.
   */
  protected readonly count = this.moduleIds.split(',').filter(Boolean).length;
  /**
   * Documents have no `expiry`. The test of `value` keeps a missing setting from equalling that
   * missing name.
   */
  protected readonly isExpiry = this._base._appSessionObject
    .settingValues('chkModuleExpiry')
    .some((value) => value && value === this.kind.expiry);
  protected readonly back = this._base._navigation.addressOf([this.kind.back]);
}
