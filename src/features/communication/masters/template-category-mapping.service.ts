import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Which categories mail templates belong to, and both to choose from. */
@Service()
export class TemplateCategoryMappingService {
  private readonly masters = inject(CommunicationService);

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  GetCategoryData(domainID: number) {
    return this.masters.GetData(Communication.GetCategory, domainID);
  }

  GetTemplateIdentifier(domainID: number) {
    return this.masters.GetTemplates(domainID);
  }

  GetGridData(domainID: number) {
    return this.masters.GetData(Communication.GetTemplateCategoryMapping, domainID);
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateTemplateCategoryMapping, record);
  }

  /** The record names them all, joined by ",". */
  DeleteTemplate(record: object) {
    return this.masters.send(Communication.DeletelTemplateCategoryMapping, record);
  }
}
