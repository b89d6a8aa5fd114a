/*
 * Answers the HTTP requests of the live service for text, audio, video and default sessions. A
 * session request hands out a token from admit. The POST actions name a connection in their JSON
 * body, and that connection exists only once the token has been used to join in the relay, so
 * joining has to come first.
 */
import { json } from '#demo-server/page-replies';
import {
  admit,
  type Member,
  memberOf,
  pass,
  publish,
  signal,
  unpublish,
} from '#demo-server/subjects/coaching/live-relay';
import type { PageReply, PageRequest, Pages, World } from '#demo-server/world';
import type { LiveStream, SessionReply } from '#protocol/coaching/live';

/**
 * The bodies of all POST actions in one type; each action reads only the members it needs, such as
 * data for a signal or stream for publishing.
 */
interface Said {
  readonly connectionId: string;
  readonly data: string;
  readonly stream: LiveStream;
  readonly to: string;
}

/** Leads to a session. All calls of a kind share one. */
function sessionServer(kind: string) {
  return ({ world }: PageRequest): PageReply => {
    const sessionId = `calls-${kind}`;
    const reply: SessionReply = { apiKey: '10000001', sessionId, token: admit(world, sessionId) };
    return json(reply);
  };
}

/** An action that only members of a session may take. */
function from(act: (world: World, member: Member, said: Said) => void) {
  return ({ world, body }: PageRequest): PageReply => {
    const said = JSON.parse(body) as Said;
    const member = memberOf(world, said.connectionId);
    // An unknown or ended connection does nothing and gets false with status 403.
    if (member) act(world, member, said);
    return json(Boolean(member), member ? 200 : 403);
  };
}

/** The outside service that carries chats and calls. */
export const liveService: Pages = {
  'GET /outside/live/text/session': sessionServer('text'),
  'GET /outside/live/audio/session': sessionServer('audio'),
  'GET /outside/live/video/session': sessionServer('video'),
  'GET /outside/live/default/session': sessionServer('default'),
  'POST /outside/live/signal': from((world, { party }, { data }) => {
    signal(world, party.connectionId, data);
  }),
  'POST /outside/live/publish': from((world, member, { stream }) => {
    publish(world, member, stream);
  }),
  'POST /outside/live/unpublish': from((world, member, { stream }) => {
    unpublish(world, member, stream);
  }),
  'POST /outside/live/pass': from((world, member, said) => {
    // The whole body goes along as the message; pass then sets name and from itself, over whatever
    // the sender wrote there.
    pass(world, member, said.to, said);
  }),
};
