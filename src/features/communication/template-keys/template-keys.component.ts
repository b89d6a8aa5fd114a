import { Component } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { ids, isActive, laterAudit } from '../masters/common-fields';
import { type Master, openMaster } from '../masters/master';
import { MasterPage } from '../masters/master-page';
import { TemplateKeyForm } from './template-key-form';

const keys: Master = {
  title: 'TEMPLATE_KEYS',
  code: 'templateKeyCode',
  fields: [
    { name: 'name', label: 'KEY' },
    { name: 'identifier', label: 'IDENTIFIER' },
    { name: 'description', label: 'DESCRIPTION' },
    { name: 'sampleData', label: 'SAMPLE' },
    isActive,
  ],
  blank: {
    ...ids,
    domainName: '',
    templateKeyCode: '',
    identifier: '',
    name: '',
    description: '',
    ...laterAudit,
    isActive: true,
    isDeleted: false,
    isDefault: false,
    isGlobal: false,
    sampleData: '',
    extras: '',
    contentType: null,
    staticKey: false,
    valueFetchFromStaticKey: false,
    keyValueEncrypted: false,
    isEmbeddedImage: false,
  },
  lists: { languageDetails: [] },
  load: (service, domainID) => service.GetTemplateKeys(domainID, true),
  paths: { save: Communication.CreateUpdateTemplateKeys, remove: Communication.DeleteTemplateKeys },
  says: {
    added: 'Template Key Added Successfully.',
    updated: 'Template Key Updated Successfully.',
    deleted: 'Template Key Deleted Successfully.',
    nothing: 'Please Select Keys',
    taken: ['SIGNATURE NAME EXIST', 'Template Key name exist'],
  },
  logs: {
    save: ['templatekeys', 'createNewRecord', 'submit'],
    remove: ['templatekeys', 'deleteTemplateKeys', 'delete'],
  },
};

/** What stands in texts for a value that each mail gets of its own. */
@Component({
  selector: 'app-templatekeys',
  template: `
    <app-master-page [of]="master" (left)="master.rows.reload()">
      <ng-template let-row let-list="list">
        <app-template-key-form [list]="list" [of]="master" [row]="row" />
      </ng-template>
    </app-master-page>
  `,
  imports: [MasterPage, TemplateKeyForm],
})
export class TemplateKeysComponent {
  protected readonly master = openMaster(keys);
}
