/*
 * Defines the list that maps templates to categories and shows it on the shared master page. Both
 * fields are choices loaded from other lists, so an entry holds only codes and the columns look up
 * the names. The rows and both lists of choices are requested for the same tenant.
 */
import { Component, inject } from '@angular/core';
import { ids, laterAudit } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { TemplateCategoryMappingService } from './template-category-mapping.service';

const mappings: Master<TemplateCategoryMappingService> = {
  title: 'TEMPLATE_CATEGORIES',
  code: 'templateCategoryMappingCode',
  fields: [
    {
      name: 'templateCode',
      label: 'MAPPED_TEMPLATE',
      kind: 'choice',
      isNeeded: true,
      choices: {
        // With `isUsual`, a template without `isActive` still counts as in use and is offered.
        load: (service, domainID) => service.GetTemplateIdentifier(domainID),
        id: 'templateCode',
        text: 'identifier',
        isUsual: true,
      },
    },
    {
      name: 'categoryCode',
      label: 'CATEGORY',
      kind: 'choice',
      isNeeded: true,
      choices: {
        // Without `isUsual`, a category has to say that it is active, or it is offered only to
        // entries that have it already.
        load: (service, domainID) => service.GetCategoryData(domainID),
        id: 'categoryCode',
        text: 'name',
      },
    },
  ],
  blank: {
    ...ids,
    templateCategoryMappingCode: '',
    templateCode: '',
    categoryCode: '',
    ...laterAudit,
  },
  // Lets a parent tenant choose whose mappings to edit; for others the page shows no such field.
  tenants: (service) => service.GetDomain(),
  load: (service, domainID) => service.GetGridData(domainID),
  save: (service, record) => service.CreateUpdate(record),
  remove: (service, record) => service.DeleteTemplate(record),
  says: {
    added: 'MAPPING_ADDED',
    updated: 'MAPPING_CHANGED',
    deleted: 'MAPPING_DELETED',
    nothing: 'MAPPING_NONE',
    taken: ['MAPPED', 'MAPPING_KNOWN'],
  },
  logs: {
    save: ['templatecategorymapping', 'createNewRecord', 'submit'],
    remove: ['templatecategorymapping', 'DeleteTemplate', 'delete'],
  },
};

/** The list of categories to which mail templates belong. */
@Component({
  selector: 'app-templatecategorymapping',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class TemplateCategoryMappingComponent {
  protected readonly master = openMaster(mappings, inject(TemplateCategoryMappingService));
}
