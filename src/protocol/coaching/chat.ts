/** A conversation in somebody's list. */
export interface ConversationRow {
  readonly From: number | string;
  readonly To: number | string;
  readonly SessionIdentity: number | string;
  readonly SessionID: string;
  readonly ConversationIdentity: number | string;
  /** What the other one is called. */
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

/** What lets somebody into the live session of a conversation. */
export interface ChatToken {
  readonly token: string;
  readonly sessionId: string;
}

/** A message that its sender's screen has stored. */
export interface LoggedMessage {
  readonly Ref_User_ID: string;
  readonly To_Ref_User_ID: string;
  readonly Ref_Domain_ID: number;
  readonly SessionID: string;
  readonly ThreadID: string;
  readonly Message: string;
  readonly SignalTimeStamp: number;
}
