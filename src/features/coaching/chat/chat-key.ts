import type { ConversationRow } from '#protocol/coaching/chat';

const separator = '~|~';

/** The key of a conversation, by which the list tells the chat's page which one to open. */
export function chatKeyOf(row: ConversationRow): string {
  const { From, To, SessionIdentity, SessionID, ConversationIdentity, Nick_Name } = row;
  return [From, To, SessionIdentity, SessionID, ConversationIdentity, Nick_Name].join(separator);
}

export function readChatKey(key: string) {
  const [userID = '', otherID = '', , sessionID = '', threadID = '', name = ''] =
    key.split(separator);
  return { userID, otherID, sessionID, threadID, name };
}
