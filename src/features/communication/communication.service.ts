import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import type { TriggerAudienceRequest } from '#protocol/communication/trigger';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import type { DomainRow, LanguageRow } from '#protocol/tenant-settings/paths';

type Id = number | string;

/** Requests of all pages for communication. */
@Service()
export class CommunicationService extends BaseService {
  /** The rows at an address; none in all the ways in which the service says so. */
  list<Row>(address: string): Observable<Row[]> {
    return this.api.get<readonly Row[] | null>(address).pipe(map((reply) => [...listOf(reply)]));
  }

  /** The tenant's rows in a master. */
  GetData(path: string, Ref_Domain_ID: Id): Observable<MasterRow[]> {
    return this.list(queryText(path, { Ref_Domain_ID }));
  }

  /** Saves or deletes rows, which the record names. */
  send(path: string, record: object): Observable<unknown> {
    return this.api.post(path, record);
  }

  GetModes(domainID: Id): Observable<MasterRow[]> {
    return this.GetData(Communication.GetModes, domainID);
  }

  /** The events of every module. One page leaves open whether it is a list. */
  GetGenEvents(Ref_Domain_ID: Id, isList: boolean | null = true): Observable<MasterRow[]> {
    const query = { moduleCode: 'null', Ref_Domain_ID, ...listed(isList) };
    return this.list(queryText(Communication.GetGenEvents, query));
  }

  GetTemplates(domainID: Id): Observable<MasterRow[]> {
    return this.GetData(Communication.GetTemplates, domainID);
  }

  /** Events for drop-downs, with whether people can unsubscribe from them. */
  GetEventDDLData(Ref_Domain_ID: Id, moduleCode?: string): Observable<MasterRow[]> {
    const query = { Ref_Domain_ID, ...(moduleCode !== undefined && { moduleCode }) };
    return this.list(queryText(Communication.EventDDLLisat, query));
  }

  /** Sends mails to audiences. Any reply is a success. */
  triggerForAudience(request: TriggerAudienceRequest): Observable<unknown> {
    return this.api.post(Communication.TriggerAudience, request);
  }

  /** The modules, which all tenants share. */
  GetGenModules(): Observable<MasterRow[]> {
    return this.list(Communication.GetGridData);
  }

  /** The kinds under which modules can be bought. */
  GetModule(): Observable<MasterRow[]> {
    return this.list(Communication.GetModule);
  }

  getServices(): Observable<MasterRow[]> {
    return this.list(Communication.GetServicesDetails);
  }

  GetAllDomain(): Observable<DomainRow[]> {
    return this.list(Communication.GetAllDomain);
  }

  /** The tenant's languages; with tenant 0 those for records that all tenants share. */
  GetLanguage(DomainID: Id): Observable<LanguageRow[]> {
    return this.list(queryText(Communication.GetLanguage, { DomainID }));
  }

  GetTemplateKeys(Ref_Domain_ID: Id, isList: boolean | null = false): Observable<MasterRow[]> {
    const query = { Ref_Domain_ID, ...listed(isList) };
    return this.list(queryText(Communication.GetTemplateKeys, query));
  }
}

function listed(isList: boolean | null): Readonly<Record<string, string>> {
  return isList === null ? {} : { IsList: String(isList) };
}
