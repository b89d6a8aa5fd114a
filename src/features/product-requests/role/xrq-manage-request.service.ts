/*
 * Sends the requests for enquiries to the server, and holds the role in which the user acts. The
 * role is worked out from the user masters in the session, on creation and after each sign-in;
 * other code may replace it, and a sign-out clears it. The request methods pass on what they are
 * given, so callers add the fields from `caller()` themselves.
 */
import { inject, Service, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { EventBus } from '#core/event-bus';
import type {
  AdvancedFilterReply,
  AdvancedFilterRequest,
  EnquiryFormReply,
  EnquiryListReply,
  EnquiryRequest,
  FeedbackReply,
  FieldValueRequest,
  FlagRequest,
  StatusCountReply,
  StatusHistoryReply,
  StatusReply,
} from '#protocol/product-requests/enquiries';
import { xrq } from '#protocol/product-requests/paths';
import {
  grantedRoles,
  workflowRole,
  type WorkflowRole,
  XrqUserType,
} from '#protocol/product-requests/roles';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import type { UserMasterValue, UserRecord } from '#protocol/sign-in/user-record';

/** Requests for enquiries, and the role in which the user works on them. */
@Service()
export class XrqManageRequestService extends BaseService {
  /**
   * Field initialisers run right after `super()`, so the session is there when the constructor
   * calls `init()`.
   */
  private readonly session = this._baseServiceHelper._appSessionObject;
  /** The role since the last change; undefined if it is still that of the sign-in. */
  private readonly role = signal<WorkflowRole | '' | undefined>(undefined);

  /**
   * `init()` replaces both lists as a whole. They are plain fields, not signals, so a computed
   * value that reads them doesn't follow a change.
   */
  userType: readonly UserMasterValue[] = [];
  designation: readonly UserMasterValue[] = [];

  constructor() {
    super();
    const events = inject(EventBus);
    // The next user must not have this role.
    events.subscribe('signOut', () => this.role.set(undefined));
    // The role must be cleared before `init()`, which hands the present role to `workflowRole`.
    // Otherwise the former user's role would take part in the choice.
    events.subscribe('signIn', () => {
      this.role.set(undefined);
      this.init();
    });
    // A service created after the sign-in has missed that event, so it reads the masters here as
    // well.
    this.init();
  }

  /** Finds the user's role by his values in the user masters. */
  init(): void {
    const masters = this.session.list(enAppSession.UserMasters);
    const named = (name: string) => masters.filter((one) => one.UserMaster_Name === name);
    this.userType = named('UserType');
    this.designation = named('Designation');
    // An earlier choice is passed along, with '' for none. From here on the signal is no longer
    // undefined, even if no role was found.
    this.role.update((before) => workflowRole(masters, before ?? ''));
  }

  /**
   * Only undefined falls through to the masters, as between a sign-out and the next sign-in. A
   * stored '' is returned as it is and means no role.
   */
  get userTypeDataStatus(): WorkflowRole | '' {
    return this.role() ?? workflowRole(this.session.list(enAppSession.UserMasters));
  }

  set userTypeDataStatus(role: WorkflowRole | '') {
    this.role.set(role);
  }

  getUserType(): WorkflowRole | '' {
    return this.userTypeDataStatus;
  }

  /** The roles that the user may choose. */
  granted(): readonly WorkflowRole[] {
    // The parsing and the look at the masters both stand inside, since a text that isn't JSON and
    // a parsed null each throw.
    try {
      const user = JSON.parse(this.session.text(enAppSession.currentUser)) as UserRecord;
      return grantedRoles(user.UserMasters);
    } catch {
      return []; // nobody is signed in, or without such data
    }
  }

  /** The user's fields in requests for enquiries. Without a role there is no `UserType_Id`. */
  caller(): Pick<EnquiryRequest, 'UserType_Id' | 'UserCode' | 'Ref_Domain_ID'> {
    const role = this.getUserType();
    // Spreading '' adds no key, so the field is left out instead of being sent empty.
    return {
      ...(role && { UserType_Id: XrqUserType[role] }),
      UserCode: this.session.text(enAppSession.UserCode),
      Ref_Domain_ID: Number(this.session.text(enAppSession.domainID)),
    };
  }

  /**
   * Nothing is added to the request here or in the methods below, and the reply may be null.
   */
  GetProductEnquiryByUser(request: EnquiryRequest): Observable<EnquiryListReply | null> {
    return this.api.post(xrq.GetProductEnquiryByUser, request);
  }

  GetProductEnquiryFormFields(request: EnquiryRequest): Observable<EnquiryFormReply | null> {
    return this.api.post(xrq.GetProductEnquiryFormFields, request);
  }

  /**
   * Answers with a form, whereas the other methods that save answer with a status.
   */
  SaveNewProductEnquiry(request: EnquiryRequest): Observable<EnquiryFormReply | null> {
    return this.api.post(xrq.SaveNewProductEnquiry, request);
  }

  SaveEnquiryFlag(request: FlagRequest): Observable<StatusReply | null> {
    return this.api.post(xrq.SaveEnquiryFlag, request);
  }

  GetProductEnquiryStatusCount(
    userType: number | '',
    userID: string,
    domainID: string,
  ): Observable<StatusCountReply | null> {
    // These keys are spelled differently from those in `caller()`, so its result can't be used in
    // their place.
    const query = { Ref_UserType_ID: userType, Ref_user_ID: userID, Ref_Domain_Id: domainID };
    return this.api.get(queryText(xrq.GetProductEnquiryStatusCount, query));
  }

  getAdvanceFilters(request: AdvancedFilterRequest): Observable<AdvancedFilterReply | null> {
    // The path has another name than the method: the filters come from
    // `GetUserProductEnquiryStatus`.
    return this.api.post(xrq.GetUserProductEnquiryStatus, request);
  }

  SaveEnquiryFormFieldValue(request: FieldValueRequest): Observable<StatusReply | null> {
    return this.api.post(xrq.SaveEnquiryFormFieldValue, request);
  }

  SaveProductEnquiryStatus(request: EnquiryRequest): Observable<StatusReply | null> {
    return this.api.post(xrq.SaveProductEnquiryStatus, request);
  }

  GetEnquiryFeedbacks(request: EnquiryRequest): Observable<FeedbackReply | null> {
    return this.api.post(xrq.GetEnquiryFeedbacks, request);
  }

  GetEnquiryStatusActionHistory(request: EnquiryRequest): Observable<StatusHistoryReply | null> {
    return this.api.post(xrq.GetEnquiryStatusActionHistory, request);
  }
}
