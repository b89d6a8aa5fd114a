/*
 * Lists the badge rules of the visitor's domain and deletes one after a confirmation. `page` loads
 * the rows into `rules`, and the template hands them to the list page with the columns and the
 * command. The editor in the form template gets the chosen rule and `rules.reload`, so it can
 * refresh this same list. Deleting goes from the command to `delRule`, through the dialog to
 * `page.run`, and ends with another load.
 */
import { Component, inject, Injector } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { whenDone } from '#core/when-done';
import type { BadgeRuleRow } from '#protocol/community/badge-rules';
import { isOn } from '#protocol/is-on';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { whenDeleted } from '#ui/lists/gone-rows';
import { BadgeRuleDataService } from './badge-rule-data.service';
import { BadgeRuleEditor } from './badge-rule-editor';
import { clicked, done } from './rule-news';
import { ruleMoment } from './rule-days';

/** The list of badge rules. */
@Component({
  selector: 'app-ruleconfig',
  template: `
    <app-list-page
      title="BADGE_RULES"
      about="BADGE_RULES_TEXT"
      add="NEW_RULE"
      emptyTitle="NO_RULES"
      rowKey="Rule_Code"
      exportedBy="Rule_Name"
      [page]="page"
      [rows]="rules"
      [columns]="columns"
      [hasTicks]="false"
      [commands]="commands"
    >
      <ng-template #form let-rule>
        <app-badge-rule-editor [rule]="rule" [reload]="rules.reload" />
      </ng-template>
    </app-list-page>
  `,
  imports: [BadgeRuleEditor, ListPage],
})
export class RuleConfigurationComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly service = inject(BadgeRuleDataService);

  protected readonly page = openPage('BadgeManagement', { component: 'RuleConfiguration' });
  /**
   * Fields are set from top to bottom, so `page` has to come before this line and before `rules`,
   * which both read it.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly rules = this.page.load(
    'GetRuleList',
    () => this.service.GetRulesList(this.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<BadgeRuleRow>[] = [
    { field: 'Rule_Name', title: 'RULE_NAME', opens: true },
    {
      field: 'Start_Date',
      title: 'MAPPING_FROM',
      isSpare: true,
      // A rule without this date gets a dash instead of a blank cell.
      value: ({ Start_Date }) => ruleMoment(Start_Date) ?? '-',
    },
    {
      field: 'End_Date',
      title: 'MAPPING_UNTIL',
      isSpare: true,
      value: ({ End_Date }) => ruleMoment(End_Date) ?? '-',
    },
    {
      field: 'Is_Active',
      title: 'STATUS',
      value: ({ Is_Active }) => (isOn(Is_Active) ? 'Active' : 'Inactive'),
    },
  ];
  protected readonly commands: readonly RowCommand<BadgeRuleRow>[] = [
    { title: 'DELETE', icon: 'delete', right: 'delete', act: (rule) => this.delRule(rule) },
  ];

  constructor() {
    super();
    this.page.log({
      module: 'RULECONFIG',
      section: 'PAGELOAD',
      action: 'PAGEVISITED',
      message: 'USERPAGEVISITED',
      result: 'LOADEDSUCCESSFUL',
    });
  }

  private async delRule(rule: BadgeRuleRow): Promise<void> {
    const { Rule_Code, Rule_Name } = rule;
    // The click is logged before the dialog opens, so a deletion that is then cancelled leaves an
    // entry too.
    this.page.log(clicked('DELETERULE', 'RULEDELETECLICKED'));
    const remove = async () => {
      const key = { Ref_Domain_ID: this.domainID, Rule_Code };
      // `finally` loads the rules again after a failed request as well as after a successful one.
      const sent = whenDone(this.service.DeleteRules(key)).finally(() => this.rules.reload());
      // If this wait fails, the success message below is skipped and the error reaches `page.run`,
      // which was given this function.
      await whenDeleted(sent, rule, this.rules, 'Rule_Code', this.injector);
      return this.page.tell('', done('Rules deleted successfully!!!'));
    };
    await this.dialogs.confirm('Do you wish to delete the selected Rule?', {
      about: `“${Rule_Name}”`,
      button: 'DELETE',
      isDanger: true,
      // Nothing is sent before the dialog calls `act`.
      act: () => this.page.run('delRule', remove),
    });
  }
}
