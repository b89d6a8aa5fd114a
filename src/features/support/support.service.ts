/*
 * Turns calls about departments and tickets into requests of the shared api. Lists are read
 * through query text, and new tickets are posted as the caller built them. Requests about an
 * existing ticket fill up a common empty ticket and go through one private method, which adds the
 * domain to the address.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { supportModule as paths } from '#protocol/support/paths';
import type {
  DepartmentRow,
  SupportTicketRequest,
  TicketDetailRow,
  TicketRow,
  TicketStatus,
  TicketType,
} from '#protocol/support/tickets';

/**
 * Both '' and null can come in place of a list, so callers must be ready for them.
 */
type Rows<Row> = readonly Row[] | '' | null;

/** An empty ticket, with its fields in the service's order. */
const empty = {
  DomainID: 0,
  TicketID: '',
  Status: 'Closed',
  DepartmentID: '',
  Subject: '',
  description: '',
  FileURL: '',
  department: '',
} as const;

/** Requests for the user's tickets. The server knows the user by the signature. */
@Service()
export class SupportService extends BaseService {
  getDepartment(DomainID: number, SupportType: string): Observable<Rows<DepartmentRow>> {
    return this.api.get(queryText(paths.getDepartmentList, { DomainID, SupportType }));
  }

  /**
   * The ticket form uses this request in the mode 'Normal' and postTicketFullSupport in the
   * others.
   */
  postTicketMiniSupport(ticket: SupportTicketRequest): Observable<unknown> {
    return this.api.post(paths.postTicketMiniSupport, ticket);
  }

  postTicketFullSupport(ticket: SupportTicketRequest): Observable<unknown> {
    return this.api.post(paths.postTicketFullSupport, ticket);
  }

  postTicketManageClosed(
    DomainID: number,
    TicketID: string,
    Status: TicketStatus,
  ): Observable<unknown> {
    // The given values come after the spread and so replace the empty ones, including the preset
    // Status. Text and file address go out as ''.
    return this.post(paths.postTicketManageClosed, { ...empty, DomainID, TicketID, Status });
  }

  postTicketConversation(
    DomainID: number,
    TicketID: string,
    Status: TicketStatus,
    description: string,
    FileURL: string,
  ): Observable<unknown> {
    const ticket = { ...empty, DomainID, TicketID, Status, description, FileURL };
    return this.post(paths.postTicketConversation, ticket);
  }

  getTicketTypePendingClose(
    DomainID: number,
    Count: number,
    TicketType: TicketType,
  ): Observable<Rows<TicketRow>> {
    // The start stays at 0, so a larger Count fetches the first rows again together with the new
    // ones.
    const query = { DomainID, startIndex: 0, Count, TicketType };
    return this.api.get(queryText(paths.getTicketTypePendingClose, query));
  }

  getTicketDetails(
    DomainID: number,
    Count: number,
    TicketID: string,
  ): Observable<Rows<TicketDetailRow>> {
    const query = { DomainID, startIndex: 0, Count, TicketID };
    // The id stands in the path as well as in the query. Encoding keeps its characters from
    // splitting the path: 'a/b' becomes 'a%2Fb'.
    const path = `${paths.getTicketDetails}${encodeURIComponent(TicketID)}/`;
    return this.api.get(queryText(path, query));
  }

  private post(path: string, ticket: SupportTicketRequest): Observable<unknown> {
    // The domain follows the path directly, so any separator must already be in the path.
    return this.api.post(`${path}${ticket.DomainID}`, ticket);
  }
}
