import { Component, inject } from '@angular/core';
import { audit, ids, isOffered, nameAndDescription } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { GenEventsService } from './gen-events.service';

const events: Master<GenEventsService> = {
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
      choices: { load: (service) => service.GetModuleData(), id: 'moduleCode', text: 'name' },
    },
    {
      name: 'priority',
      label: 'PRIORITY',
      kind: 'choice',
      choices: ['Low', 'General', 'High', 'Highest'],
    },
    { name: 'extras', label: 'EXTRAS', isHidden: true },
    { name: 'IsAvailableForUnsubscribe', label: 'CAN_UNSUBSCRIBE', kind: 'tick' },
    isOffered,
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
  load: (service, domainID) => service.GetGridData(domainID),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.DeleteGenEvents(record),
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

/** The list of events on which communications are sent, each in a module. */
@Component({
  selector: 'app-genevent',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class GenEventComponent {
  protected readonly master = openMaster(events, inject(GenEventsService));
}
