/*
 * Answers users' requests about product enquiries: listing them, beginning one, filling in its
 * form, flagging it and moving it to another status. Each handler passes through `asRole`, which
 * matches the user type in the request with the roles granted to the caller. Those about a single
 * enquiry go through `onEnquiry` as well, which searches only what `seenBy` shows to that role.
 * Handlers change the enquiry objects in the tenant's store directly, so a later request reads
 * what an earlier one wrote. Failed checks are answered with a reply, not with an exception.
 */
import { exact } from '#demo-server/manners';
import {
  type Enquiry,
  fieldValue,
  statusesOf,
} from '#demo-server/subjects/product-requests/demo-enquiries';
import { gateways, requestsOf } from '#demo-server/subjects/product-requests/store';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import type {
  AdvancedFilterReply,
  EnquiryFormReply,
  EnquiryListReply,
  EnquiryRequest,
  EnquiryRow,
  FeedbackReply,
  FieldValueRequest,
  FlagRequest,
  StatusCountReply,
  StatusHistoryReply,
  StatusReply,
} from '#protocol/product-requests/enquiries';
import { xrq } from '#protocol/product-requests/paths';
import { grantedRoles, type WorkflowRole, XrqUserType } from '#protocol/product-requests/roles';

interface Visitor {
  readonly tenant: Tenant;
  readonly account: Account;
  readonly role: WorkflowRole;
}

/**
 * Both objects are shared between replies, so handlers spread `done` into a new object when they
 * have more to send.
 */
const [refused, done] = [{ Status: 0 }, { Status: 1 }] as const;

/**
 * Answers users who have one of the roles in the request. The user masters say which roles somebody
 * has.
 */
function asRole<Reply extends object>(
  userType: unknown,
  { account, tenant }: Call,
  answer: (visitor: Visitor) => Reply | typeof refused,
): Reply | typeof refused {
  // A call without an account gets an empty list here and is refused below.
  const roles = account ? grantedRoles(account.person.UserMasters) : [];
  // `Number` accepts the type as a number from a body or as text from a query. A type missing from
  // the body becomes NaN, which equals no role.
  const role = roles.find((one) => XrqUserType[one] === Number(userType));
  return account && role ? answer({ tenant, account, role }) : refused;
}

function seenBy({ tenant, account, role }: Visitor): Enquiry[] {
  // Somebody's own enquiry counts only under the role it was begun with. A person with two roles
  // doesn't see it under the other one, unless its status is open to that role.
  const isOwn = (one: Enquiry) => one.userCode === account.person.UserCode && one.role === role;
  return requestsOf(tenant).enquiries.filter(
    (one) => statusesOf[role].includes(one.EnquiryStatus_Id) || isOwn(one),
  );
}

/** Answers requests about one enquiry, if the caller may see it. */
function onEnquiry<Reply extends object>(
  answer: (enquiry: Enquiry, body: unknown, visitor: Visitor) => Reply | typeof refused,
) {
  return (call: Call): Reply | typeof refused => {
    const request = call.body as EnquiryRequest;
    return asRole(request.UserType_Id, call, (visitor) => {
      // Because only visible enquiries are searched, an unknown code and a code the role may not
      // see get the same refusal.
      const enquiry = seenBy(visitor).find((one) => one.EnquiryCode === request.EnquiryCode);
      return enquiry ? answer(enquiry, call.body, visitor) : refused;
    });
  };
}

function rowOf(enquiry: Enquiry): EnquiryRow {
  const { EnquiryCode, EnquiryStatus_Id, history, IsFlagged, userCode, values } = enquiry;
  // A map keeps the order of insertion, so the enquiry is named after the answer that was stored
  // first, whatever the sequence of the questions. Changing that answer later keeps its place.
  const [first] = values.values();
  // Name and date fall back to empty text. An enquiry fresh from `create` has no answers and
  // therefore no name yet, but it does have a first history entry, which dates it.
  return {
    EnquiryCode,
    EnquiryStatus_Id,
    IsFlagged,
    EnquiryName: first?.EnquiryFieldValue ?? '',
    CreatedBy: userCode,
    CreatedOn: history[0]?.ActionOn ?? '',
  };
}

