/*
 * Sets up the page on which template keys are listed, added, changed and deleted. The constant
 * supplies the columns, a blank record, the requests and the messages, and the component joins it
 * with the service by `openMaster`. That one object goes to the page and to the form, which builds
 * the record to save from `blank`, with the row and the entries laid over it.
 */
import { Component, inject } from '@angular/core';
import { ids, isOffered, laterAudit } from '../masters/common-fields';
import { type Master, openMaster } from '../masters/master';
import { MasterPage } from '../masters/master-page';
import { TemplateKeyForm } from './template-key-form';
import { TemplateKeysService } from './template-keys.service';

/**
 * In `blank`, `contentType` is null and not an empty string, just as the form saves null when no
 * type is chosen.
 */
const keys: Master<TemplateKeysService> = {
  title: 'TEMPLATE_KEYS',
  code: 'templateKeyCode',
  fields: [
    { name: 'name', label: 'KEY' },
    { name: 'identifier', label: 'IDENTIFIER' },
    { name: 'description', label: 'DESCRIPTION' },
    { name: 'sampleData', label: 'SAMPLE' },
    isOffered,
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
  // With `true`, the rows also bring the values by language. The form reads them from
  // `languageDetails`; without them, a stored key would seem to have none.
  load: (service, domainID) => service.GetGridData(domainID, true),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.Delete(record),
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

/** The list of keys, in whose place mails get values. */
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
  protected readonly master = openMaster(keys, inject(TemplateKeysService));
}
