/*
 * Lists the rules of the visitor's domain, and opens the editor for one of them within the list
 * page. The list is loaded again when the editor reports a change and when the form is left, so it
 * doesn't update rows by itself. Deleting sends the rule's code with a task of its own through the
 * same service method that its name gives to adding, and the reply is looked up in ruleReplies.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import type { AudienceRuleRow } from '#protocol/audiences/rules';
import { readableDay, yearFirst } from '#protocol/dates';
import { replyText } from '#protocol/reply-text';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { dayOrder } from '#ui/day-field/day-input';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { AudienceRuleService } from '../audience-rule.service';
import { RuleEditor } from './rule-editor';
import { ruleReplies } from './rule-replies';

/** The list of rules that assign learning to audiences. */
@Component({
  selector: 'app-audience-rule',
  template: `
    <app-list-page
      title="AUDIENCE_RULES"
      about="AUDIENCE_RULES_TEXT"
      add="NEW_RULE"
      emptyTitle="NO_RULES"
      rowKey="Rule_Code"
      exportedBy="Rule_Name"
      [page]="page"
      [rows]="rules"
      [columns]="columns"
      [actions]="actions"
      (left)="rules.reload()"
    >
      <ng-template #form let-rule>
        <app-rule-editor [rule]="rule" (changed)="rules.reload()" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, RuleEditor],
})
export class AudienceRuleComponent extends BaseComponent {
  private readonly ruleService = inject(AudienceRuleService);
  private readonly order = dayOrder();

  protected readonly page = openPage('AudienceManagement', { component: 'AudienceRule' });
  protected readonly rules = load(
    ['AudienceManagement', 'RuleCondition', 'GetRuleList'],
    () => this.ruleService.GetRulesList(this.page.visitor.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<AudienceRuleRow>[] = [
    { field: 'Rule_Name', title: 'RULE_NAME', opens: true },
    { field: 'Audience_Master', title: 'RULE_AUDIENCE' },
    { field: 'Rule_Condition_Master', title: 'RULE_CONDITION' },
    this.dayColumn('FromDate', 'MAPPING_FROM'),
    this.dayColumn('EndDate', 'MAPPING_UNTIL'),
  ];
  protected readonly actions: ListActions<AudienceRuleRow> = {
    name: 'AddAudienceRule',
    offered: [{ flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_RULE' }],
    // Takes the first of the rows it is given. Of the reply, the part before the first comma is
    // passed on as the key for `replies`: “a,b” becomes “a”.
    send: ([rule]) =>
      this.ruleService
        .AddAudienceRule({
          ref_Domain_ID: this.page.visitor.domainID,
          Rule_Code: rule?.Rule_Code,
          Created_By: this._base._appSessionObject.author(),
          Is_deleted: 0,
          Task: 'D',
        })
        .pipe(map((reply) => replyText(reply).split(',')[0])),
    replies: ruleReplies,
  };

  private dayColumn(field: 'EndDate' | 'FromDate', title: string): GridColumn<AudienceRuleRow> {
    return {
      field,
      title,
      isSpare: true,
      // With the year first, the order of the texts is the order of the days, which the readable
      // form can't promise: 05/01/2027 would stand before 06/01/2026.
      value: (row) => yearFirst(row[field]),
      // A rule without this day shows a dash.
      text: (row) => readableDay(row[field], this.order) || '-',
    };
  }
}
