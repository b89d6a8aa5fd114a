/*
 * Lets users write to the support departments and follow their own tickets. The tickets are in one
 * list per tenant, which begins with the demo tickets and is changed in place. New tickets go to
 * its front, while later entries go to the end of their ticket. Handlers that show or change an
 * existing ticket find it through ownTickets, so users reach just those that they wrote.
 */
import { perTenant } from '#demo-server/memory';
import {
  demoTickets,
  moment,
  type StoredEntry,
  type StoredTicket,
} from '#demo-server/subjects/support/demo-tickets';
import { offeredDepartments } from '#demo-server/subjects/support/departments';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { addressesIn } from '#protocol/support/departments';
import { supportModule } from '#protocol/support/paths';
import type {
  DepartmentRow,
  SupportTicketRequest,
  TicketDetailRow,
  TicketRow,
} from '#protocol/support/tickets';
import { unwrapped } from '#demo-server/subjects/files/uploads';

/** All tickets, newest first. */
export const ticketsOf = perTenant(demoTickets);

/**
 * Without an account the id to compare with is undefined, so nothing matches and the list is
 * empty.
 */
const ownTickets = ({ account, tenant }: Call) =>
  ticketsOf(tenant).filter(({ userID }) => userID === account?.person.id);

/**
 * Somebody else's ticket gives the same 404 as one that doesn't exist. Ids are compared as text,
 * since they can come from a body or from the path.
 */
function ownTicket(call: Call, id: unknown): StoredTicket {
  const found = ownTickets(call).find((one) => String(one.id) === String(id));
  if (!found) throw new Refusal(404);
  return found;
}

/**
 * A missing Count becomes 0, which gives no rows.
 */
const wanted = ({ query }: Call) => Number(query.get('Count'));
const ticketNo = ({ id }: StoredTicket) => `T-${id}`;

function entryOf({ account, body }: Call): StoredEntry {
  const { description, FileURL } = body as SupportTicketRequest;
  return {
    text: description,
    file: unwrapped(FileURL),
    writer: account?.person.full_name ?? '',
    isDepartment: false,
    written: moment(new Date()),
  };
}

const readBy = (writer: string): StoredEntry => ({
  text: 'Thank you for writing. We look into it and answer here.',
  file: '',
  writer,
  isDepartment: true,
  written: moment(new Date()),
});

/** Stores a new ticket and mails it to the department, which answers once. */
function raise(mode: string) {
  // The mode is fixed when the route is made, and it decides in which list the department is
  // looked up. Department 901, for example, is one of the full mode.
  return (call: Call) => {
    const { account, body, tenant, world } = call;
    if (!account) throw new Refusal();
    const { DepartmentID, Subject } = body as SupportTicketRequest;
    // An unknown department doesn't stop the ticket: it is stored with an empty department name
    // and without an answer.
    const department = offeredDepartments(tenant, mode).find(
      (one) => String(one.Ref_SManager_ID) === String(DepartmentID),
    );
    const tickets = ticketsOf(tenant);
    const entry = entryOf(call);
    // The id is one above the highest in the tenant, whoever wrote that ticket. If 3046 is the
    // highest, the new one is 3047.
    const ticket: StoredTicket = {
      id: Math.max(0, ...tickets.map(({ id }) => id)) + 1,
      userID: account.person.id,
      subject: Subject,
      department: department?.SManager_Name ?? '',
      isClosed: false,
      entries: department ? [entry, readBy(department.SManager_Name)] : [entry],
    };
    tickets.unshift(ticket);
    const { BCC_Email, CC_Email, SManager_Email } = department ?? {};
    // Each address gets a mail of its own, so the BCC addresses don't show in the other mails.
    for (const to of [SManager_Email, CC_Email, BCC_Email].flatMap(addressesIn)) {
      const subject = `${ticketNo(ticket)}: ${Subject}`;
      world.outbox.push({ kind: 'mail', to, subject, body: entry.text });
    }
    return [{ message: 'SUCCESS' }];
  };
}

/**
 * Any status other than 'Closed' opens the ticket again.
 */
function changeStatus(call: Call) {
  const { Status, TicketID } = call.body as SupportTicketRequest;
  ownTicket(call, TicketID).isClosed = Status === 'Closed';
  return [{ message: 'SUCCESS' }];
}

/**
 * The same body holds the answer and the new status, so an answer can also close or reopen its
 * ticket. A ticket that isn't the user's throws before anything is stored.
 */
function answer(call: Call) {
  const { TicketID } = call.body as SupportTicketRequest;
  ownTicket(call, TicketID).entries.push(entryOf(call));
  return changeStatus(call);
}

export const supportTickets: Subject = {
  users: {
    // Without SupportType the mode is empty, which gives the list of the full mode.
    [`GET ${supportModule.getDepartmentList}`]: ({ query, tenant }): DepartmentRow[] =>
      offeredDepartments(tenant, query.get('SupportType') ?? '').map((one) => ({
        Department_ID: one.Ref_SManager_ID,
        Department_Name: one.SManager_Name,
      })),
    [`POST ${supportModule.postTicketMiniSupport}`]: raise('Normal'),
    [`POST ${supportModule.postTicketFullSupport}`]: raise('Full'),
    [`POST ${supportModule.postTicketManageClosed.replace(/\?.*/, '')}`]: changeStatus,
    [`POST ${supportModule.postTicketConversation.replace(/\?.*/, '')}`]: answer,
    [`GET ${supportModule.getTicketTypePendingClose}`]: (call): (TicketRow | '')[] => {
      // Any other type, or none, asks for the open tickets. The filter comes before the slice, so
      // Count is a number of matching tickets.
      const isClosed = call.query.get('TicketType') === 'CLOSED';
      const rows = ownTickets(call)
        .filter((ticket) => ticket.isClosed === isClosed)
        .slice(0, wanted(call))
        .map((ticket) => ({
          TicketID: ticket.id,
          Ticket_No: ticketNo(ticket),
          Subject: ticket.subject,
          Department_Name: ticket.department,
          CreatedDateTime: ticket.entries[0]?.written ?? '',
        }));
      return rows.length ? rows : [''];
    },
    // Gives one row per entry and repeats the ticket's own data in each. Entries are in the order
    // of writing, so a Count of 10 gives the first ten of a longer conversation.
    [`GET ${supportModule.getTicketDetails}`]: (call): TicketDetailRow[] => {
      const ticket = ownTicket(call, call.segment);
      return ticket.entries.slice(0, wanted(call)).map((entry) => ({
        Ticket_No: ticketNo(ticket),
        Subject: ticket.subject,
        Department_Name: ticket.department,
        CreatedDateTime: entry.written,
        Description: entry.text,
        FileURL: entry.file,
        UserName: entry.writer,
        IsDepartment: entry.isDepartment ? 1 : 0,
      }));
    },
  },
};
