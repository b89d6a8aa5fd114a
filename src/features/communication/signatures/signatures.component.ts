/*
 * Describes signatures to the shared master page and shows that page. The constant holds the
 * title, fields, blank record, requests and messages; `openMaster` joins it with the injected
 * service, and the result goes to both the page and the form that is rendered for a row. On the
 * page's `left` event the rows are reloaded, so the list shows what the server has by then.
 */
import { Component, inject } from '@angular/core';
import { ids, laterAudit } from '../masters/common-fields';
import { type Master, openMaster } from '../masters/master';
import { MasterPage } from '../masters/master-page';
import { SignatureForm } from './signature-form';
import { SignaturesService } from './signatures.service';

const signatures: Master<SignaturesService> = {
  title: 'SIGNATURES',
  code: 'identifier',
  fields: [
    { name: 'identifier', label: 'IDENTIFIER' },
    { name: 'name', label: 'NAME' },
    { name: 'description', label: 'DESCRIPTION' },
  ],
  blank: {
    ...ids,
    domainName: '',
    languageName: '',
    refLanguageID: null,
    signatureCode: '',
    signature: '',
    identifier: '',
    name: '',
    description: '',
    ...laterAudit,
    isActive: true,
    isDeleted: false,
    isDefault: false,
    isGlobal: false,
    isGlobalOld: false,
    modifyFlag: false,
    templateKeyCodes: '',
  },
  lists: { languageDetails: [], templateKeys: [] },
  always: { domainName: '', languageName: '' },
  // The service comes in as an argument, so this constant can be built when the module loads,
  // before anything can be injected.
  load: (service, domainID) => service.GetGridData(domainID),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.Delete(record),
  says: {
    added: 'Signature Added Successfully.',
    updated: 'Signature Updated Successfully.',
    deleted: 'SIGNATUREDELETESUCCESS',
    nothing: 'SIGNATURESELECTIONDELETE',
    taken: ['SIGNATURE IDENTIFIER EXIST', 'Signature Identifier Already Exists'],
    undeletable: 'SIGNATURE_WITH_COMMA',
    question: 'DELETE_SIGNATURES',
  },
  logs: {
    save: ['signatures', 'createNewRecord', 'submit'],
    remove: ['signatures', 'deleteSignature', 'delete'],
  },
};

/** The list of signatures for mails. */
@Component({
  selector: 'app-signatures',
  template: `
    <app-master-page [of]="master" (left)="master.rows.reload()">
      <ng-template let-row let-list="list">
        <app-signature-form [list]="list" [of]="master" [row]="row" />
      </ng-template>
    </app-master-page>
  `,
  imports: [MasterPage, SignatureForm],
})
export class SignaturesComponent {
  /**
   * A field initializer runs in an injection context, which `inject` needs; called later, from an
   * event handler, it would throw.
   */
  protected readonly master = openMaster(signatures, inject(SignaturesService));
}
