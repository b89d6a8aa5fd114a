/*
 * Sends the requests about workflows, each to its own path, with a body that the caller has
 * already put in an envelope. The methods pass on what the API client returns; they neither check
 * a reply nor keep it, so whether a save succeeded is for the caller to find out.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  WorkflowListReply,
  WorkflowMapping,
  WorkflowMappingReply,
  WorkflowRecord,
  WorkflowReply,
  WorkflowTypeReply,
  XrqRequestEnvelope,
} from '#protocol/product-requests/administration';
import { workflow } from '#protocol/product-requests/paths';
import { workflowRole, type WorkflowRole } from '#protocol/product-requests/roles';
import { enAppSession } from '#protocol/session-keys';

type WorkflowRequest = XrqRequestEnvelope & { readonly objWorkflow: WorkflowRecord };
/**
 * `WorkflowOn` in the mapping holds the code of the form.
 */
type MappingRequest = XrqRequestEnvelope & { readonly objWorkflowMappingInfo: WorkflowMapping };

/** Requests for workflows, with their forms and actions. */
@Service()
export class WorkflowService extends BaseService {
  /**
   * Worked out from the session's rows at each call, so a role that was switched meanwhile counts.
   */
  getUserType(): WorkflowRole | '' {
    return workflowRole(this._baseServiceHelper._appSessionObject.list(enAppSession.UserMasters));
  }

  WorkflowList(body: XrqRequestEnvelope): Observable<WorkflowListReply | null> {
    return this.api.post(workflow.WorkflowList, body);
  }

  WorkflowTypeList(body: XrqRequestEnvelope): Observable<WorkflowTypeReply | null> {
    return this.api.post(workflow.WorkflowTypeList, body);
  }

  /**
   * Adds and changes alike: the workflow page sends a null `WorkflowCode` for a new workflow and
   * the known code for an existing one.
   */
  AddModifyWorkflow(body: WorkflowRequest): Observable<WorkflowReply | null> {
    return this.api.post(workflow.AddModifyWorkflow, body);
  }

  RemoveWorkflow(body: WorkflowRequest): Observable<WorkflowReply | null> {
    return this.api.post(workflow.RemoveWorkflow, body);
  }

  /**
   * `IsActive` in the record is the state that is wanted, not the present one.
   */
  ActivateDeactivateWorkflow(body: WorkflowRequest): Observable<WorkflowReply | null> {
    return this.api.post(workflow.ActivateDeactivateWorkflow, body);
  }

  /**
   * The reply is typed as unknown, so a caller must check its shape before reading it.
   */
  WorkflowConditionTypeList(body: XrqRequestEnvelope): Observable<unknown> {
    return this.api.post(workflow.WorkflowConditionTypeList, body);
  }

  SaveWorkflowMapping(body: MappingRequest): Observable<WorkflowReply | null> {
    return this.api.post(workflow.SaveWorkflowMapping, body);
  }

  /**
   * The workflow page matches these to the workflows by `WorkflowCode` to find the form of each.
   */
  WorkflowMappingList(body: XrqRequestEnvelope): Observable<WorkflowMappingReply | null> {
    return this.api.post(workflow.WorkflowMappingList, body);
  }

  WorkflowActionTypeList(body: XrqRequestEnvelope): Observable<unknown> {
    return this.api.post(workflow.WorkflowActionTypeList, body);
  }

  GetWorkflowActions(body: XrqRequestEnvelope): Observable<unknown> {
    return this.api.post(workflow.GetWorkflowActions, body);
  }

  GetWorkflowConditions(body: XrqRequestEnvelope): Observable<unknown> {
    return this.api.post(workflow.GetWorkflowConditions, body);
  }

  GetWorkflowConditionLogics(body: XrqRequestEnvelope): Observable<unknown> {
    return this.api.post(workflow.GetWorkflowConditionLogics, body);
  }

  SaveWorkflowAction(body: XrqRequestEnvelope): Observable<unknown> {
    return this.api.post(workflow.SaveWorkflowAction, body);
  }
}
