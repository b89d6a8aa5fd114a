import { Component, inject } from '@angular/core';
import { ids, isActive, laterAudit } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { BusinessRequirementService } from './business-requirement.service';

const requirements: Master<BusinessRequirementService> = {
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
  load: (service, domainID) => service.GetGridData(domainID),
  save: (service, record) => service.createBussinessreq(record),
  remove: (service, record) => service.Delete(record),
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

/** The list of the company's requirements for communications. */
@Component({
  selector: 'app-businessrequirement',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class BusinessRequirementComponent {
  protected readonly master = openMaster(requirements, inject(BusinessRequirementService));
}
