/*
 * Supplies the shared `DefinitionValuePage` with what is particular to the values of user masters.
 * `values` loads the records of the visitor's domain and maps them with `userWire`, and `subject`
 * gives the page its texts, its places for the log and callbacks into two services. On creation
 * the component also logs `classroomWords` through its page.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { userWire } from '#protocol/users/definitions';
import { AddModifyUserMasterDataService } from './add-modify-user-master-data.service';
import { AddModifyUserMasterService } from './add-modify-user-master.service';
import type { ValueSubject } from './definition-subject';
import { DefinitionValuePage } from './definition-value-page';
import { classroomWords } from '../opening-words';
import { valueRow } from './value-record';

/** The page with the values of user masters. */
@Component({
  selector: 'app-addmodifyusermasterdatacomponent',
  template: ` <app-definition-value-page [page]="page" [subject]="subject" [values]="values" /> `,
  imports: [DefinitionValuePage],
})
export class AddModifyUserMasterDataComponent extends BaseComponent {
  private readonly masterService = inject(AddModifyUserMasterService);
  private readonly service = inject(AddModifyUserMasterDataService);

  /**
   * Stands above `values` because that initializer already needs it.
   */
  protected readonly page = openPage('addModifyUserMasterService', {
    component: 'addModifyUserMaster.component',
  });
  /**
   * A null answer becomes an empty list, so that the mapping to rows has something to run on.
   */
  protected readonly values = this.page.load(
    'getUserMasterList()',
    () =>
      this.service
        .getUserMasterDataList(this.page.visitor.domainID)
        .pipe(map((rows) => (rows ?? []).map((row) => valueRow(row, userWire)))),
    [],
  );
  /**
   * Here `word` is fixed, so no session setting is read for it.
   */
  protected readonly subject: ValueSubject = {
    wire: userWire,
    word: 'USER',
    exists: 'USERMASTERDATAISEXISTS',
    asks: false,
    isLoose: true,
    title: 'USER_VALUES',
    saving: 'addModifyUserMaster()',
    managing: [
      'addModifyUserFieldsService',
      'addModifyUserFieldsService.component',
      'getUserFieldsList()',
    ],
    places: {
      masters: [
        'addModifyUserMasterDataService',
        'addModifyUserMasterDataService.component',
        'getUserMasterList()',
      ],
      details: [
        'addModifyUserMasterService',
        'addModifyUserMaster.component',
        'getUserMasterList()',
      ],
    },
    masters: (domainID) => this.masterService.getUserMasterList(domainID),
    // The third argument of the request is an id, sent as `UserMasterDataID`, and not a code as
    // for companies.
    details: (domainID, id) => this.service.getUserMasterDataDetails(domainID, id),
    parents: (domainID, master) => this.service.getParentUserMasterList(domainID, master),
    save: (record) => this.service.addModifyUserMasterData(record),
    manage: (body) => this.service.manageUserMasterData(body),
  };

  constructor() {
    // The field initializers run as soon as `super()` returns, so `page` is ready for the call
    // below it.
    super();
    this.page.log(classroomWords);
  }
}
