/*
 * Sends what the form builder reads and changes to the server, one request for each method. Most
 * methods post the body as they get it, so the caller has to fill it completely. The last two
 * build a query from single values and send that with a GET request instead. Nothing is kept here
 * between calls, and errors are left to whoever subscribes.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { XrqRequestEnvelope } from '#protocol/product-requests/administration';
import type {
  ControlTypesReply,
  ControlTypesRequest,
  FormListReply,
  FormListRequest,
  FormReply,
  FormRequest,
  OptionReply,
  OptionRequest,
  QuestionReply,
  QuestionRequest,
  SectionFieldsReply,
  SectionRequest,
  SectionsReply,
  SettingRequest,
} from '#protocol/product-requests/form-builder';
import { xrq } from '#protocol/product-requests/paths';
import { queryText } from '#protocol/query-text';

/** Requests for the forms of the request workflow. */
@Service()
export class XrqAdminService extends BaseService {
  /**
   * The reply may be null, here as in the other methods whose type says so, and the caller has to
   * cover that.
   */
  createFormName(body: FormRequest): Observable<FormReply | null> {
    return this.api.post(xrq.addFormName, body);
  }

  createSectionName(body: SectionRequest): Observable<SectionsReply | null> {
    return this.api.post(xrq.addSectionName, body);
  }

  /**
   * Takes the same type of body as `createSectionName`, so only the path decides between adding
   * and deleting.
   */
  deleteSectionName(body: SectionRequest): Observable<unknown> {
    return this.api.post(xrq.deleteSectionName, body);
  }

  getControlTypes(body: ControlTypesRequest): Observable<ControlTypesReply | null> {
    return this.api.post(xrq.controlTypes, body);
  }

  addControl(body: QuestionRequest): Observable<QuestionReply | null> {
    return this.api.post(xrq.addControl, body);
  }

  addOption(body: OptionRequest): Observable<OptionReply | null> {
    return this.api.post(xrq.addOptions, body);
  }

  updateOption(body: OptionRequest): Observable<unknown> {
    return this.api.post(xrq.updateOptions, body);
  }

  /**
   * Takes the same type of body as `addControl`, but goes to the path for updates.
   */
  saveQuestions(body: QuestionRequest): Observable<unknown> {
    return this.api.post(xrq.updateControl, body);
  }

  updateSettings(body: SettingRequest): Observable<unknown> {
    return this.api.post(xrq.updateSettings, body);
  }

  getFormList(body: XrqRequestEnvelope | FormListRequest): Observable<FormListReply | null> {
    return this.api.post(xrq.FormNameWithSectionList, body);
  }

  getFormDetails(body: SectionRequest): Observable<SectionFieldsReply | null> {
    return this.api.post(xrq.formSectionDetailsList, body);
  }

  deletQuestion(body: SettingRequest): Observable<unknown> {
    return this.api.post(xrq.deleteQuestion, body);
  }

  /**
   * The two codes are both strings, so the compiler doesn't notice if they are swapped. The
   * domain's key is `Ref_Domain_Id` here, but `Ref_Domain_ID` in the next method.
   */
  deleteOptions(optionCode: string, userCode: string, domainID: number): Observable<unknown> {
    const query = {
      FieldDefaultValueCode: optionCode,
      Ref_Domain_Id: domainID,
      UserCode: userCode,
    };
    return this.api.get(queryText(xrq.deleteOption, query));
  }

  /**
   * One path serves several actions, and `flag` is passed on unchecked to tell them apart. The ids
   * of domain and user are both numbers, so their order needs care.
   */
  activedeactivedeleteform(
    domainID: number,
    formCode: string,
    userID: number,
    flag: string,
  ): Observable<unknown> {
    const query = { FormCode: formCode, Ref_Domain_ID: domainID, UserID: userID, flag };
    return this.api.get(queryText(xrq.activedeactivedeleteform, query));
  }
}
