/*
 * Lists the conditions and joins the list page, the editor and the details dialog. `shown` alone
 * decides whether the dialog is there: the command sets it, and closing or editing clears it.
 * Editing from the dialog first removes it and then opens the same condition in the list page's
 * form. Saved names and leaving the form both reload `conditions`, so the list follows the server
 * and isn't patched here.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { RuleConditionService } from '#data/audiences/rule-condition.service';
import type { RuleCondition } from '#protocol/audiences/mapping';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { ConditionDetails, shortName } from './condition-details';
import { ConditionEditor } from './condition-editor';

/** The list of conditions, which must be met before a rule assigns anything. */
@Component({
  selector: 'app-rule-condition',
  template: `
    <app-list-page
      title="CONDITIONS"
      about="CONDITIONS_TEXT"
      add="NEW_CONDITION"
      emptyTitle="NO_CONDITIONS"
      rowKey="Rule_Condition_Code"
      exportedBy="Rule_Condition_Name"
      [page]="page"
      [rows]="conditions"
      [columns]="columns"
      [commands]="commands"
      [actions]="actions"
      (left)="conditions.reload()"
    >
      <ng-template #form let-condition>
        <app-condition-editor [condition]="condition" (renamed)="conditions.reload()" />
      </ng-template>
    </app-list-page>
    @if (shown(); as condition) {
      <app-condition-details
        [canEdit]="page.can('edit')"
        [condition]="condition"
        [domainID]="page.visitor.domainID"
        (closed)="shown.set(undefined)"
        (edited)="shown.set(undefined); list().open(condition)"
      />
    }
  `,
  imports: [ConditionDetails, ConditionEditor, ListPage],
})
export class RuleConditionComponent extends BaseComponent {
  private readonly conditionService = inject(RuleConditionService);
  /**
   * Read only in the dialog's handler, when the view exists; a required query throws if it is read
   * earlier.
   */
  protected readonly list = viewChild.required<ListPage<RuleCondition>>(ListPage);

  protected readonly page = openPage('AudienceManagement', { component: 'RuleCondition' });
  /**
   * The empty list stands in as the value until rows have arrived.
   */
  protected readonly conditions = this.page.load(
    'getRuleConditionList',
    () => this.conditionService.getRuleConditionList(this.page.visitor.domainID),
    [],
  );
  /**
   * `shortName` changes only what the cell shows. The row keeps the full name, which the editor
   * needs, because it would otherwise save the shortened one.
   */
  protected readonly columns: readonly GridColumn<RuleCondition>[] = [
    { field: 'Rule_Condition_Name', title: 'CONDITION_NAME', opens: true, text: shortName },
    { field: 'Rule_Condition_Description', title: 'DESCRIPTION' },
  ];
  /**
   * Needs only the right to view; whether the dialog offers editing is decided separately in the
   * template.
   */
  protected readonly commands: readonly RowCommand<RuleCondition>[] = [
    { title: 'CONDITION_SHOW', icon: 'eye', right: 'view', act: (row) => this.shown.set(row) },
  ];
  protected readonly actions: ListActions<RuleCondition> = {
    name: 'delRule',
    offered: [{ flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_CONDITION' }],
    // Takes the first of the conditions it is given and sends one deletion for it. With an empty
    // selection the code in the body would be undefined.
    send: ([condition]) =>
      this.conditionService.delRuleConditionName({
        Created_By: this.page.visitor.userCode,
        Ref_Domain_ID: this.page.visitor.domainID,
        Rule_Condition_Code: condition?.Rule_Condition_Code,
      }),
    replies: { '*': { type: 'success', keep: true } },
  };
  /** The condition whose events show in the dialog. */
  protected readonly shown = signal<RuleCondition | undefined>(undefined);
}
