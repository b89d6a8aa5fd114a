/*
 * Shows the admin list of proficiency levels by handing a shared list page one plan object, which
 * holds the texts, columns, form fields, requests and reply meanings. The component has no
 * methods: its service loads the rows, and the plan's callbacks turn form values into complete
 * records before they are sent. Replies then go through the tables in the plan, where a new level
 * may be refused for a name that is in use.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { newProficiency, type ProficiencyRow } from '#protocol/competencies/competencies';
import { numberOf } from '#protocol/number-of';
import { CompetencyMasterPage } from './competency-master-page';
import { type MasterPlan, namingReplies, plainReplies } from './master-plan';
import { ProficiencyService } from './proficiency.service';
import { injectUseColumn } from './use-column';

/** The list of levels, lowest first. */
@Component({
  selector: 'app-proficiencymanagement',
  template: `<app-competency-master-page [page]="page" [plan]="plan" />`,
  imports: [CompetencyMasterPage],
})
export class ProficiencyManagementComponent extends BaseComponent {
  private readonly service = inject(ProficiencyService);

  protected readonly page = openPage('proficiencymanagement');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly plan: MasterPlan<ProficiencyRow> = {
    title: 'LEVELS',
    about: 'LEVELS_ABOUT',
    emptyTitle: 'NO_LEVELS',
    add: 'NEW_LEVEL',
    key: 'Proficiency_Code',
    rows: this.page.load('getgrid', () => this.service.GetProficiencies(this.domainID), []),
    columns: [
      { field: 'Proficiency_Name', title: 'NAME', opens: true },
      { field: 'Alias_Name', title: 'LEVEL_ALIAS' },
      {
        field: 'Sequence',
        title: 'LEVEL_SEQUENCE',
        // A sequence that converts to a number other than 0 counts as that number. Otherwise the
        // stored value is passed on, so a missing sequence stays missing and doesn't become 0.
        value: ({ Sequence }) => numberOf(Sequence ?? 0) || Sequence,
      },
      { field: 'Proficiency_Description', title: 'DESCRIPTION' },
      injectUseColumn(),
    ],
    nameOf: ({ Proficiency_Name }) => Proficiency_Name,
    sortedBy: { field: 'Sequence' },
    fields: [
      { name: 'Proficiency_Name', label: 'NAME', missing: 'FIELD_MISSING' },
      { name: 'Alias_Name', label: 'LEVEL_ALIAS' },
      { name: 'Sequence', label: 'LEVEL_SEQUENCE', missing: 'FIELD_MISSING' },
      { name: 'Proficiency_Description', label: 'DESCRIPTION', type: 'lines' },
    ],
    // The form's values come last, so they replace the defaults of an empty record, and fields
    // that the form doesn't have still get a value.
    insert: (values) =>
      this.service.addProficiency({ ...newProficiency(this.domainID), ...values }),
    change: (values) =>
      this.service.modifyProficiency({ ...newProficiency(this.domainID), ...values }),
    // The ticked codes are set after the unsaved values, so nothing in a form can replace them.
    remove: (Proficiency_Codes, unsaved) =>
      this.service.removeProficiency({
        ...newProficiency(this.domainID),
        ...unsaved,
        Proficiency_Codes,
      }),
    addReplies: namingReplies,
    modifyReplies: plainReplies,
    removeReplies: plainReplies,
    noneTicked: 'Please select Proficiency ',
  };
}
