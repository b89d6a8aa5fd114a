import { Component } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { audit, ids, isActive, nameAndDescription } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';

const events: Master = {
  title: 'COMMUNICATION_EVENTS',
  code: 'eventCode',
  fields: [
    { name: 'identifier', label: 'IDENTIFIER', isNeeded: true },
    ...nameAndDescription,
    {
      name: 'moduleCode',
      label: 'MODULE',
      kind: 'choice',
      isNeeded: true,
      choices: { load: (service) => service.GetGenModules(), id: 'moduleCode', text: 'name' },
    },
    {
      name: 'priority',
      label: 'PRIORITY',
      kind: 'choice',
      choices: ['Low', 'General', 'High', 'Highest'],
    },
    { name: 'extras', label: 'EXTRAS', isHidden: true },
    { name: 'IsAvailableForUnsubscribe', label: 'CAN_UNSUBSCRIBE', kind: 'tick' },
    isActive,
  ],
  blank: {
    ...ids,
    eventCode: '',
    name: '',
    description: '',
    identifier: '',
    moduleCode: null,
    moduleName: '',
    priority: null,
    extras: '',
    ...audit,
    isActive: true,
    isDeleted: false,
    IsAvailableForUnsubscribe: false,
  },
  load: (service, domainID) => service.GetGenEvents(domainID),
  paths: { save: Communication.CreateUpdateGenEvents, remove: Communication.DeleteGenEvents },
  says: {
    added: 'Event Added Successfully.',
    updated: 'Event Updated Successfully.',
    deleted: 'Event Deleted Successfully.',
    nothing: 'Please Select Events',
    taken: ['MAPPED', 'Event Name Already Exists.'],
  },
  logs: {
    save: ['EventMgmt', 'createNewRecord', 'submit'],
    remove: ['EventMgmt', 'delete Event', 'delete'],
  },
};

/** What communications are sent about, each in a module. */
@Component({
  selector: 'app-genevent',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class GenEventComponent {
  protected readonly master = openMaster(events);
}
