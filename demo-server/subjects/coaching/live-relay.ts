import { randomUUID } from 'node:crypto';
import { perWorld } from '#demo-server/memory';
import type { World } from '#demo-server/world';
import type { LiveParty } from '#protocol/coaching/live';

type Tell = (event: { readonly name: string; readonly [member: string]: unknown }) => void;

interface Place {
  readonly session: string;
  readonly expires: number;
}

const hour = 3_600_000;

/** Who may enter which session, and who is there. */
const relayOf = perWorld(() => ({
  tokens: new Map<string, Place>(),
  parties: new Map<string, { readonly session: string; readonly party: LiveParty; tell: Tell }>(),
}));

/** Lets somebody into a session for an hour. */
export function admit(world: World, session: string): string {
  const token = randomUUID();
  relayOf(world).tokens.set(token, { session, expires: Date.now() + hour });
  return token;
}

/** Joins a session; undefined for a token that is wrong or too old. */
export function join(
  world: World,
  token: string,
  tell: Tell,
): { readonly party: LiveParty; leave(): void } | undefined {
  const { tokens, parties } = relayOf(world);
  const place = tokens.get(token);
  if (!place || place.expires < Date.now()) return undefined;
  const party = { connectionId: randomUUID(), creationTime: Date.now() };
  parties.set(party.connectionId, { session: place.session, party, tell });
  return { party, leave: () => parties.delete(party.connectionId) };
}

/** Reaches everybody in the session, the sender too; false for a sender who isn't there. */
export function signal(world: World, connectionId: string, data: string): boolean {
  const { parties } = relayOf(world);
  const sender = parties.get(connectionId);
  if (!sender) return false;
  for (const { session, tell } of parties.values()) {
    if (session === sender.session) tell({ name: 'signal:msg', data, from: sender.party });
  }
  return true;
}
