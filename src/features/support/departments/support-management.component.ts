/*
 * Shows the support departments in a list page, with an editor for a row and an action that
 * deletes one department. The opened page supplies the visitor's domain for loading and deleting.
 * The list page receives the rows, columns and actions and calls back into them, and a save in the
 * editor changes the "speak up" value that the form is given from then on.
 */
import { Component, inject, signal } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import { addressesIn, type SupportManagerRow } from '#protocol/support/departments';
import { listOf } from '#protocol/list-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { DepartmentEditor } from './department-editor';
import { departmentReplies, departmentsShown } from './department-replies';
import { SupportManagementService } from './support-management.service';

/** The list of support departments with their e-mail addresses. */
@Component({
  selector: 'app-supportmanagement',
  template: `
    <app-list-page
      title="SUPPORT_DEPARTMENTS"
      about="SUPPORT_DEPARTMENTS_TEXT"
      emptyTitle="NO_SUPPORT_DEPARTMENTS"
      emptyText="NO_SUPPORT_DEPARTMENTS_TEXT"
      add="NEW_SUPPORT_DEPARTMENT"
      rowKey="Ref_SManager_ID"
      [page]="page"
      [rows]="departments"
      [columns]="columns"
      [sizes]="sizes"
      [actions]="actions"
    >
      <ng-template #form let-row>
        <app-department-editor [row]="row" [speakUp]="speakUp()" (saved)="speakUp.set(null)" />
      </ng-template>
    </app-list-page>
  `,
  imports: [DepartmentEditor, ListPage],
})
export class SupportManagementComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(SupportManagementService);

  /**
   * Stands before the list and the actions because they read the visitor from it, and fields are
   * set up in the order in which they are written.
   */
  protected readonly page = openPage(departmentsShown);
  protected readonly departments = load<readonly SupportManagerRow[]>(
    ['supportmodule', 'supportmanagement.component', 'getSupportManagerList()'],
    () => {
      // Read anew at each load. The one domain serves both parameters of the request.
      const { domainID } = this.page.visitor;
      return this.service
        .getSupportManagerList(domainID, domainID)
        .pipe(map((reply) => listOf(reply)));
    },
    [],
  );
  protected readonly columns: readonly GridColumn<SupportManagerRow>[] = [
    { field: 'SManager_Name', title: 'DEPARTMENT', opens: true },
    {
      field: 'SManager_Email',
      title: 'MAIL_TO',
      text: ({ SManager_Email }) => addressesIn(SManager_Email).join(', '),
    },
    {
      field: 'CC_Email',
      title: 'MAIL_CC',
      isSpare: true,
      text: ({ CC_Email }) => addressesIn(CC_Email).join(', '),
    },
    {
      field: 'Speakup',
      title: 'SPEAK_UP',
      // The flag can be text such as 'True', so isOn decides. A plain truth test would also take
      // the text 'False' for yes.
      text: ({ Speakup }) => this.say(isOn(Speakup) ? 'YES' : 'NO'),
    },
  ];
  protected readonly actions: ListActions<SupportManagerRow, 'DELETE'> = {
    name: ['support', 'supportmanagement.component', 'managerManage()'],
    offered: [{ flag: 'DELETE', right: 'delete' }],
    whenNone: 'PLEASSELECTONEMANAGER',
    // Two or more ticked rows get the same message as none, because the request holds a single id.
    refusal: (rows) => (rows.length > 1 ? 'PLEASSELECTONEMANAGER' : undefined),
    // Takes the first row; refusal has turned away longer selections by then. The empty id covers
    // a list without rows, which the type allows.
    send: ([row], Flag) => {
      const { domainID } = this.page.visitor;
      return this.service.supportManagerDelete({
        LAST_UPDATED_BY: this._base._appSessionObject.author(),
        Ref_Domain_ID: domainID,
        UserDomainAccessIDs: domainID,
        Flag,
        Ref_SManager_ID: row?.Ref_SManager_ID ?? '',
      });
    },
    replies: departmentReplies,
  };

  /** The initial value of "speak up" in the form: null after a save, undefined before. */
  protected readonly speakUp = signal<null | undefined>(undefined);

  /**
   * Offers the fixed sizes up to the count, and the count itself so that all rows fit on one page.
   * 30 rows give 5, 20 and 30; 20 rows give 5 and 20, as the set drops the second 20; 3 rows give
   * just 3.
   */
  protected readonly sizes = (count: number) =>
    [...new Set([5, 20, 50, count])].filter((size) => size <= count);
}
