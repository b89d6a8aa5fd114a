import { Component, inject } from '@angular/core';
import { audit, ids, isOffered, nameAndDescription } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { CategoryService } from './category.service';

const categories: Master<CategoryService> = {
  title: 'COMMUNICATION_CATEGORIES',
  code: 'categoryCode',
  fields: [...nameAndDescription, isOffered],
  blank: {
    ...ids,
    categoryCode: '',
    name: '',
    description: '',
    ...audit,
    isActive: true,
    isDeleted: false,
  },
  load: (service, domainID) => service.GetData(domainID),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.Delete(record),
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

/** The list of categories for communications. */
@Component({
  selector: 'app-categories',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class CategoriesComponent {
  protected readonly master = openMaster(categories, inject(CategoryService));
}
