import { Component } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { audit, ids, isActive, nameAndDescription } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';

const categories: Master = {
  title: 'COMMUNICATION_CATEGORIES',
  code: 'categoryCode',
  fields: [...nameAndDescription, isActive],
  blank: {
    ...ids,
    categoryCode: '',
    name: '',
    description: '',
    ...audit,
    isActive: true,
    isDeleted: false,
  },
  load: (service, domainID) => service.GetData(Communication.GetCategory, domainID),
  paths: { save: Communication.CreateUpdateCategory, remove: Communication.DeleteCategories },
  says: {
    added: 'Category Added Successfully.',
    updated: 'Category Updated Successfully.',
    deleted: 'Category Deleted Successfully.',
    nothing: 'Select Category to Delete',
    taken: ['CATEGORY NAME EXIST', 'Category Name Already Exists.'],
  },
  logs: {
    save: ['Category', 'createNewRecord', 'submit'],
    remove: ['Category', 'delete Category', 'delete'],
  },
};

/** What communications are sorted by. */
@Component({
  selector: 'app-categories',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class CategoriesComponent {
  protected readonly master = openMaster(categories);
}
