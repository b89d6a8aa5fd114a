import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { conversationsOf } from '#demo-server/subjects/coaching/chats';
import { admit, join, signal } from '#demo-server/subjects/coaching/live-relay';
import type { World } from '#demo-server/world';
import { CoachingEndpointCatalogue } from '#protocol/coaching/paths';
import type { LiveConnection, LiveEvents, LiveService } from '#protocol/coaching/live';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { readChatKey } from './chat-key';
import { withStored } from './messages';

const { chatKeys } = CoachingEndpointCatalogue;
const page = globalThis as { videoSession?: Pick<LiveService, 'createSession'> };

/** Functions that tell a chat session that its connection was lost. */
const losing: ((event: { reason: string }) => void)[] = [];

/** The part of the demo's live service that chats use, without a network. */
function liveService(world: World, opening?: Promise<unknown>): Pick<LiveService, 'createSession'> {
  // With an opening promise, connecting waits until the promise resolves, so a test can store
  // messages before the page is able to hear them live.
  return {
    createSession: () => {
      const handlers = new Map<string, (event: never) => void>();
      // Stays undefined until the session has entered the relay, and also when the relay refuses
      // the token.
      let joined: ReturnType<typeof join>;
      const session: Pick<
        LiveConnection,
        'connect' | 'connection' | 'disconnect' | 'on' | 'signal'
      > = {
        get connection() {
          return joined?.party;
        },
        on: (name, handler) => {
          // Keeps one handler for each name; a later one replaces the earlier.
          handlers.set(name, handler);
          // Collected so that a test can report a loss by itself, while the relay still counts the
          // session as joined.
          if (name === 'sessionDisconnected') losing.push(handler as (typeof losing)[number]);
        },
        connect: (token, done) => {
          const enter = () => {
            joined = join(world, token, (event) => {
              // Handlers are looked up when an event arrives, so those added after connecting work
              // too. Events without a handler are dropped.
              handlers.get(event.name)?.(event as unknown as LiveEvents['signal:msg'] as never);
            });
            done(joined ? undefined : { name: 'Refused', message: token });
          };
          if (opening) void opening.then(enter);
          else enter();
        },
        signal: ({ data }, done) => {
          const isSent = signal(world, joined?.party.connectionId ?? '', data);
          done(isSent ? undefined : { name: 'Refused', message: data });
        },
        disconnect: () => joined?.leave(),
      };
      return session as LiveConnection;
    },
  };
}

async function openChat(user: string, opening?: Promise<unknown>) {
  const client = new TestClient({ tenant: 'coaching', user });
  const service = liveService(client.world, opening);
  const sessions: LiveConnection[] = [];
  // Must be in place before the page opens, since opening a conversation creates its session. Each
  // session is kept, so that tests can break it off or replace its methods.
  page.videoSession = {
    createSession: (...names) => {
      const session = service.createSession(...names);
      sessions.push(session);
      return session;
    },
  };
  await client.open('/quenby/chat');
  // The first message number of each history request, in order. Number 1 is the newest message, so
  // '101' means the second window of 100.
  const windows = () =>
    client.requests
      .filter(({ url }) => url.includes(chatKeys.UserChatMessages))
      .map(({ url }) => new URL(url).searchParams.get('Start'));
  const messages = () =>
    [...client.element().querySelectorAll('#history > div > span')].map((one) => one.textContent);
  const write = async (text: string) => {
    const field = client.element().querySelector<HTMLTextAreaElement>('#msgTxt');
    if (!field) throw new Error('Nowhere to write');
    field.value = text;
    // The page must ask before leaving exactly when the field holds more than blanks, so this is
    // checked with each text that a test writes.
    expect(warnsOfLoss()).toBe(text.trim() !== '');
    await client.click('Send');
    return field;
  };
  // Leaves the relay in all sessions opened so far, after which sending is refused.
  const breakOff = () => sessions.forEach((one) => one.disconnect());
  return { breakOff, client, sessions, windows, messages, write };
}

afterEach(() => {
  delete page.videoSession;
  // Otherwise a later test would also report its losses to pages of earlier ones.
  losing.length = 0;
});

it('leads a client into his conversation, and shows what he writes once it has arrived', async () => {
  const { client, messages, write } = await openChat('learner');
  expect(location.pathname).toBe('/quenby/chatscreen');
  // One window of the page is 100 messages, and the newest of them stands last.
  expect(messages()).toHaveLength(100);
  expect(messages().at(-1)).toContain('(250)');
  // Messages are shown as text, not as markup.
  expect(client.element().querySelector('#history b')).toBeNull();

  const field = await write('Hello & <i>thanks</i>');
  // The field is emptied after the service has accepted the message, not on the click.
  expect(field.value).toBe('');
  expect(warnsOfLoss()).toBe(false);
  expect(messages().at(-1)).toBe('Hello & <i>thanks</i>');
  const [conversation] = conversationsOf(client.tenant);
  // The page stores its own message when it hears it come back from the relay, so this also covers
  // postMsgData().
  expect(conversation?.messages.at(-1)).toMatchObject({ Message: 'Hello & <i>thanks</i>' });

  // sendMsg() returns early for blank text, so the count stays at 100 loaded messages and one
  // written.
  await write('  ');
  expect(messages()).toHaveLength(101);
});

