import type { ObservableInput } from 'rxjs';
import type { FileRule } from '#core/file-rule';
import type { Replies } from '#core/reply-table';
import type { ListAction } from '../list-page/list-actions';

/** A topic of any kind. */
export interface Topic {
  readonly id: string;
  /** The id of the topic above; undefined at the top. */
  readonly parent?: string;
  readonly name: string;
  readonly description: string;
  /** The path of the topic's picture. */
  readonly image?: string;
}

/** What is saved: a change of the topic as it is now, or a new one. */
export interface TopicChange extends Pick<Topic, 'name' | 'description' | 'parent'> {
  readonly topic?: Topic;
  /** The path of a picture that was chosen in this form. */
  readonly picture?: string;
}

/** What a page calls its topics, as text keys; the last two may name the one above. */
export interface TopicWords {
  readonly add: string;
  readonly change: string;
  readonly atTop: string;
  readonly below: string;
}

export const topicWords: TopicWords = {
  add: 'ADD_TOPIC',
  change: 'CHANGE_TOPIC',
  atTop: 'TOPIC_AT_TOP',
  below: 'TOPIC_BELOW',
};

/** What sets one kind of topics apart from others. */
export interface TopicWork {
  /** What people read; the words for topics unless given. */
  readonly words?: TopicWords;
  save(change: TopicChange): ObservableInput<unknown>;
  act(ids: readonly string[], flag: string): ObservableInput<unknown>;
  /** What can be done to ticked topics. Actions without a `question` are done at once. */
  readonly actions: readonly ListAction[];
  readonly saveReplies: Replies;
  readonly actReplies: Replies;
  /** What pictures topics can have; without it they have none. */
  readonly picture?: FileRule;
  /** Whether the user may choose to tick several. */
  readonly allowsSeveral?: boolean;
  /** Flags of actions that are offered only then; neither way to tick takes over ticks of the other. */
  readonly severalOnly?: readonly string[];
  /** Whether the form closes when the user changes the way to tick. */
  readonly closesWithMode?: boolean;
  /** Whether the form of a topic closes when the last tick goes. */
  readonly closesWithTicks?: boolean;
  /** Whether the form closes once an action is done. */
  readonly closesWithAct?: boolean;
  /** The message for an action without a tick; unless given, no action is offered then. */
  readonly whenNone?: string;
  /** Whether ticks stay when the server refuses an action. */
  readonly keepsRefused?: boolean;
  /** Whether a refused action is known to have changed nothing, so that the tree stays as it is. */
  readonly refusesWhole?: boolean;
}

/**
 * The ticks once a search has ended: a topic above a ticked one loses its own, unless all that lies
 * directly below it is ticked.
 */
export function ticksAfterSearch(
  topics: readonly Pick<Topic, 'id' | 'parent'>[],
  ticked: ReadonlySet<string>,
): ReadonlySet<string> {
  const parents = new Map(topics.map(({ id, parent }) => [id, parent]));
  const left = new Set(ticked);
  for (const id of ticked) {
    const passed = new Set([id]);
    let above = parents.get(id);
    while (above !== undefined && !passed.has(above)) {
      const place = above;
      const below = topics.filter(({ parent }) => parent === place);
      if (below.length > 1 && below.some((one) => !left.has(one.id))) left.delete(place);
      passed.add(place);
      above = parents.get(place);
    }
  }
  return left;
}
