import { Component, inject } from '@angular/core';
import { audit, domains, ids, isActive, modes, rowsOf } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { ApiDetailsService } from './api-details.service';

const apiDetails: Master<ApiDetailsService> = {
  title: 'API_DETAILS',
  code: 'apiDetailCode',
  fields: [
    { name: 'api', label: 'API_ADDRESS', isNeeded: true },
    {
      name: 'modeCode',
      label: 'MODE',
      kind: 'choice',
      isNeeded: true,
      choices: { ...modes, load: (service, domainID) => service.GetMode(domainID) },
    },
    {
      name: 'domainName',
      label: 'DOMAIN',
      kind: 'choice',
      isNeeded: true,
      choices: { ...domains, load: (service) => rowsOf(service.GetDomain()) },
    },
    { name: 'apiKey', label: 'API_KEY', kind: 'secret' },
    { name: 'secretKey', label: 'SECRET_KEY', kind: 'secret' },
    isActive,
  ],
  blank: {
    ...ids,
    apiDetailCode: '',
    modeCode: null,
    modeName: '',
    domainName: '',
    api: '',
    apiKey: '',
    secretKey: '',
    ...audit,
    isActive: true,
    isDeleted: false,
  },
  load: (service, domainID) => service.GetGridData(domainID),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.Delete(record),
  says: {
    added: 'Api Details Added Successfully.',
    updated: 'Api Details Updated Successfully.',
    deleted: 'Api Details Deleted Successfully.',
    nothing: 'Please select API Details',
  },
  logs: {
    save: ['Apidetails', 'createNewRecord', 'submit'],
    remove: ['Apidetails', 'delete Api details', 'delete'],
  },
  textIDs: ['refUserID'],
  // A changed entry stays with its tenant.
  ownIDs: ({ refDomainID }) => (refDomainID ? { refDomainID: Number(refDomainID) } : {}),
};

/** The list of providers' addresses and keys, for each mode of communication. */
@Component({
  selector: 'app-apidetails',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class ApiDetailsComponent {
  protected readonly master = openMaster(apiDetails, inject(ApiDetailsService));
}