it('loads older messages one window after another, and each message once', async () => {
  const { client, messages, windows, write } = await openChat('learner');
  // Numbers count from the newest message, so the window from 101 now begins with one that already
  // shows. Of its 100 rows 99 are new, and the window from 201 brings the last 51: 101 + 99 + 51 =
  // 251.
  await write('This shifts all numbers');
  const history = client.element().querySelector('#history');
  for (let i = 0; i < 4; i++) {
    history?.dispatchEvent(new Event('scroll')); // the list is scrolled to its top
    // Comes while the first request is still under way, and must not cause another.
    history?.dispatchEvent(new Event('scroll'));
    await client.settle();
  }
  // A reply of 51 rows is shorter than a window and ends the loading, so the remaining rounds ask
  // for nothing.
  expect(windows().filter((start) => start !== '1')).toEqual(['101', '201']);
  expect(messages()).toHaveLength(251);
  expect(new Set(messages()).size).toBe(251);
});

it('doesn’t take the oldest message on show for the first one when others don’t arrive', async () => {
  const { client, messages } = await openChat('learner');
  const { UserChatMessages: path } = chatKeys;
  // The failed request leaves startMsgCount and isLoadable as they were, so trying again asks for
  // the same window and reaches 200 messages.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  client.element().querySelector('#history')?.dispatchEvent(new Event('scroll'));
  await client.settle();
  expect(client.text()).toContain('This could not be loaded');
  expect(client.text()).not.toContain('did not answer'); // the server did answer, with an error
  await client.click('Try again');
  expect(messages()).toHaveLength(200);
  expect(client.text()).not.toContain('This could not be loaded');
});

it('says what wasn’t stored', async () => {
  const { client, messages, write } = await openChat('learner');
  // Sending succeeds here and storing fails, so the message shows with its mark. The button stores
  // that same message again without sending it, which is why it isn't doubled.
  client.world.faults.push({ path: chatKeys.LogMessage, times: 1, status: 500, delay: 0 });
  await write('Do you hear me?');
  await client.click('Not stored. Try again');
  expect(client.text()).not.toContain('Not stored');
  expect(messages().at(-1)).toBe('Do you hear me?');

  const Message = 'I can’t come';
  // The reply repeats the words just sent. postMsgData() compares the two and turns such a reply
  // into null, so that whenDone() doesn't take the text for a complaint.
  client.world.retold = () => ({ MessageID: 7, Message, Status: 0 });
  await write(Message);
  expect(client.text()).not.toContain('Not stored'); // the reply contains the message, but no error
});

it('connects anew with another token, and shows what was said meanwhile', async () => {
  const { breakOff, client, messages, write } = await openChat('learner');
  const tokens = () => client.requests.filter(({ url }) => url.includes(chatKeys.Token)).length;
  const [conversation] = conversationsOf(client.tenant);
  breakOff();
  const field = await write('Where are you?');
  expect(client.text()).toContain('Your message may not have arrived');
  // Stored without a signal, so the page can learn of it by loading the newest messages after it
  // has connected.
  conversation?.messages.push({ MessageID: 'x', From: 0, Message: 'Here', Time: '2026-03-09' });
  await client.click('Connect again');
  expect(tokens()).toBe(2);
  expect(messages().at(-1)).toBe('Here');
  // The 100 loaded messages and the one said meanwhile. The refused text isn't among them; it
  // waits in the field.
  expect(messages()).toHaveLength(101);
  expect(field.value).toBe('Where are you?');
  await client.click('Send');
  expect(messages().at(-1)).toBe('Where are you?');
});

it('shows once what the user wrote on another device, and as his own', async () => {
  const { client, messages } = await openChat('learner');
  const { tenant, world } = client;
  const [conversation] = conversationsOf(tenant);
  // The sender of the last stored message, whom this test takes for the learner himself.
  const own = conversation?.messages.at(-1)?.From ?? 0;
  // Joins the same live session as a second connection, which the page hears like any other.
  const phone = join(world, admit(world, `session-${conversation?.id}`), () => undefined);
  signal(world, phone?.party.connectionId ?? '', 'On my way');
  conversation?.messages.push({
    MessageID: 'x',
    From: own,
    Message: 'On my way',
    Time: '2026-03-09',
  });
  // Tells the page of a loss, which brings up the button to connect again.
  losing.forEach((tell) => tell({ reason: 'networkDisconnected' }));
  await client.settle();
  expect(messages().at(-1)).toBe('On my way');
  await client.click('Connect again');
  // The live copy and the stored row must become one message. The first 100 are the history from
  // before.
  expect(messages().slice(100)).toEqual(['On my way']);
  expect(client.element().querySelector('#history > div:last-of-type')?.className).toBe('mine');
});