/** An enquiry's form with its answers. */
function formOf(tenant: Tenant, { EnquiryCode, FormCode, values }: Enquiry): EnquiryFormReply {
  // The form is looked up for each reply instead of being copied into the enquiry, so edits in the
  // form builder also show in enquiries begun earlier.
  const form = requestsOf(tenant).forms.find((one) => one.FormCode === FormCode);
  if (!form) return refused;
  const { FormName, sections } = form;
  // `toSorted` returns copies, which leaves the stored order alone. Questions drive the result: an
  // answer whose question was deleted stays in `values` but isn't sent, and a question without an
  // answer gets a value made from its code alone.
  const objFormSectionInfoList = sections
    .toSorted((one, other) => one.Sequence - other.Sequence)
    .map(({ fields, ...section }) => ({
      ...section,
      objFormCreatorFieldInfoList: fields
        .toSorted((one, other) => one.Sequence - other.Sequence)
        .map((field) => ({
          ...field,
          OptionList: field.OptionList.map(exact), // `exact`, since "No" is an answer here
          objEnquiryFormFieldValueInfo: exact(
            values.get(field.FormCreatorFieldCode) ?? fieldValue(field.FormCreatorFieldCode),
          ),
        })),
    }));
  const objFormInfo = { FormCode, FormName, objFormSectionInfoList };
  return { ...done, objEnquiryFormInfo: { EnquiryCode, objFormInfo } };
}

/** Begins an enquiry, with the form of the newest active workflow. */
function create({ tenant, account, role }: Visitor): EnquiryFormReply {
  const { enquiries, mappings, workflows } = requestsOf(tenant);
  const running = workflows.filter(({ IsActive }) => IsActive);
  // Workflows are appended when they are saved, so the last one with a mapping is the newest. In
  // the store's initial data the workflows at index 21, 22 and 23 are active; 23 has no mapping,
  // so 22, "New product, version 23", supplies the form.
  const mapping = running
    .map(({ WorkflowCode }) => mappings.find((one) => one.WorkflowCode === WorkflowCode))
    .findLast((one) => one !== undefined);
  if (!mapping) return refused;
  // The first status depends on the role, and the same number opens the history below.
  const EnquiryStatus_Id = role === 'CM' ? 1 : 2;
  const { UserCode: userCode } = account.person;
  // The code is derived from the length of the list: with 3 enquiries stored, the next is ENQ2004.
  // This needs a list that never shrinks, or a number would be given out twice.
  const enquiry: Enquiry = {
    EnquiryCode: `ENQ${2001 + enquiries.length}`,
    EnquiryStatus_Id,
    IsFlagged: false,
    FormCode: mapping.WorkflowOn,
    userCode,
    role,
    values: new Map(),
    feedbacks: [],
    history: [{ EnquiryStatus_Id, ActionBy: userCode, ActionOn: today() }],
  };
  // Added at the front, since `seenBy` keeps the stored order and the newest enquiry thus comes
  // first in lists.
  enquiries.unshift(enquiry);
  return formOf(tenant, enquiry);
}

/**
 * The day in UTC as YYYY-MM-DD, the first ten characters of the ISO text. Near midnight it can
 * differ from the local date.
 */
function today(): string {
  return new Date().toISOString().slice(0, 10);
}

/**
 * Tells which statuses occur among the visible enquiries, not how many enquiries have each.
 * Statuses 4, 2 and 4 give a list of 2 and 4.
 */
