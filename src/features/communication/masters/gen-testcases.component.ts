import { Component, inject } from '@angular/core';
import { ids, isActive } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { GenTestcasesService } from './gen-testcases.service';

const testCases: Master<GenTestcasesService> = {
  title: 'TEST_CASES',
  code: 'testCaseCode',
  fields: [
    { name: 'testCaseID', label: 'TEST_CASE_ID', isNeeded: true },
    { name: 'shortDescription', label: 'SHORT_DESCRIPTION', isNeeded: true },
    { name: 'category', label: 'CATEGORY' },
    { name: 'testCaseType', label: 'TYPE' },
    { name: 'preparedBy', label: 'PREPARED_BY' },
    { name: 'updatedBy', label: 'UPDATED_BY' },
    { name: 'environment', label: 'ENVIRONMENT' },
    { name: 'detailedDescription', label: 'DETAILED_DESCRIPTION', kind: 'html' },
    { name: 'expectedResult', label: 'EXPECTED_RESULT', kind: 'html' },
    isActive,
  ],
  blank: {
    ...ids,
    process: '',
    domainName: '',
    testCaseCode: '',
    testCaseID: '',
    shortDescription: '',
    detailedDescription: '',
    category: '',
    testCaseType: '',
    preparedBy: '',
    updatedBy: '',
    expectedResult: '',
    environment: '',
    reviewedBy: '',
    reviewedOn: '',
    approveBy: '',
    approveOn: '',
    createdDateTime: '',
    createdBy: '',
    modifiedBy: '',
    modifiedDateTime: '',
    isActive: true,
  },
  always: { process: 'CREATE' },
  load: (service, domainID) => service.getTestcases(domainID),
  save: (service, record) => service.createTestcases(record),
  remove: (service, record) => service.deleteTest(record),
  says: {
    added: 'Testcases added successfully.',
    updated: 'Testcases updated successfully.',
    deleted: 'Testcases deleted.',
    nothing: 'Please Select Cases',
    taken: ['MODE NAME EXIST', 'Testcases name already exist'],
  },
  logs: {
    save: ['gentestcases', 'createGenTestcases', 'submit'],
    remove: ['gentestcases', 'DeleteMode', 'delete'],
  },
  textIDs: ['refUserID', 'refDomainID'],
};

/** The list of test cases for communications. */
@Component({
  selector: 'app-gentestcases',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class GenTestcasesComponent {
  protected readonly master = openMaster(testCases, inject(GenTestcasesService));
}
