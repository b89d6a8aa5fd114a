/*
 * Serves the chats between coach and client: a user's list of conversations, a token for the live
 * session of one, a window of its messages, and the logging of a new one. Conversations are made
 * per tenant by demoConversations, and log then adds to their message arrays in place, so later
 * lists and windows show what was logged. Whatever names a ThreadID goes through ownConversation
 * first, which refuses callers who take no part. Live delivery runs separately, through the
 * session that admit opens.
 */
import { perTenant } from '#demo-server/memory';
import { isCoach } from '#demo-server/subjects/coaching/sign-in';
import { admit } from '#demo-server/subjects/coaching/live-relay';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import type {
  ChatToken,
  ConversationRow,
  LoggedMessage,
  MessageRow,
} from '#protocol/coaching/chat';
import { CoachingEndpointCatalogue } from '#protocol/coaching/paths';
import { secondsAgo } from '#demo-server/subjects/coaching/times';

const { chatKeys } = CoachingEndpointCatalogue;

interface Conversation {
  readonly id: string;
  readonly client: number;
  readonly coach: number;
  /** The messages, oldest first. */
  readonly messages: MessageRow[];
}

/** How many messages the first clients have: more than two windows full, exactly two, and none. */
const lengths: Readonly<Record<string, number>> = { learner: 250, veteran: 200, manager: 0 };

/**
 * Taken in turn, so the even places are the coach's questions and the odd ones the client's
 * answers, in step with the n % 2 that picks From.
 */
const said = [
  'How did the talk with your shift lead go?',
  'Better than I feared. He listened.',
  'What did you do differently?',
  'I began with <b>what works</b>, not with what doesn’t.',
];

function demoConversations({ accounts }: Tenant): Conversation[] {
  const coach = accounts.find(isCoach);
  if (!coach) return [];
  // The index counts only the accounts that are kept, so the ids run T1, T2, T3 without gaps. A
  // length of 0 still gives a conversation, because the filter looks for the key, not the number.
  return accounts
    .filter(({ person }) => person.UserCode in lengths)
    .map(({ person }, i) => {
      const count = lengths[person.UserCode] ?? 0;
      // Message n is count - n hours old: of 250, the first is 250 hours old and the last one
      // hour. Logged messages, stamped with the present, thus stay in order at the end.
      return {
        id: `T${i + 1}`,
        client: person.id,
        coach: coach.person.id,
        messages: Array.from({ length: count }, (_, n) => ({
          MessageID: `${i + 1}-${n + 1}`,
          From: n % 2 ? person.id : coach.person.id,
          Message: `${said[n % said.length] ?? ''} (${n + 1})`,
          Time: secondsAgo((count - n) * 3600),
        })),
      };
    });
}

export const conversationsOf = perTenant(demoConversations);

/** The conversation, if the caller takes part in it. */
function ownConversation({ tenant, account }: Call, id: unknown): Conversation {
  const own = account?.person.id;
  const found = conversationsOf(tenant).find(
    (one) => one.id === id && [one.client, one.coach].includes(own ?? 0),
  );
  // An unknown id and somebody else's conversation get the same refusal.
  if (!found) throw new Refusal();
  return found;
}

function list({ tenant, account }: Call): ConversationRow[] {
  const own = account?.person.id ?? 0;
  return conversationsOf(tenant)
    .filter(({ client, coach }) => [client, coach].includes(own))
    .map(({ id, client, coach, messages }, i) => {
      const To = own === client ? coach : client;
      // Undefined for a conversation without messages; the spread below then adds neither
      // LastMessage nor LastMessageTime.
      const last = messages.at(-1);
      return {
        From: own,
        To,
        SessionIdentity: i + 1,
        SessionID: `session-${id}`,
        ConversationIdentity: id,
        Nick_Name: tenant.accounts.find(({ person }) => person.id === To)?.person.full_name ?? '',
        ...(last && { LastMessage: last.Message, LastMessageTime: last.Time }),
      };
    });
}

function log(call: Call): string {
  const { Message, Ref_User_ID, ThreadID } = call.body as LoggedMessage;
  const { messages, id } = ownConversation(call, ThreadID);
  const own = call.account?.person.id;
  if (Number(Ref_User_ID) !== own) throw new Refusal(); // nobody writes in another's name
  // Numbers go on from the length, which works because messages are only appended: after 250 in T1
  // comes T1-251.
  const MessageID = `${id}-${messages.length + 1}`;
  messages.push({ MessageID, From: own, Message, Time: secondsAgo(0) });
  return 'SUCCESS';
}

export const chats: Subject = {
  users: {
    [`GET ${chatKeys.UserConversationList}`]: list,
    [`GET ${chatKeys.Token}`]: (call): ChatToken => {
      // Checked before the token is made, so only the two people in a conversation get into its
      // session.
      const { id } = ownConversation(call, call.query.get('ThreadID'));
      return { token: admit(call.world, `session-${id}`), sessionId: `session-${id}` };
    },
    [`GET ${chatKeys.UserChatMessages}`]: (call) => {
      const { messages } = ownConversation(call, call.query.get('ThreadID'));
      const [start, end] = ['Start', 'End'].map((name) => Number(call.query.get(name)));
      // Start and End count from 1, newest first, both included: 1 to 100 is slice(0, 100), and
      // 201 to 300 of 250 messages gives the 50 oldest. The reversed copy leaves the stored order
      // alone.
      return messages.toReversed().slice((start ?? 1) - 1, end);
    },
    [`POST ${chatKeys.LogMessage}`]: log,
  },
};
