/*
 * Supplies the shared definition page with what is particular to users: the loaded list of masters
 * and fields, and a subject holding the wire names, text keys, places and requests to use. The
 * page visit is opened first, since the list request reads the domain ID from it. From then on the
 * definition page and its editor do the work and call back through the functions of the subject.
 * Those that depend on the kind send masters to one request and fields to another.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { userWire } from '#protocol/users/definitions';
import { AddModifyUserMasterService } from './add-modify-user-master.service';
import { DefinitionPage } from './definition-page';
import { definitionRow } from './definition-rows';
import type { DefinitionSubject } from './definition-subject';
import { classroomWords } from '../opening-words';

/** The page with the masters and fields that describe users. */
@Component({
  selector: 'app-addmodifyusermastercomponent',
  template: `
    <app-definition-page [page]="page" [subject]="subject" [definitions]="definitions" />
  `,
  imports: [DefinitionPage],
})
export class AddModifyUserMasterComponent extends BaseComponent {
  private readonly service = inject(AddModifyUserMasterService);

  /**
   * This has to stay above the definitions, because their initializer calls load on it at once.
   */
  protected readonly page = openPage('addModifyUserMasterService', {
    component: 'addModifyUserMaster.component',
  });
  /**
   * A null reply counts as an empty list. A row becomes a master if its kind text ends in
   * "master", whatever the case, and a field otherwise.
   */
  protected readonly definitions = this.page.load(
    'getUserMasterList()',
    () =>
      this.service
        .getUserMasterList(this.page.visitor.domainID)
        .pipe(map((rows) => (rows ?? []).map((row) => definitionRow(row, userWire)))),
    [],
  );
  /**
   * With asks off, activating and deactivating go ahead without a question, while deleting still
   * has the general one. There is no types member, so the editor gets an empty list of types.
   */
  protected readonly subject: DefinitionSubject = {
    wire: userWire,
    word: 'USER',
    exists: 'USERMASTERISEXISTS',
    asks: false,
    title: 'USER_DEFINITIONS',
    about: 'DEFINITIONS_TEXT',
    saving: {
      masters: 'addModifyUserMaster()',
      fields: [
        'addModifyUserFieldsService',
        'addModifyUserFieldsService.component',
        'addModifyUserFields()',
      ],
    },
    managing: [
      'addModifyUserFieldsService',
      'addModifyUserFieldsService.component',
      'getUserFieldsList()',
    ],
    places: {
      masters: [
        'addModifyUserMasterService',
        'addModifyUserMaster.component',
        'redirectToAddModifyUserData()',
      ],
      fields: [
        'addModifyUserFieldsService',
        'addModifyUserFieldsService.component',
        'getUserFieldsList()',
      ],
      controlTypes: [
        'addModifyUserFieldsService',
        'addModifyUserFieldsService.component',
        'getControlType()',
      ],
      categories: ['addModifyUserFieldsService', 'getCategories.component', 'getControlType()'],
    },
    start: {},
    needs: ['name', 'control', 'masterCategoryCode'],
    // The editor shows the returned key when a submission is invalid. A name of blanks is trimmed
    // to nothing and so counts as missing.
    fault: ({ name, control, masterCategoryCode }) =>
      name.trim() && control && masterCategoryCode
        ? undefined
        : 'PLEASEENTERVALIDINFORMATIONINRESPECTIVEFIELDS',
    // The id is a master's ID or a field's code, depending on the kind.
    details: (kind, domainID, id) =>
      kind === 'masters'
        ? this.service.getUserMasterDetails(domainID, id)
        : this.service.getUserFieldDetails(domainID, id),
    save: (kind, record) =>
      kind === 'masters'
        ? this.service.addModifyUserMaster(record)
        : this.service.addModifyUserFields(record),
    manage: (kind, body) =>
      kind === 'masters'
        ? this.service.manageUserMaster(body)
        : this.service.manageUserFields(body),
    controlTypes: () => this.service.getControlType(),
    categories: (domainID) => this.service.getCategories(domainID),
  };

  constructor() {
    super();
    this.page.log(classroomWords);
  }
}