function countByStatus(call: Call): StatusCountReply {
  const { account, query } = call;
  // Callers can only ask about themselves. Without an account the right side is undefined, which
  // no number equals, so the reply is empty then, too.
  if (Number(query.get('Ref_user_ID')) !== account?.person.id) return {};
  return asRole(query.get('Ref_UserType_ID'), call, (visitor): StatusCountReply => {
    const statuses = new Set(seenBy(visitor).map(({ EnquiryStatus_Id }) => EnquiryStatus_Id));
    return {
      objUserProductEnquiryStatusCountList: [...statuses]
        .map((EnquiryStatus_Id) => ({ EnquiryStatus_Id }))
        .sort((one, other) => one.EnquiryStatus_Id - other.EnquiryStatus_Id),
    };
  });
}

export const enquiries: Subject = {
  users: {
    [`POST ${xrq.GetProductEnquiryByUser}`]: (call): EnquiryListReply =>
      asRole((call.body as EnquiryRequest).UserType_Id, call, (visitor) => ({
        ...done,
        objProductEnquiryInfoList: seenBy(visitor).map(rowOf),
      })),
    [`GET ${xrq.GetProductEnquiryStatusCount}`]: countByStatus,
    [`POST ${xrq.GetUserProductEnquiryStatus}`]: (call): AdvancedFilterReply =>
      asRole((call.body as EnquiryRequest).UserType_Id, call, (visitor) => {
        // Own enquiries can have a status outside the role's list, so the statuses actually seen
        // are added to those the role may see.
        const seen = new Set(seenBy(visitor).map(({ EnquiryStatus_Id }) => EnquiryStatus_Id));
        // A gateway stays in the reply even if none of its statuses is left; its list is then
        // empty.
        const objGatewayInfoList = gateways.map(({ statuses, ...gateway }) => ({
          ...gateway,
          objProductEnquiryStatuInfoList: statuses
            .filter((id) => seen.has(id) || statusesOf[visitor.role].includes(id))
            .map((EnquiryStatus_Id) => ({ EnquiryStatus_Id })),
        }));
        return { ...done, objGatewayInfoList };
      }),
    [`POST ${xrq.SaveNewProductEnquiry}`]: (call): EnquiryFormReply =>
      asRole((call.body as EnquiryRequest).UserType_Id, call, create),
    [`POST ${xrq.GetProductEnquiryFormFields}`]: onEnquiry((enquiry, _, { tenant }) =>
      formOf(tenant, enquiry),
    ),
    [`POST ${xrq.SaveEnquiryFlag}`]: onEnquiry<StatusReply>((enquiry, body) => {
      enquiry.IsFlagged = (body as FlagRequest).objEnquiryFlagInfo.IsFlagged;
      return done;
    }),
    [`POST ${xrq.SaveEnquiryFormFieldValue}`]: onEnquiry<StatusReply>(({ values }, body) => {
      const { objEnquiryFormFieldValueInfo: value } = body as FieldValueRequest;
      // A second answer to the same question replaces the first, since the map is keyed by the
      // question's code.
      values.set(value.FormCreatorFieldCode, value);
      return done;
    }),
    [`POST ${xrq.SaveProductEnquiryStatus}`]: onEnquiry(
      (enquiry, body, { account }): StatusReply => {
        const { EnquiryStatus_Id } = body as EnquiryRequest;
        // A missing or zero status is refused before anything changes.
        if (!EnquiryStatus_Id) return refused;
        // Status and history have to change together. After this the enquiry may drop out of the
        // caller's view, if the role's list lacks the new status and the enquiry isn't the
        // caller's own.
        enquiry.EnquiryStatus_Id = EnquiryStatus_Id;
        const { UserCode: ActionBy } = account.person;
        enquiry.history.push({ EnquiryStatus_Id, ActionBy, ActionOn: today() });
        return done;
      },
    ),
    [`POST ${xrq.GetEnquiryFeedbacks}`]: onEnquiry(({ feedbacks }): FeedbackReply => ({
      ...done,
      objEnquiryFeedbackList: feedbacks,
    })),
    [`POST ${xrq.GetEnquiryStatusActionHistory}`]: onEnquiry(({ history }): StatusHistoryReply => ({
      ...done,
      objEnquiryStatusActionHistoryList: history,
    })),
  },
};
