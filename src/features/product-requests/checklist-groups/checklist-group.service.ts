/*
 * Sends the requests behind the checklist group pages and hands their replies on unchanged. Reads
 * and checks are GETs with their values in the query, while saving, deleting and switching are
 * POSTs with an envelope that the caller has built. Nothing is kept or mapped here, so callers
 * must deal with a null reply themselves.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  ChecklistGroupReply,
  ChecklistGroupRequest,
  GatewayReply,
  SequenceReply,
} from '#protocol/product-requests/administration';
import type { StatusReply } from '#protocol/product-requests/enquiries';
import { checklist, checkListgroup } from '#protocol/product-requests/paths';
import { workflowRole, type WorkflowRole } from '#protocol/product-requests/roles';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';

/** Requests for checklist groups of the request workflow. */
@Service()
export class ChecklistGroupService extends BaseService {
  /**
   * Needs no request, as the role is worked out from the user masters in the session at each call.
   */
  getUserType(): WorkflowRole | '' {
    return workflowRole(this._baseServiceHelper._appSessionObject.list(enAppSession.UserMasters));
  }

  /** All groups, or the one with this code. */
  getChecklistGroupDetails(domainID: number, code = ''): Observable<ChecklistGroupReply | null> {
    // Spreading an empty code adds nothing, so the parameter is left out altogether and the
    // request isn't narrowed to one group.
    const query = { Ref_Domain_Id: domainID, ...(code && { ChecklistGroupCode: code }) };
    return this.api.get(queryText(checkListgroup.getChecklistGroupDetails, query));
  }

  saveChecklistGroup(request: ChecklistGroupRequest): Observable<StatusReply | null> {
    return this.api.post(checkListgroup.saveChecklistGroup, request);
  }

  deleteChecklistGroup(request: ChecklistGroupRequest): Observable<StatusReply | null> {
    return this.api.post(checkListgroup.deleteChecklistGroup, request);
  }

  getGatewayDetails(domainID: number): Observable<GatewayReply | null> {
    return this.api.get(queryText(checkListgroup.getGatewayDetails, { Ref_Domain_Id: domainID }));
  }

  activateDeactivateChecklistGroup(request: ChecklistGroupRequest): Observable<StatusReply | null> {
    return this.api.post(checkListgroup.activateDeactivateChecklistGroup, request);
  }

  getAvailableSequenceNumber(flag: string): Observable<SequenceReply | null> {
    return this.api.get(queryText(checkListgroup.getAvailableSequenceNumber, { Flag: flag }));
  }

  validateChecklistGroupName(
    name: string,
    domainID: number,
    isTest: boolean,
  ): Observable<Partial<StatusReply> | null> {
    // The two checks call the domain `domainId`, while the reads call it `Ref_Domain_Id`, so their
    // queries can't share one object.
    const query = { checklistGroupName: name, domainId: domainID, isTest };
    return this.api.get(queryText(checkListgroup.validateChecklistGroupName, query));
  }

  /**
   * Expects a number, so the form converts its text first. An off `Status` in the reply is read
   * there as a taken place.
   */
  validateChecklistGroupSequence(
    number: number,
    domainID: number,
    isTest: boolean,
  ): Observable<Partial<StatusReply> | null> {
    const query = { SeqNumber: number, domainId: domainID, isTest };
    return this.api.get(queryText(checkListgroup.validateChecklistGroupSequence, query));
  }

  /**
   * Asks for checklists, not for their groups. Unlike in `getChecklistGroupDetails`, an empty code
   * is passed on in the query. The reply is untyped, so a caller has to narrow it before use.
   */
  getchecklistdetail(domainID: number, code = ''): Observable<unknown> {
    const query = { Ref_Domain_Id: domainID, ChecklistCode: code };
    return this.api.get(queryText(checklist.getchecklist, query));
  }
}
