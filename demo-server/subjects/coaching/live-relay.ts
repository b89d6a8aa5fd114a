import { randomUUID } from 'node:crypto';
import { perWorld } from '#demo-server/memory';
import type { World } from '#demo-server/world';
import type { LiveParty, LiveStream } from '#protocol/coaching/live';

type Tell = (event: { readonly name: string; readonly [member: string]: unknown }) => void;

interface Place {
  readonly session: string;
  readonly expires: number;
}

export interface Member {
  readonly session: string;
  readonly party: LiveParty;
  readonly tell: Tell;
  readonly streams: Map<string, LiveStream & { readonly connection: LiveParty }>;
}

const hour = 3_600_000;

/** The tokens for live sessions, and the people in them. */
const relayOf = perWorld(() => ({
  tokens: new Map<string, Place>(),
  members: new Map<string, Member>(),
}));

/** Makes a token that lets somebody into a session within an hour. */
export function admit(world: World, session: string): string {
  const token = randomUUID();
  relayOf(world).tokens.set(token, { session, expires: Date.now() + hour });
  return token;
}

/** Joins a session, and tells which streams it has; undefined if the token is wrong or too old. */
export function join(
  world: World,
  token: string,
  tell: Tell,
): { readonly party: LiveParty; leave(): void } | undefined {
  const { tokens, members } = relayOf(world);
  const place = tokens.get(token);
  if (!place || place.expires < Date.now()) return undefined;
  const party = { connectionId: randomUUID(), creationTime: Date.now() };
  const member: Member = { session: place.session, party, tell, streams: new Map() };
  tell({ name: 'sessionConnected', party });
  for (const { streams } of others(world, member)) {
    for (const stream of streams.values()) tell({ name: 'streamCreated', stream });
  }
  members.set(party.connectionId, member);
  const leave = () => {
    members.delete(party.connectionId);
    for (const stream of member.streams.values()) unpublish(world, member, stream);
  };
  return { party, leave };
}

/** The member with this connection; undefined once it has ended. */
export function memberOf(world: World, connectionId: string): Member | undefined {
  return relayOf(world).members.get(connectionId);
}

function others(world: World, { party, session }: Member): Member[] {
  const members = [...relayOf(world).members.values()];
  return members.filter((one) => one.session === session && one.party !== party);
}

/** Sends data to everybody in the session, the sender included; false if he isn't in it. */
export function signal(world: World, connectionId: string, data: string): boolean {
  const sender = memberOf(world, connectionId);
  if (!sender) return false;
  for (const { tell } of [sender, ...others(world, sender)]) {
    tell({ name: 'signal:msg', data, from: sender.party });
  }
  return true;
}

export function publish(world: World, sender: Member, own: LiveStream): void {
  const stream = { ...own, connection: sender.party };
  sender.streams.set(stream.streamId, stream);
  for (const { tell } of others(world, sender)) tell({ name: 'streamCreated', stream });
}

export function unpublish(world: World, sender: Member, { streamId }: LiveStream): void {
  const stream = sender.streams.get(streamId);
  if (!sender.streams.delete(streamId)) return;
  for (const { tell } of others(world, sender)) tell({ name: 'streamDestroyed', stream });
}

/** Passes on a message by which two browsers connect to each other. */
export function pass(world: World, sender: Member, to: string, message: object): void {
  const receiver = others(world, sender).find(({ party }) => party.connectionId === to);
  receiver?.tell({ ...message, name: 'passed', from: sender.party.connectionId });
}
