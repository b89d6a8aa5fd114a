import type { PageVisit } from '#core/open-page';
import { readReply, type ReplyTable } from '#core/reply-table';
import type { Say } from '#core/say';
import {
  type GroupInterventionRow,
  type GroupMembershipRow,
  type InterventionGroup,
  membershipReplies,
} from '#protocol/learning-path-admin/groups';
import { numberOf } from '#protocol/number-of';
import { isRefused } from '#protocol/says-no';
import {
  type Intervention,
  interventionKey,
  interventionKinds,
  kindOfCode,
} from '../intervention-picker/intervention-kinds';

/** What somebody says of a group. */
export interface GroupDraft {
  /** Missing for a new one. */
  readonly LearningInterventionGroupID?: number;
  readonly name: string;
  readonly description: string;
  readonly picked: readonly Intervention[];
  /** Members that nobody can pick any more; they stay as they are. */
  readonly unoffered?: readonly Intervention[];
}

/** The rows that put members into a group, or take them out. New groups spell the codes otherwise. */
export function memberRows(
  DomainID: number,
  LearningInterventionGroupID: number,
  members: readonly Intervention[],
  Action: GroupInterventionRow['Action'],
  isNew = false,
): GroupInterventionRow[] {
  return members.map(({ id, kind }) => {
    const codes = interventionKinds.find((one) => one.kind === kind);
    return {
      DomainID,
      LearningInterventionGroupID,
      Ref_Object_ID: id,
      ObjectCode: (isNew ? codes?.code : codes?.changedCode) ?? '',
      Action,
      response: '',
    };
  });
}

/** The rows that take stored members out, whatever their kind. */
export function leavingRows(
  DomainID: number,
  members: readonly GroupMembershipRow[],
): GroupInterventionRow[] {
  return members.map(({ LearningInterventionGroupID, ObjectCode, ObjectID }) => ({
    DomainID,
    LearningInterventionGroupID: numberOf(LearningInterventionGroupID),
    Ref_Object_ID: numberOf(ObjectID),
    ObjectCode: kindOfCode(ObjectCode)?.changedCode ?? ObjectCode,
    Action: 'DEASSIGN',
    response: '',
  }));
}

/** What of a group's members can be picked; kinds that nobody knows stay where they are. */
export function membersOf(rows: readonly GroupMembershipRow[]): Intervention[] {
  const members = rows.flatMap(({ ObjectCode, ObjectID, ObjectName: name }) => {
    const kind = kindOfCode(ObjectCode)?.kind;
    return kind ? [{ kind, id: numberOf(ObjectID), name }] : [];
  });
  return [...new Map(members.map((member) => [interventionKey(member), member])).values()];
}

/** The group that a save has made: it wasn't there before. Others may bear the same name. */
export function madeGroup(
  before: readonly InterventionGroup[],
  now: readonly InterventionGroup[],
  name: string,
): number | undefined {
  const idOf = (group: InterventionGroup) => numberOf(group.learningInterventionGroupID);
  const known = new Set(before.map(idOf));
  const found = now.find((group) => group.name === name && !known.has(idOf(group)));
  return found && idOf(found);
}

/**
 * Tells what became of members, and whether that can be relied on. The server answers a key, its
 * English text, the user's, or words of its own; these show as they are.
 */
export function tellMembership(page: PageVisit, say: Say, reply: unknown): boolean {
  const known = Object.entries(membershipReplies).flatMap(([key, english]) => {
    const type = key === 'MAPPINGNOTEXISTS' ? 'error' : 'success';
    return [key, english, say(key)].map((word) => [word, { type, text: key }] as const);
  });
  const replies: ReplyTable = {
    ...Object.fromEntries(known),
    '*': { type: isRefused(reply) ? 'error' : 'warning' },
  };
  page.tell(reply, replies);
  const { meaning, word } = readReply(reply, replies);
  return word !== '' && meaning.type !== 'error';
}
