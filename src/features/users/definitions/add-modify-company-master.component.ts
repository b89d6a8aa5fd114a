/*
 * Supplies the shared `DefinitionPage` with what is particular to companies. One subject serves
 * two kinds, masters and fields: its callbacks for details, saving and managing get the kind and
 * choose the matching request of the service. `definitions` loads the masters of the visitor's
 * domain as rows, and both it and the subject use `companyWire` for the field names.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { companyWire } from '#protocol/users/definitions';
import { AddModifyCompanyMasterService } from './add-modify-company-master.service';
import { companyWord } from '../company-word';
import { DefinitionPage } from './definition-page';
import { definitionRow } from './definition-rows';
import type { DefinitionSubject } from './definition-subject';

/** The page with the masters and fields that describe companies. */
@Component({
  selector: 'app-addmodifycompanymaster',
  template: `
    <app-definition-page [page]="page" [subject]="subject" [definitions]="definitions" />
  `,
  imports: [DefinitionPage],
})
export class AddModifyCompanyMasterComponent extends BaseComponent {
  private readonly service = inject(AddModifyCompanyMasterService);

  /**
   * Has to be set before `definitions`, whose initializer calls `page.load`.
   */
  protected readonly page = openPage('addModifycompanyMasterService', {
    component: 'addModifycompanyMaster.component',
  });
  /**
   * Null from the server becomes an empty list before the rows are mapped, as `map` on null would
   * throw.
   */
  protected readonly definitions = this.page.load(
    'getcompanyMasterList()',
    () =>
      this.service
        .getCompanyMasterList(this.page.visitor.domainID)
        .pipe(map((rows) => (rows ?? []).map((row) => definitionRow(row, companyWire)))),
    [],
  );
  /**
   * `companyWord` reads the session while the component is being created, so `_base` must already
   * be set by the base class. A later change of the setting doesn't reach this text.
   */
  protected readonly subject: DefinitionSubject = {
    wire: companyWire,
    word: companyWord(this._base._appSessionObject),
    exists: 'COMPANYMASTERISEXISTS',
    asks: true,
    sortedBy: { field: 'name' },
    title: 'COMPANY_DEFINITIONS',
    about: 'DEFINITIONS_TEXT',
    saving: {
      masters: 'addModifycompanyMaster()',
      fields: [
        'addModifyCompanyFieldsService',
        'addModifyCompanyFieldsService.component',
        'addModifyCompanyFields()',
      ],
    },
    managing: [
      'addModifyCompanyFieldsService',
      'addModifyCompanyFieldsService.component',
      'getCompanyFieldsList()',
    ],
    places: {
      masters: [
        'addModifycompanyMasterService',
        'addModifycompanyMaster.component',
        'redirectToAddModifyUserData()',
      ],
      fields: [
        'addModifyCompanyFieldsService',
        'addModifyCompanyFieldsService.component',
        'getCompanyFieldsList()',
      ],
      controlTypes: [
        'addModifyCompanyFieldsService',
        'addModifyCompanyFieldsService.component',
        'getControlType()',
      ],
      categories: ['addModifyUserFieldsService', 'getCategories.component', 'getControlType()'],
      types: [
        'addModifyUserFieldsService',
        'addModifyUserFieldsService.component',
        'getControlType()',
      ],
    },
    start: { allow_Numeric: true, allow_Characters: true, minLength: '0', maxLength: '10' },
    needs: ['name', 'control'],
    // Gives the first fault found, or undefined if there is none. The control comes first: a name
    // of two spaces without a control asks for the control type, and with a control it asks for
    // the name, since trimming leaves nothing.
    fault: ({ name, control }) => {
      if (!control) return 'Please Select Control Type.';
      return name.trim() ? undefined : 'Please Enter Company Master Name.';
    },
    // Any kind other than 'masters' is taken as fields, here and in the two callbacks below, so a
    // third kind would need its own branch in each.
    details: (kind, domainID, code) =>
      kind === 'masters'
        ? this.service.getCompanyMasterDetails(domainID, code)
        : this.service.getCompanyFieldDetails(domainID, code),
    // The service posts masters and fields to different paths, so a record sent under the wrong
    // kind would reach the other one's endpoint.
    save: (kind, record) =>
      kind === 'masters'
        ? this.service.addModifyCompanyMaster(record)
        : this.service.addModifyCompanyFields(record),
    manage: (kind, body) =>
      kind === 'masters'
        ? this.service.manageCompanyMaster(body)
        : this.service.manageCompanyFields(body),
    // Control types are asked for without a domain, while categories and types depend on the one
    // passed in.
    controlTypes: () => this.service.getControlType(),
    categories: (domainID) => this.service.getCategories(domainID),
    types: (domainID) => this.service.getMastersType(domainID),
  };
}
