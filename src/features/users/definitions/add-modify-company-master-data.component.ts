/*
 * Supplies the shared `DefinitionValuePage` with what is particular to the values of companies'
 * masters. `values` loads the list and turns each wire record into a row, while `subject` bundles
 * the texts, the places for the log and the requests as callbacks. The masters come from the
 * service for masters, the other requests go to the service for values. Both conversion and
 * subject use `companyWire`, so that they agree on the field names.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import type { LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { companyWire } from '#protocol/users/definitions';
import { AddModifyCompanyMasterDataService } from './add-modify-company-master-data.service';
import { AddModifyCompanyMasterService } from './add-modify-company-master.service';
import { companyWord } from '../company-word';
import type { ValueSubject } from './definition-subject';
import { DefinitionValuePage } from './definition-value-page';
import { valueRow } from './value-record';

const masters: LogPlace = [
  'addModifyCompanyMasterDataService',
  'addModifyCompanyMasterDataService.component',
  'getCompanyMasterList()',
];

/** The page with the values of companies' masters. */
@Component({
  selector: 'app-addmodifycompanymasterdata',
  template: ` <app-definition-value-page [page]="page" [subject]="subject" [values]="values" /> `,
  imports: [DefinitionValuePage],
})
export class AddModifyCompanyMasterDataComponent extends BaseComponent {
  private readonly masterService = inject(AddModifyCompanyMasterService);
  private readonly service = inject(AddModifyCompanyMasterDataService);

  /**
   * Fields are set from top to bottom, so `page` has to stand above `values`, which calls it at
   * once.
   */
  protected readonly page = openPage('addModifyCompanyMasterService', {
    component: 'addModifycompanyMaster.component',
  });
  /**
   * The domain is read inside the callback, so each run takes the visitor's domain of that moment.
   * A null answer counts as no rows.
   */
  protected readonly values = this.page.load(
    'getcompanyMasterList()',
    () =>
      this.service
        .getCompanyMasterDataList(this.page.visitor.domainID)
        .pipe(map((rows) => (rows ?? []).map((row) => valueRow(row, companyWire)))),
    [],
  );
  /**
   * `word` is worked out once, when the component is created. A setting of " Supplier " gives
   * "SUPPLIER", and a blank one gives "COMPANY".
   */
  protected readonly subject: ValueSubject = {
    wire: companyWire,
    word: companyWord(this._base._appSessionObject),
    exists: 'COMPANYMASTERDATAISEXISTS',
    asks: true,
    sortedBy: { field: 'name' },
    isLoose: false,
    title: 'COMPANY_VALUES',
    saving: [
      'addModifycompanyMasterService',
      'addModifycompanyMaster.component',
      'addModifycompanyMaster()',
    ],
    managing: [
      'addModifyUserFieldsService',
      'addModifyUserFieldsService.component',
      'getUserFieldsList()',
    ],
    places: {
      masters,
      details: [
        'addModifycompanyMasterService',
        'addModifycompanyMaster.component',
        'getcompanyMasterList()',
      ],
    },
    // Arrow functions keep `this` bound to the component when the page calls them from the
    // subject.
    masters: (domainID) => this.masterService.getCompanyMasterList(domainID),
    details: (domainID, code) => this.service.getCompanyMasterDataDetails(domainID, code),
    parents: (domainID, master) => this.service.getParentCompanyMasterList(domainID, master),
    save: (record) => this.service.addModifyCompanyMasterData(record),
    manage: (body) => this.service.manageCompanyMasterData(body),
  };
}
