/*
 * Turns the chat's calls into requests: reads carry their arguments in the query text, writes post
 * them as a body. The paths come from the shared catalogue, and the observables are handed on as
 * the API returns them, so null answers and errors are left to the caller.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  ChatToken,
  ConversationRow,
  LoggedMessage,
  MessageRow,
} from '#protocol/coaching/chat';
import { CoachingEndpointCatalogue } from '#protocol/coaching/paths';
import { queryText } from '#protocol/query-text';

const { chatKeys } = CoachingEndpointCatalogue;

/** Requests for stored conversations. */
@Service()
export class CoachingChatService extends BaseService {
  GenToken(
    Ref_User_ID: string,
    Ref_Domain_ID: number,
    To_Ref_User_ID: string,
    SessionID: string,
    ThreadID: string,
  ): Observable<ChatToken | null> {
    // The shorthand makes the parameter names the keys of the query, so renaming a parameter
    // changes the request.
    const query = { Ref_User_ID, Ref_Domain_ID, To_Ref_User_ID, SessionID, ThreadID };
    return this.api.get(queryText(chatKeys.Token, query));
  }

  /**
   * The result may be null instead of an empty list; UserChatComponent turns null into [].
   */
  UserConversationList(
    Ref_User_ID: string,
    Ref_Domain_ID: number,
  ): Observable<readonly ConversationRow[] | null> {
    return this.api.get(queryText(chatKeys.UserConversationList, { Ref_User_ID, Ref_Domain_ID }));
  }

  /** Stored messages, counted from the newest, which is number 1. */
  UserChatMessages(
    ThreadID: string,
    Ref_User_ID: string,
    Ref_Domain_ID: number,
    Start: number,
    End: number,
  ): Observable<readonly MessageRow[] | null> {
    const query = { ThreadID, Ref_User_ID, Ref_Domain_ID, Start, End };
    return this.api.get(queryText(chatKeys.UserChatMessages, query));
  }

  LogMessage(message: LoggedMessage): Observable<unknown> {
    return this.api.post(chatKeys.LogMessage, message);
  }

  ManageMessage(Ref_User_ID: string, ref_Domain_ID: number, messageIdentity: string) {
    // In this body the key ref_Domain_ID begins with a small letter, unlike the key in the queries
    // above.
    return this.api.post(chatKeys.ManageMessage, { Ref_User_ID, ref_Domain_ID, messageIdentity });
  }
}
