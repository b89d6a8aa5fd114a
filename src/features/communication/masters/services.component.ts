import { Component } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { ids, modes } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';

const services: Master = {
  title: 'COMMUNICATION_SERVICES',
  code: 'ServiceCode',
  fields: [
    { name: 'ServiceIdentifier', label: 'IDENTIFIER', isNeeded: true },
    { name: 'ServiceName', label: 'NAME', isNeeded: true },
    { name: 'Description', label: 'DESCRIPTION', kind: 'area' },
    { name: 'Mode', label: 'MODE', kind: 'choice', choices: modes },
    { name: 'IsActive', label: 'ACTIVE', kind: 'tick' },
  ],
  blank: {
    ServiceCode: '',
    ServiceIdentifier: '',
    ServiceName: '',
    Description: '',
    Mode: null,
    IsActive: false,
    flag: 'INSERT',
    ...ids,
  },
  load: (service) => service.getServices(),
  paths: { save: Communication.ManageService, remove: Communication.ManageService },
  says: {
    added: 'SERVICECREATED',
    updated: 'SERVICEUPDATED',
    deleted: 'SERVICEDELETED',
    nothing: 'SELECTSERVICETODELETE',
    question: 'AREYOUSOURDELETE',
  },
  logs: {
    load: 'getServices',
    save: ['communicationmodule', 'services', 'ManageRecord'],
    remove: ['communicationmodule', 'services', 'ManageRecord'],
  },
  isManaged: true,
};

/** The services that send communications. */
@Component({
  selector: 'app-services',
  template: '<app-master-page [of]="master" (left)="master.rows.reload()" />',
  imports: [MasterPage],
})
export class ServicesComponent {
  protected readonly master = openMaster(services);
}