it('sends again after a message of which it never heard', async () => {
  const { client, messages, sessions, write } = await openChat('learner');
  const [session] = sessions;
  // Never calls done, so sending stays pending until the loss is told. If it stayed pending after
  // that, isSending would block the last click on Send. Connecting again creates another session,
  // whose signal works.
  if (session) session.signal = () => undefined;
  await write('Are you there?');
  losing.forEach((tell) => tell({ reason: 'networkDisconnected' }));
  await client.settle();
  await client.click('Connect again');
  await client.click('Send');
  expect(messages().at(-1)).toBe('Are you there?');
});

it('takes a message that is heard for sent, though the connection breaks before the service says so', async () => {
  const { client, messages, sessions, write } = await openChat('learner');
  const [session] = sessions;
  // Taken and bound before the replacement below, which would otherwise call itself.
  const signal = session?.signal.bind(session);
  // The message goes through and is heard, but its confirmation is swallowed.
  if (session) session.signal = (message) => signal?.(message, () => undefined);
  const field = await write('Are you there?');
  losing.forEach((tell) => tell({ reason: 'networkDisconnected' }));
  await client.settle();
  expect(messages().at(-1)).toBe('Are you there?');
  // Hearing the message counts as proof that it was sent. Had the text stayed in the field, the
  // user might send it twice.
  expect(field.value).toBe('');
  expect(client.text()).toContain('The connection is lost');
});

it('names whom one writes to, whomever one has chosen', async () => {
  const { client } = await openChat('learner');
  // Names somebody other than the partner in this conversation. The page prefers the name in the
  // chat key and falls back on this entry when the key has none.
  localStorage.setItem('coachName', 'Samir Aziz');
  await client.open('/quenby/coach');
  await client.open('/quenby/chat');
  expect(client.element().querySelector('h1')?.textContent).toBe('Greta Lund');
});

it('shows once, and in its place, what was said while it connected or was away', async () => {
  const opening = Promise.withResolvers<unknown>();
  const { breakOff, client, messages, write } = await openChat('learner', opening.promise);
  const { tenant, world } = client;
  const [conversation] = conversationsOf(tenant);
  const coach = join(world, admit(world, `session-${conversation?.id}`), () => undefined);
  const store = (Message: string) =>
    conversation?.messages.push({ MessageID: Message, From: 0, Message, Time: '2026-03-09' });
  const sinceThen = () => messages().slice(100);

  // Arrives after the history has loaded and before the connection is open, so neither of them
  // brings it. The load that follows the connection must.
  store('Early');
  opening.resolve(true);
  await client.settle();
  signal(world, coach?.party.connectionId ?? '', 'Live');
  // Both heard and stored, yet it may show once.
  store('Live');
  // Hits the storing of the first "Yes" but not of the second. One stored row then faces two equal
  // messages: both must stay, and one keeps its mark.
  world.faults.push({ path: chatKeys.LogMessage, times: 1, status: 500, delay: 0 });
  await write('Yes');
  await write('Yes');
  const said = ['Early', 'Live', 'Yes', 'Yes'];
  // The page waits a second after connecting before it loads what it missed, hence the polling.
  await vi.waitFor(() => expect(sinceThen()).toEqual(said), 5000);
  expect(client.text().match(/Not stored/g)).toHaveLength(1);

  breakOff();
  await write('Hello?');
  // More than one window of 100, so the page has to ask for a second before it meets a message
  // that it already shows.
  const missed = Array.from({ length: 120 }, (_, i) => `Missed ${i}`);
  missed.forEach(store);
  // Fails the load that directly follows the new token. The later one, once the connection is
  // open, has to bring all 120.
  world.faults.push({ path: chatKeys.UserChatMessages, times: 1, status: 500, delay: 0 });
  await client.click('Connect again');
  await vi.waitFor(() => expect(sinceThen()).toEqual([...said, ...missed]), 5000);
  expect(client.text().match(/Not stored/g)).toHaveLength(1);
  expect(client.text()).not.toContain('The connection is lost');
});

it('takes no older message for the one of the same words that arrives while the history loads', () => {
  const arrived = { id: 'live-1', isMine: false, text: 'Yes', time: new Date() };
  const row = { From: 7, Time: '2026-03-09' };
  const rows = ['Fine', 'Yes'].map((Message) => ({ ...row, MessageID: Message, Message }));
  // The last argument marks a first load. The rows come newest first and are shown oldest first,
  // so "Yes" precedes "Fine". The live "Yes" came after both: it stays last and gets no storedID,
  // although a row has the same words.
  const shown = withStored([arrived], rows, '5', true);
  expect(shown.map(({ storedID }) => storedID)).toEqual(['Yes', 'Fine', undefined]);
});

