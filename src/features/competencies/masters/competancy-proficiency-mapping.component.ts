/*
 * Supplies the shared master page with a plan for the levels of competencies. Rows hold two codes,
 * one for the competency and one for the level, so two further lists are loaded to turn them into
 * names and to offer them as choices. Opening or saving an existing entry also fetches that one
 * entry again through `stored`, because the listed row may be out of date.
 */
import { Component, computed, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import {
  type CompetencyProficiencyRow,
  newCompetencyProficiency,
} from '#protocol/competencies/competencies';
import type { Choice } from '#ui/choice-field/choice-field';
import { CompetencyMasterPage } from './competency-master-page';
import { CompetencyProficiencyMappingService } from './competency-proficiency-mapping.service';
import { type MasterPlan, namingReplies, plainReplies } from './master-plan';
import { injectUseColumn } from './use-column';

/**
 * Ids become strings because the rows are looked up by string codes; a numeric id would otherwise
 * not be found in the Map.
 */
const namesOf = (choices: readonly Choice[]) =>
  new Map(choices.map(({ id, text }) => [String(id), text]));

/** The list of levels for each competency, with their meaning. */
@Component({
  selector: 'app-competancyproficiencymapping',
  template: `<app-competency-master-page [page]="page" [plan]="plan" />`,
  imports: [CompetencyMasterPage],
})
export class CompetancyProficiencyMappingComponent extends BaseComponent {
  private readonly service = inject(CompetencyProficiencyMappingService);

  protected readonly page = openPage('competancyproficiencymapping');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Sorted by name for the choice field, in the order of the user's locale.
   */
  private readonly competencies = this.page.load(
    'getcompdrop',
    () =>
      this.service
        .getCompetencyList(this.domainID)
        .pipe(
          map((rows) =>
            rows
              .map((row) => ({ id: row.Competency_Code, text: row.Competency_Name }))
              .toSorted((one, other) => one.text.localeCompare(other.text)),
          ),
        ),
    [],
  );
  /**
   * Unlike the competencies, the levels stay in the order in which the service sends them.
   */
  private readonly levels = this.page.load(
    'getprofdrop',
    () =>
      this.service
        .GetProficiencies(this.domainID)
        .pipe(
          map((rows) =>
            rows.map((row) => ({ id: row.Proficiency_Code, text: row.Proficiency_Name })),
          ),
        ),
    [],
  );
  /**
   * Computed, so the names follow once the choices have loaded; until then the Map is empty.
   */
  private readonly competencyNames = computed(() => namesOf(this.competencies.value()));
  private readonly levelNames = computed(() => namesOf(this.levels.value()));

  protected readonly plan: MasterPlan<CompetencyProficiencyRow> = {
    title: 'COMPETENCY_LEVELS',
    about: 'COMPETENCY_LEVELS_ABOUT',
    emptyTitle: 'NO_COMPETENCY_LEVELS',
    add: 'NEW_COMPETENCY_LEVEL',
    key: 'CP_Mapping_Code',
    rows: this.page.load(
      'getgrid',
      () => this.service.getCompetencyProficiencyMappingData(this.domainID),
      [],
    ),
    columns: [
      {
        field: 'Competency_Code',
        title: 'COMPETENCY',
        opens: true,
        // Falls back to the code while there is no name for it. A null code is looked up as '',
        // since the Map takes strings.
        value: ({ Competency_Code: code }) => this.competencyNames().get(code ?? '') ?? code,
      },
      {
        field: 'Proficiency_Code',
        title: 'LEVEL',
        value: ({ Proficiency_Code: code }) => this.levelNames().get(code ?? '') ?? code,
      },
      { field: 'Proficiency_Description', title: 'DESCRIPTION' },
      injectUseColumn(),
    ],
    // Gives “Anchoring: Knows” for the title of the form and the question before a deletion.
    // Without loaded names the codes stand in, and a null code leaves its side of the colon empty.
    nameOf: ({ Competency_Code: competency, Proficiency_Code: level }) =>
      [
        this.competencyNames().get(competency ?? '') ?? competency,
        this.levelNames().get(level ?? '') ?? level,
      ].join(': '),
    sortedBy: { field: 'Competency_Code' },
    fields: [
      {
        name: 'Competency_Code',
        label: 'COMPETENCY',
        missing: 'FIELD_MISSING',
        choices: this.competencies,
      },
      {
        name: 'Proficiency_Code',
        label: 'LEVEL',
        missing: 'LEVEL_MISSING',
        choices: this.levels,
      },
      { name: 'Proficiency_Description', label: 'DESCRIPTION', type: 'lines' },
    ],
    // Takes the first row of the reply. An empty list gives undefined, and the form then falls
    // back to the row it already has.
    stored: ({ CP_Mapping_Code }) =>
      this.service
        .competencyProficiencyMappingData(this.domainID, CP_Mapping_Code)
        .pipe(map(([row]) => row)),
    insert: (values) =>
      this.service.SaveCompetencyProficiencyMappingData({
        ...newCompetencyProficiency(this.domainID),
        ...values,
      }),
    // Fields that are neither in the form nor added by it, such as `Is_Ideal`, come from the blank
    // record and not from the stored entry.
    change: (values) =>
      this.service.modifyCompetencyProficiencyMappingData({
        ...newCompetencyProficiency(this.domainID),
        ...values,
      }),
    // Several mappings go in one request, their codes joined by commas. They come last so that
    // nothing in the unsaved values overrides them.
    remove: (CP_Mapping_Codes, unsaved) =>
      this.service.removeCompetencyProficiencyMappingData({
        ...newCompetencyProficiency(this.domainID),
        ...unsaved,
        CP_Mapping_Codes,
      }),
    addReplies: namingReplies,
    modifyReplies: plainReplies,
    removeReplies: plainReplies,
    noneTicked: 'Please select Proficiency ',
  };
}
