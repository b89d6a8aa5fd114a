import { Component, inject } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { ids, laterAudit } from '../masters/common-fields';
import { type Master, openMaster } from '../masters/master';
import { MasterPage } from '../masters/master-page';
import { SignatureForm } from './signature-form';
import { SignaturesService } from './signatures.service';

const signatures: Omit<Master, 'load'> = {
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
  paths: { save: Communication.CreateUpdateSignatures, remove: Communication.DeleteSignatures },
  says: {
    added: 'Signature Added Successfully.',
    updated: 'Signature Updated Successfully.',
    deleted: 'SIGNATUREDELETESUCCESS',
    nothing: 'SIGNATURESELECTIONDELETE',
    taken: ['SIGNATURE IDENTIFIER EXIST', 'Signature Identifier Already Exists'],
    undeletable: 'SIGNATURE_WITH_COMMA',
  },
  logs: {
    save: ['signatures', 'createNewRecord', 'submit'],
    remove: ['signatures', 'deleteSignature', 'delete'],
  },
};

/** What mails end with, in each language. */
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
  private readonly service = inject(SignaturesService);

  protected readonly master = openMaster({
    ...signatures,
    load: (_, domainID) => this.service.GetGridData(domainID),
    remove: (record) => this.service.Delete(record),
  });
}
