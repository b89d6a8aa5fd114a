/*
 * Offers the scheduler the requests of two other services and keeps no state of its own. Most go
 * unchanged to the service for mail templates. Events and template keys come from the general
 * communication service instead, with null for its second argument.
 */
import { inject, Service } from '@angular/core';
import { CommunicationService } from '../communication.service';
import { MailTemplateService } from '../mail-template.service';

type Id = number | string;

/** Requests of the scheduler. They are those of templates, but without a parameter for lists. */
@Service()
export class MiniSchedulerService {
  private readonly masters = inject(CommunicationService);
  private readonly templates = inject(MailTemplateService);

  GetDomain() {
    return this.templates.GetDomain();
  }

  GetLanguage(domainID: Id) {
    return this.templates.GetLanguage(domainID);
  }

  GetModuleData() {
    return this.templates.GetModuleData();
  }

  /**
   * The module code is accepted but not passed on, so the events depend on the domain alone.
   */
  GetEvents(_moduleCode: string, domainID: Id) {
    return this.masters.GetGenEvents(domainID, null);
  }

  GetCategory(domainID: Id) {
    return this.templates.GetCategory(domainID);
  }

  GetModes(domainID: Id) {
    return this.templates.GetModes(domainID);
  }

  GetTemplateKeys(domainID: Id) {
    return this.masters.GetTemplateKeys(domainID, null);
  }

  GetGridData(domainID: Id) {
    return this.templates.GetGridData(domainID);
  }

  GetTemplateDetails(domainID: Id, code: string, identifier: string) {
    return this.templates.GetTemplateDetails(domainID, code, identifier);
  }

  CreateUpdate(record: object) {
    return this.templates.CreateUpdate(record);
  }

  /**
   * The record states the action itself: the component sets its `flag` to DELETE.
   */
  DeleteTemplate(record: object) {
    return this.templates.DeleteTemplate(record);
  }

  GetSignatures(domainID: Id) {
    return this.templates.GetSignatures(domainID);
  }

  GetStaticToCcBccKeys() {
    return this.templates.GetStaticToCcBccKeys();
  }
}
