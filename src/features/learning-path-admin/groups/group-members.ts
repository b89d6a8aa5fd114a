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
import { overLatest } from '#ui/edit-form/over-latest';
import {
  type Intervention,
  interventionKey,
  interventionKinds,
  kindOfCode,
} from '../intervention-picker/intervention-kinds';

/** A group as its form has it. */
export interface GroupDraft {
  /** The group's id; missing for a new one. */
  readonly LearningInterventionGroupID?: number;
  readonly name: string;
  readonly description: string;
  readonly picked: readonly Intervention[];
  /** Whether a stored group is switched on. */
  readonly Active?: boolean;
  /** The group as it was when its form opened. */
  readonly opened?: GroupDraft;
  /** Content that can't be chosen any more. It stays in the group. */
  readonly unoffered?: readonly Intervention[];
  /** Whether the group holds something of a kind that the form doesn't know. That stays in it too. */
  readonly hasUnknown?: boolean;
}

/**
 * The requests that add things to a group, or remove them. For new groups the codes are written
 * differently.
 */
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

/** The requests that remove stored content of any kind. */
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

/** The content of a group that can be chosen. Unknown kinds are left out, and stay in the group. */
export function membersOf(rows: readonly GroupMembershipRow[]): Intervention[] {
  const members = rows.flatMap(({ ObjectCode, ObjectID, ObjectName: name }) => {
    const kind = kindOfCode(ObjectCode)?.kind;
    return kind ? [{ kind, id: numberOf(ObjectID), name }] : [];
  });
  return [...new Map(members.map((member) => [interventionKey(member), member])).values()];
}

/**
 * The changes of a group that colleagues may have changed since its form was opened. What they have
 * removed or added stays so, unless the form says otherwise.
 */
export function groupOverLatest(draft: GroupDraft, latest: GroupDraft) {
  const { opened = latest, picked, unoffered = [] } = draft;
  const textsOf = ({ description, name }: GroupDraft) => ({ name, description });
  const isIn = (members: readonly Intervention[]) => {
    const keys = new Set(members.map(interventionKey));
    return (one: Intervention) => keys.has(interventionKey(one));
  };
  const [wasThere, isThere, stays] = [
    isIn(opened.picked),
    isIn(latest.picked),
    isIn([...picked, ...unoffered]),
  ];
  const members = picked.filter((one) => !wasThere(one) || isThere(one));
  const gone = latest.picked.filter((one) => wasThere(one) && !stays(one));
  const isEmpty = !latest.hasUnknown && !members.length && gone.length === latest.picked.length;
  return {
    texts: overLatest(textsOf(draft), textsOf(opened), textsOf(latest)),
    members,
    /** Whether nothing would be left; then nothing goes. */
    isEmpty,
    gone: isEmpty ? [] : gone,
  };
}

/**
 * The group that a save has created: one that wasn't there before. Others may have the same name.
 */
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
 * Shows the result for a group's content, and returns whether it is a success. The server sends a
 * key, its text in English or the user's language, or words of its own, which show as they are.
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
