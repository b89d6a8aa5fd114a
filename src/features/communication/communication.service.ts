import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import type { TriggerAudienceRequest } from '#protocol/communication/trigger';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { given } from '#protocol/says-no';
import type { DomainRow, LanguageRow } from '#protocol/tenant-settings/paths';

type Id = number | string;

/** What the pages of the communication centre ask for. */
@Service()
export class CommunicationService extends BaseService {
  /** The rows behind an address, however the service says that there are none. */
  list<Row>(address: string): Observable<Row[]> {
    return this.api
      .get<readonly Row[] | null>(address)
      .pipe(map((reply) => [...listOf(given(reply))]));
  }

  /** The tenant's rows of a master. */
  GetData(path: string, Ref_Domain_ID: Id): Observable<MasterRow[]> {
    return this.list(queryText(path, { Ref_Domain_ID }));
  }

  /** Saves or deletes; the record says which rows. */
  send(path: string, record: object): Observable<unknown> {
    return this.api.post(path, record);
  }

  GetModes(domainID: Id): Observable<MasterRow[]> {
    return this.GetData(Communication.GetModes, domainID);
  }

  /** Those of every module. One page doesn't say whether it lists them. */
  GetGenEvents(Ref_Domain_ID: Id, isList: boolean | null = true): Observable<MasterRow[]> {
    const query = { moduleCode: 'null', Ref_Domain_ID, ...listed(isList) };
    return this.list(queryText(Communication.GetGenEvents, query));
  }

  GetTemplates(domainID: Id): Observable<MasterRow[]> {
    return this.GetData(Communication.GetTemplates, domainID);
  }

  /** Events to choose from, which tell whether people can unsubscribe. */
  GetEventDDLData(Ref_Domain_ID: Id, moduleCode?: string): Observable<MasterRow[]> {
    const query = { Ref_Domain_ID, ...(moduleCode !== undefined && { moduleCode }) };
    return this.list(queryText(Communication.EventDDLLisat, query));
  }

  /** Any reply means that the mails are on their way. */
  triggerForAudience(request: TriggerAudienceRequest): Observable<unknown> {
    return this.api.post(Communication.TriggerAudience, request);
  }

  /** Modules belong to all tenants. */
  GetGenModules(): Observable<MasterRow[]> {
    return this.list(Communication.GetGridData);
  }

  /** What a module can be bought under. */
  GetModule(): Observable<MasterRow[]> {
    return this.list(Communication.GetModule);
  }

  getServices(): Observable<MasterRow[]> {
    return this.list(Communication.GetServicesDetails);
  }

  GetAllDomain(): Observable<DomainRow[]> {
    return this.list(Communication.GetAllDomain);
  }

  /** Of tenant 0 those of global records. */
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
