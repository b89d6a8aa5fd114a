import type { ConversationRow } from '#protocol/coaching/chat';

const separator = '~|~';

/** The conversation that the list hands to the chat screen. */
export function chatKeyOf(row: ConversationRow): string {
  const { From, To, SessionIdentity, SessionID, ConversationIdentity, Nick_Name } = row;
  return [From, To, SessionIdentity, SessionID, ConversationIdentity, Nick_Name].join(separator);
}

export function readChatKey(key: string) {
  const [userID = '', otherID = '', , sessionID = '', threadID = '', name = ''] =
    key.split(separator);
  return { userID, otherID, sessionID, threadID, name };
}
