/*
 * Defines the list of services and shows it on the shared master page. It is a managed master:
 * saves and deletions go to one address, and the record's flag tells them apart. `blank` starts
 * with 'INSERT', which the page replaces by 'DELETE' for a deletion.
 */
import { Component, inject } from '@angular/core';
import { ids, isActive, modes } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { ModeService } from './mode.service';
import { ServicesService } from './services.service';

/**
 * A master gets a single service object, but this one needs two: one for its entries, the other
 * for the choices of the mode field.
 */
interface Both {
  readonly own: ServicesService;
  readonly modes: ModeService;
}

const services: Master<Both> = {
  title: 'COMMUNICATION_SERVICES',
  code: 'ServiceCode',
  fields: [
    { name: 'ServiceIdentifier', label: 'IDENTIFIER', isNeeded: true },
    { name: 'ServiceName', label: 'NAME', isNeeded: true },
    { name: 'Description', label: 'DESCRIPTION', kind: 'area' },
    {
      name: 'Mode',
      label: 'MODE',
      kind: 'choice',
      choices: { ...modes, load: (service, domainID) => service.modes.GetModes(domainID) },
    },
    { ...isActive, name: 'IsActive' },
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
  // Takes no domain, unlike the modes offered in the form, which are loaded for the open tenant.
  load: ({ own }) => own.getServices(),
  save: ({ own }, record) => own.manageServices(record),
  remove: ({ own }, record) => own.manageServices(record),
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

/** The list of services that send communications. */
@Component({
  selector: 'app-services',
  template: '<app-master-page [of]="master" (left)="master.rows.reload()" />',
  imports: [MasterPage],
})
export class ServicesComponent {
  protected readonly master = openMaster(services, {
    own: inject(ServicesService),
    modes: inject(ModeService),
  });
}