it('ends asking for what was missed when the service gives the same messages each time', async () => {
  const { breakOff, client, messages, windows, write } = await openChat('learner');
  const [conversation] = conversationsOf(client.tenant);
  const row = { From: 0, Time: '2026-03-09' }; // some servers send messages without numbers
  const newest = Array.from({ length: 100 }, (_, i) => ({ ...row, Message: `New ${i % 50}` }));
  // Makes the server give these same 100 rows for any window that is asked for.
  Object.assign(conversation?.messages ?? [], { toReversed: () => ({ slice: () => newest }) });
  breakOff();
  await write('Hello?');
  await client.click('Connect again');
  expect(messages()).toHaveLength(200);
  // The second window adds no new key, so the number of rows stays at 100 and the loop in
  // getNewest() ends. Without that condition it would ask forever, since the windows are full and
  // none of their rows is on show.
  expect(windows().slice(-2)).toEqual(['1', '101']);
});

it('asks before a sign-out drops what somebody is writing', async () => {
  const { client } = await openChat('learner');
  const field = client.element().querySelector<HTMLTextAreaElement>('#msgTxt');
  // Set without an input event, which suffices because the page reads the field itself when it is
  // asked about losses.
  if (field) field.value = 'Half a';
  await client.click('Settings');
  await client.click('Sign out');
  const [question] = client.get(ConfirmDialogService).questions();
  question?.answer(false);
  await client.settle();
  expect(question).toBeDefined();
  expect(client.get(AppSessionObject).isSignedIn()).toBe(true);
});

it.each([
  ['learner', '#chatcontainer'],
  ['coach', '.coach_chatpage'],
])('puts away what %s has written and read while he is signed out', async (user, chats) => {
  const { client } = await openChat(user);
  const storage = client.get(EncryptedStorage);
  // Looked up once, so the checks below concern the same element: it is hidden and shown again,
  // not removed.
  const place = client.element().querySelector<HTMLElement>(chats);
  const turn = async (isSignedIn: boolean) => {
    storage.set(enAppSession.hasLoggedIn, isSignedIn);
    // Browsers send this event to other tabs but not to the one that wrote, so the test has to
    // send it.
    dispatchEvent(new StorageEvent('storage')); // as other tabs hear of it
    await client.settle();
    return place?.hidden;
  };
  expect(await turn(false)).toBe(true);
  expect(client.text()).toContain('You are no longer signed in');
  expect(await turn(true)).toBe(false);
  expect(client.text()).not.toContain('You are no longer signed in');
});

it('says to whoever connects again that the service doesn’t know him any more', async () => {
  const { client, breakOff, write } = await openChat('learner');
  breakOff();
  await write('Hello?');
  // A refusal with 401 can't be mended by trying again, so startAgain() shows its reason instead
  // of the text for a lost connection.
  client.world.faults.push({ path: chatKeys.Token, times: 1, status: 401, delay: 0 });
  await client.click('Connect again');
  expect(client.text()).toContain('You are no longer signed in');
});

it('shows a coach his conversations', async () => {
  const { client } = await openChat('coach');
  expect(client.text()).toContain('Ana Lindqvist');
  await client.click('Tomas Okafor');
  expect(client.text()).toContain('Nobody has written anything yet');
  // The messages of today have a date.
  expect(client.text()).toContain(String(new Date().getFullYear()));
});

it('leads a client without a conversation to the coaches', async () => {
  const { client } = await openChat('client');
  await client.click('Coaches');
  expect(location.pathname).toBe('/quenby/coach');
});

it('reads a chat key by its places', () => {
  // The third place is skipped and the seventh dropped, so a separator inside a name would cut the
  // name off there.
  expect(readChatKey('1~|~2~|~3~|~s~|~t~|~Ana~|~B')).toEqual({
    ...{ userID: '1', otherID: '2', sessionID: 's', threadID: 't', name: 'Ana' },
  });
});

it('says that a conversation without its thread can’t be opened, and doesn’t go in circles', async () => {
  const client = new TestClient({ tenant: 'coaching', user: 'learner' });
  // Without a thread the conversation can't load, and the list leads a client straight back to it.
  for (const one of conversationsOf(client.tenant)) Object.assign(one, { id: null });
  await client.open('/quenby/chat');
  expect(client.text()).toContain('Try again');
  // Going back and forth between the list and the conversation would pile up requests, so their
  // number shows a loop.
  expect(client.requests.length).toBeLessThan(20);
});
