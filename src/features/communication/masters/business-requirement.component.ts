import { Component } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { ids, isActive, laterAudit } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';

const requirements: Master = {
  title: 'BUSINESS_REQUIREMENTS',
  code: 'businessRequirementCode',
  fields: [
    { name: 'identifier', label: 'IDENTIFIER', isNeeded: true },
    { name: 'shortDescription', label: 'SHORT_DESCRIPTION', isNeeded: true },
    { name: 'detailedDescription', label: 'DETAILED_DESCRIPTION', kind: 'html' },
    isActive,
  ],
  blank: {
    ...ids,
    businessRequirementCode: '',
    shortDescription: '',
    detailedDescription: '',
    identifier: '',
    domainName: '',
    ...laterAudit,
    isActive: true,
  },
  load: (service, domainID) => service.GetData(Communication.GetBusinessRequirements, domainID),
  paths: {
    save: Communication.CreateUpdateBusinessRequirements,
    remove: Communication.DeleteBusinessRequirements,
  },
  says: {
    added: 'Business Requirement Added Successfully.',
    updated: 'Business Requirement Updated Successfully.',
    deleted: 'Business Requirement Deleted Successfully.',
    nothing: 'Please select Bussiness requirement',
    taken: ['SIGNATURE NAME EXIST', 'Business Requirement Name Already Exists'],
  },
  logs: {
    save: ['BussinessReq', 'BussinessReq', 'submit'],
    remove: ['BussinessReq', 'BussinessReq', 'delete'],
  },
};

/** What the company wants of its communications. */
@Component({
  selector: 'app-businessrequirement',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class BusinessRequirementComponent {
  protected readonly master = openMaster(requirements);
}
