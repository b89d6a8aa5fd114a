import { Component } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { ids, laterAudit } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';

const mappings: Master = {
  title: 'TEMPLATE_CATEGORIES',
  code: 'templateCategoryMappingCode',
  fields: [
    {
      name: 'templateCode',
      label: 'MAPPED_TEMPLATE',
      kind: 'choice',
      isNeeded: true,
      choices: {
        load: (service, domainID) => service.GetData(Communication.GetTemplates, domainID),
        id: 'templateCode',
        text: 'identifier',
      },
    },
    {
      name: 'categoryCode',
      label: 'CATEGORY',
      kind: 'choice',
      isNeeded: true,
      choices: {
        load: (service, domainID) => service.GetData(Communication.GetCategory, domainID),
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
  isOfAnyTenant: true,
  load: (service, domainID) => service.GetData(Communication.GetTemplateCategoryMapping, domainID),
  paths: {
    save: Communication.CreateUpdateTemplateCategoryMapping,
    remove: Communication.DeletelTemplateCategoryMapping,
  },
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

/** Which categories mail templates belong to. */
@Component({
  selector: 'app-templatecategorymapping',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class TemplateCategoryMappingComponent {
  protected readonly master = openMaster(mappings);
}
