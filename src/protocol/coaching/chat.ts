/** A conversation in somebody's list. */
export interface ConversationRow {
  readonly From: number | string;
  readonly To: number | string;
  readonly SessionIdentity: number | string;
  readonly SessionID: string;
  readonly ConversationIdentity: number | string;
  /** The other person's nickname. */
  readonly Nick_Name: string;
  readonly LastMessage?: string;
  readonly LastMessageTime?: string;
}

/** A stored message. */
export interface MessageRow {
  readonly MessageID?: number | string | null;
  readonly From: number | string;
  readonly Message: string;
  readonly Time: string;
}

/** The token for a conversation's live session. */
export interface ChatToken {
  readonly token: string;
  readonly sessionId: string;
}

/** A live message, which the sender's page has also stored at the server. */
export interface LoggedMessage {
  readonly Ref_User_ID: string;
  readonly To_Ref_User_ID: string;
  readonly Ref_Domain_ID: number;
  readonly SessionID: string;
  readonly ThreadID: string;
  readonly Message: string;
  readonly SignalTimeStamp: number;
}
