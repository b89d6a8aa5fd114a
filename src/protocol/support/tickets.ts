import { isOn } from '#protocol/is-on';

/** The lists of tickets. */
export type TicketType = 'PENDING' | 'CLOSED';

/** The statuses that a ticket can get. */
export type TicketStatus = 'Pending' | 'Closed';

/** Sends a ticket, or a change of one. Fields that the request doesn't need are "". */
export interface SupportTicketRequest {
  readonly DomainID: number;
  readonly TicketID?: string;
  readonly Status?: TicketStatus;
  /** 0 for none. */
  readonly DepartmentID: number | string;
  readonly Subject: string;
  readonly description: string;
  readonly FileURL: string;
  readonly department?: '';
}

/** A department to which tickets can be sent. */
export interface DepartmentRow {
  readonly Department_ID: number | string;
  readonly Department_Name: string;
}

/** A ticket in the user's list. */
export interface TicketRow {
  readonly TicketID: number | string;
  readonly Ticket_No: string;
  readonly Subject: string;
  readonly Department_Name?: string;
  /** "2026-03-09 14:05" */
  readonly CreatedDateTime: string;
}

/** A message in a ticket's conversation. The first is the ticket's own text. */
export interface TicketDetailRow extends Omit<TicketRow, 'TicketID'> {
  readonly Description?: string;
  readonly FileURL?: string;
  readonly UserName?: string;
  /** Whether the department has written it. */
  readonly IsDepartment?: boolean | number | string;
}

export interface TicketEntry {
  readonly text: string;
  readonly writer: string;
  /** The attachment's path below the tenant's address. */
  readonly file: string;
  readonly isOwn: boolean;
  readonly written: string;
}

export function readEntry(row: TicketDetailRow): TicketEntry {
  return {
    text: row.Description ?? '',
    writer: row.UserName ?? '',
    file: row.FileURL ?? '',
    isOwn: !isOn(row.IsDepartment),
    written: row.CreatedDateTime,
  };
}
