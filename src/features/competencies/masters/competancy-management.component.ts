/*
 * Supplies the shared master page with a plan for competencies: what to load, which columns and
 * fields to show, and which requests to send. The competency types are loaded beside the rows and
 * serve both as choices in the form and as names in the type column. The fields are initialised in
 * order, since the plan uses the page, the domain and the types set up before it.
 */
import { Component, computed, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { CompetencyService } from '#data/competencies/competency.service';
import { type CompetencyRow, newCompetency } from '#protocol/competencies/competencies';
import { CompetencyMasterPage } from './competency-master-page';
import { type MasterPlan, namingReplies, plainReplies } from './master-plan';
import { injectUseColumn } from './use-column';

/** The list of competencies. */
@Component({
  selector: 'app-competancymanagement',
  template: `<app-competency-master-page [page]="page" [plan]="plan" />`,
  imports: [CompetencyMasterPage],
})
export class CompetancyManagementComponent extends BaseComponent {
  private readonly service = inject(CompetencyService);

  protected readonly page = openPage('competancymanagement');
  private readonly domainID = this.page.visitor.domainID;
  private readonly types = this.page.load(
    'getcompdrop',
    () =>
      this.service
        .getCompetencyTypes(this.domainID)
        .pipe(
          map((rows) =>
            rows.map((row) => ({ id: row.Competency_Type_Code, text: row.Competency_Type })),
          ),
        ),
    [],
  );
  /**
   * The key type admits null, so a row without a type code can be looked up without a special
   * case.
   */
  private readonly typeNames = computed(
    () => new Map<string | null, string>(this.types.value().map(({ id, text }) => [id, text])),
  );
  protected readonly plan: MasterPlan<CompetencyRow> = {
    title: 'COMPETENCIES',
    about: 'COMPETENCIES_ABOUT',
    emptyTitle: 'NO_COMPETENCIES',
    add: 'NEW_COMPETENCY',
    key: 'Competency_Code',
    rows: this.page.load('getgrid', () => this.service.getCompetencyList(this.domainID), []),
    columns: [
      { field: 'Competency_Name', title: 'NAME', opens: true },
      {
        field: 'Competency_Type_Code',
        title: 'COMPETENCY_TYPE',
        // Shows the bare code while the types are still loading, or when no type has it.
        value: ({ Competency_Type_Code: code }) => this.typeNames().get(code) ?? code,
      },
      { field: 'Competency_Description', title: 'DESCRIPTION' },
      injectUseColumn(),
    ],
    nameOf: ({ Competency_Name }) => Competency_Name,
    sortedBy: { field: 'Competency_Name' },
    fields: [
      { name: 'Competency_Name', label: 'NAME', missing: 'FIELD_MISSING' },
      {
        name: 'Competency_Type_Code',
        label: 'COMPETENCY_TYPE',
        missing: 'COMPETENCY_TYPE_MISSING',
        choices: this.types,
      },
      { name: 'Competency_Description', label: 'DESCRIPTION', type: 'lines' },
    ],
    // The entered values lie over a blank record, so whatever the form leaves out goes as the
    // blank has it. A new entry brings no key of its own.
    insert: (values) =>
      this.service.createCompetency({ ...newCompetency(this.domainID), ...values }),
    // Here the values include `Competency_Code`, which the form adds for an existing entry.
    change: (values) =>
      this.service.modifyCompetency({ ...newCompetency(this.domainID), ...values }),
    // The codes arrive joined by commas. They are spread last, so the unsaved form values can fill
    // the other fields but not replace the list of what to delete.
    remove: (DeleteCompetency, unsaved) =>
      this.service.deletecompetency({
        ...newCompetency(this.domainID),
        ...unsaved,
        DeleteCompetency,
      }),
    addReplies: namingReplies,
    modifyReplies: namingReplies,
    removeReplies: plainReplies,
    noneTicked: 'Please select Competancy ',
  };
}
