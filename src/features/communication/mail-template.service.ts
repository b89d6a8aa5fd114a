/*
 * Gathers the requests for standard templates, custom templates and layouts, so that their pages
 * need a single service. Lists that other masters share are passed on to `CommunicationService`,
 * whose `list` also fetches most lists asked for by query here. Records are sent in two ways:
 * saving goes through `sendForm`, as one escaped form field, while the two delete methods post the
 * record as it is. Replies to changes are returned as `unknown`, so the caller has to interpret
 * them.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import type {
  CustomTemplateDetails,
  CustomTemplateRecord,
  LayoutDetailRow,
  MailTemplateRecord,
  TemplateFilter,
  TemplateLayoutRecord,
} from '#protocol/communication/templates';
import type { TriggerAudienceRequest } from '#protocol/communication/trigger';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { common } from '#protocol/tenant-settings/paths';
import { CommunicationService } from './communication.service';

/**
 * Both forms are accepted, and the methods here pass the value on without converting it.
 */
type Id = number | string;

/** Requests for mail templates, and for the lists in their form. */
@Service()
export class MailTemplateService extends BaseService {
  private readonly masters = inject(CommunicationService);

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  GetLanguage(domainID: Id) {
    return this.masters.GetLanguage(domainID);
  }

  GetModuleData() {
    return this.masters.GetGenModules();
  }

  /** The events of all modules. The module isn't sent. */
  GetEvents(_moduleCode: string, domainID: Id, isList = false) {
    return this.masters.GetGenEvents(domainID, isList);
  }

  GetCategory(domainID: Id) {
    // Categories and signatures use the same call and differ just in the path.
    return this.masters.GetData(Communication.GetCategory, domainID);
  }

  GetModes(domainID: Id) {
    return this.masters.GetModes(domainID);
  }

  GetTemplateKeys(domainID: Id, isList = false) {
    return this.masters.GetTemplateKeys(domainID, isList);
  }

  GetSignatures(domainID: Id) {
    return this.masters.GetData(Communication.GetAllSignatures, domainID);
  }

  GetEventDDLData(domainID: Id, moduleCode?: string) {
    return this.masters.GetEventDDLData(domainID, moduleCode);
  }

  triggerForAudience(request: TriggerAudienceRequest) {
    return this.masters.triggerForAudience(request);
  }

  /** A list of `StaticRecipientKey` as JSON text. */
  GetStaticToCcBccKeys(): Observable<string> {
    return this.api.get(Communication.GetStaticToCcBccKeys);
  }

  GetGridData(domainID: Id) {
    return this.masters.GetTemplates(domainID);
  }

  getTempletsDataUsingFilter(filter: TemplateFilter): Observable<MasterRow[]> {
    // The spread makes a new array, so a caller can change the result without touching the reply.
    // A null reply goes through `listOf` first.
    return this.api
      .post<readonly MasterRow[] | null>(Communication.GetTemplateDetailsUsingFilter, filter)
      .pipe(map((reply) => [...listOf(reply)]));
  }

  getAllVersions(Ref_Domain_ID: Id): Observable<{ readonly Versions: string }[]> {
    // The parameter's name is also the name in the query, through the shorthand. Renaming it would
    // change the request, and the same goes for the other queries built this way.
    return this.masters.list(queryText(common.getAllTemplatesVersions, { Ref_Domain_ID }));
  }

  GetTemplateDetails(
    Ref_Domain_ID: Id,
    TemplateCode: string,
    Identifier: string,
  ): Observable<MailTemplateRecord[]> {
    // The flag is fixed here, as it is in `GetCustomTemplateList`; the details of a custom
    // template are asked for without one.
    const query = { Ref_Domain_ID, TemplateCode, Identifier, Flag: 'SELECT' };
    return this.masters.list(queryText(Communication.GetTemplateDetails, query));
  }

  /** Saves or deletes a template, as the record's flag says. */
  CreateUpdate(record: object): Observable<unknown> {
    // The list of templates deletes a standard template through this method, with the flag
    // `DELETE`, and not through `DeleteTemplate`.
    return this.sendForm(Communication.CreateUpdateTemplates, 'TemplateModelData', record);
  }

  DeleteTemplate(record: object): Observable<unknown> {
    return this.api.post(Communication.DeleteTemplate, record);
  }

  GetCustomTemplateList(Ref_Domain_ID: Id): Observable<MasterRow[]> {
    const query = { Ref_Domain_ID, Flag: 'GETLIST' };
    return this.masters.list(queryText(Communication.GetCustomTemplateList, query));
  }

  GetCustomTemplateDetails(
    Ref_Domain_ID: Id,
    CustomTemplateCode: string,
    Identifier: string,
  ): Observable<CustomTemplateDetails[]> {
    const query = { Ref_Domain_ID, CustomTemplateCode, Identifier };
    return this.masters.list(queryText(Communication.GetCustomTemplateDetails, query));
  }

  CreateUpdateCustomTemplate(record: CustomTemplateRecord): Observable<unknown> {
    const { CreateUpdateCustomTemplates } = Communication;
    // The field name differs for each kind of record, so it has to match the path it is sent to.
    return this.sendForm(CreateUpdateCustomTemplates, 'CustomTemplateModelData', record);
  }

  DeleteCustomTemplate(record: CustomTemplateRecord): Observable<unknown> {
    // This record is the body itself, neither wrapped in a form nor escaped.
    return this.api.post(Communication.DeleteCustomTemplate, record);
  }

  /** Saves or deletes a layout, as the record's flag says. */
  ManageTemplateLayout(record: TemplateLayoutRecord): Observable<unknown> {
    return this.sendForm(Communication.ManageTemplateLayout, 'TemplateLayoutModel', record);
  }

  GetTemplateLayoutList(refDomainID: Id, refUserID: Id): Observable<MasterRow[]> {
    const query = { refDomainID, refUserID };
    return this.masters.list(queryText(Communication.GetTemplateLayoutList, query));
  }

  GetTemplateLayoutDetails(
    refDomainID: Id,
    refUserID: Id,
    code: string,
  ): Observable<LayoutDetailRow[]> {
    const query = { refDomainID, refUserID, code };
    // `code` asks for one layout, yet the reply is still a list, so the caller has to pick its
    // row.
    return this.masters.list(queryText(Communication.GetTemplateLayoutDetails, query));
  }

  /** Sends the record as one field of a form, escaped as a whole. */
  private sendForm(path: string, field: string, record: object): Observable<unknown> {
    const form = new FormData();
    // The record becomes JSON first and is escaped after that, so the receiver has to unescape
    // before it parses. `{"a":"b c"}` goes out as `%7B%22a%22%3A%22b%20c%22%7D`. Members that are
    // `undefined` are left out by `JSON.stringify`.
    form.append(field, encodeURIComponent(JSON.stringify(record)));
    return this.api.post(path, form);
  }
}
