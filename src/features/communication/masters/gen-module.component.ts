import { Component, inject } from '@angular/core';
import { audit, description, ids, isOffered } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { GenModuleService } from './gen-module.service';

const modules: Master<GenModuleService> = {
  title: 'COMMUNICATION_MODULES',
  code: 'moduleCode',
  fields: [
    { name: 'name', label: 'NAME', isNeeded: true },
    { ...description, isNeeded: true },
    {
      name: 'purchaseID',
      label: 'PURCHASE_ID',
      kind: 'choice',
      isNeeded: true,
      choices: {
        load: (service) => service.GetModule(),
        id: 'purchaseID',
        text: 'moduleName',
        isUsual: true,
      },
    },
    isOffered,
  ],
  blank: {
    ...ids,
    moduleCode: '',
    name: '',
    description: '',
    purchaseID: 'Select Purchase ID',
    ...audit,
    isActive: true,
    isDeleted: false,
  },
  load: (service) => service.GetGridData(),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.Delete(record),
  says: {
    added: 'Module Added Successfully.',
    updated: 'Module Updated Successfully.',
    deleted: 'Module Deleted Successfully.',
    nothing: 'Please Select Module',
    taken: ['MODULE NAME EXIST', 'Module Name Already Exists.'],
    stays: 2000,
    gaps: 'Please Fill All Required Fields.',
  },
  logs: {
    save: ['Genmodule', 'createNewRecord', 'submit'],
    remove: ['Genmodule', 'delete Genmodule', 'delete'],
  },
  textIDs: ['refUserID', 'refDomainID'],
};

/** The list of modules to which events belong. All tenants share them. */
@Component({
  selector: 'app-genmodule',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class GenModuleComponent {
  protected readonly master = openMaster(modules, inject(GenModuleService));
}
