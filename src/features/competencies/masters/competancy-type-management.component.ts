/*
 * Supplies the shared master page with a plan for competency types. It differs from the other
 * lists in its colour column, which is drawn by a template of this component, and in keeping the
 * ticks after a new type is added. The template shows a swatch if the row has a colour and nothing
 * otherwise.
 */
import { Component, inject, type TemplateRef, viewChild } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { CompetencyService } from '#data/competencies/competency.service';
import { type CompetencyTypeRow, newCompetencyType } from '#protocol/competencies/competencies';
import { CompetencyMasterPage } from './competency-master-page';
import { type MasterPlan, namingReplies, typeRemovalReplies } from './master-plan';
import { injectUseColumn } from './use-column';

/** The list of competency types, each with a colour. */
@Component({
  selector: 'app-competancytypemanagement',
  template: `
    <app-competency-master-page [page]="page" [plan]="plan" />
    <ng-template #swatch let-row>
      @if (row.Color) {
        <span class="swatch" [style.background-color]="row.Color"></span>
      }
    </ng-template>
  `,
  styles: `
    @layer page {
      .swatch {
        display: block;
        inline-size: 3rem;
        block-size: 1rem;
        border-radius: 2px;
      }
    }
  `,
  imports: [CompetencyMasterPage],
})
export class CompetancyTypeManagementComponent extends BaseComponent {
  private readonly service = inject(CompetencyService);
  /**
   * Must be declared before `plan`, which hands on the signal itself. The template does not exist
   * yet when the fields are initialised, so reading the signal there would give undefined.
   */
  private readonly swatch = viewChild<TemplateRef<unknown>>('swatch');

  protected readonly page = openPage('competancytypemanagement');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Built once for the component; what changes later reaches the list through the signals and
   * loads inside it.
   */
  protected readonly plan: MasterPlan<CompetencyTypeRow> = {
    title: 'COMPETENCY_TYPES',
    about: 'COMPETENCY_TYPES_ABOUT',
    emptyTitle: 'NO_COMPETENCY_TYPES',
    add: 'NEW_COMPETENCY_TYPE',
    key: 'Competency_Type_Code',
    rows: this.page.load('getGridData', () => this.service.getCompetencyTypes(this.domainID), []),
    columns: [
      { field: 'Competency_Type', title: 'NAME', opens: true },
      { field: 'Description', title: 'DESCRIPTION' },
      { field: 'Color', title: 'COLOUR', template: this.swatch },
      injectUseColumn(),
    ],
    nameOf: ({ Competency_Type }) => Competency_Type,
    sortedBy: { field: 'Competency_Type' },
    fields: [
      { name: 'Competency_Type', label: 'NAME', missing: 'FIELD_MISSING' },
      { name: 'Color', label: 'COLOUR', type: 'color' },
      { name: 'Description', label: 'DESCRIPTION', type: 'lines' },
    ],
    // An untouched colour is left out of the values, so the blank record decides what is sent for
    // it.
    insert: (values) =>
      this.service.addCompetencyType({ ...newCompetencyType(this.domainID), ...values }),
    // The values carry the type's code and state beside the typed fields, which keeps an inactive
    // type inactive.
    change: (values) =>
      this.service.modifyCompetencyType({ ...newCompetencyType(this.domainID), ...values }),
    // The joined codes are written after the unsaved values, so the latter cannot change which
    // types are named for deletion.
    remove: (Delete_Competency_Type_Code, unsaved) =>
      this.service.removeCompetencyType({
        ...newCompetencyType(this.domainID),
        ...unsaved,
        Delete_Competency_Type_Code,
      }),
    addReplies: namingReplies,
    modifyReplies: namingReplies,
    removeReplies: typeRemovalReplies,
    noneTicked: 'Please select Competency Type',
    keepsTicks: true,
  };
}
