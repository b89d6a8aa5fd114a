/*
 * Passes the requests of the mapping page on to `CommunicationService`, adding just the path where
 * one is needed. It keeps no state: callers name the domain for each load, and records go out as
 * they are given.
 */
import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for the categories of mail templates. */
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
    // Serves new and changed mappings alike, so the record itself has to tell which it is.
    return this.masters.send(Communication.CreateUpdateTemplateCategoryMapping, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  DeleteTemplate(record: object) {
    return this.masters.send(Communication.DeletelTemplateCategoryMapping, record);
  }
}
