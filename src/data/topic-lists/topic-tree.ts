import type { TopicRecord } from '#protocol/courses/paths';
import { isOn } from '#protocol/is-on';

/** What a tree needs to know of a topic, whatever lies in it. */
export interface TreeTopic {
  readonly Topic_ID: number | string;
  readonly ParentID: number | string;
  readonly IsParent?: number | string;
  readonly IsContentAvailable?: number | string;
}

/** Whether the topic opens its own list; others show what lies below them. */
export function hasOwnList({ IsContentAvailable, IsParent }: TreeTopic): boolean {
  return isOn(IsContentAvailable) && !isOn(IsParent);
}

/** The classes by which tenants' stylesheets colour the tiles of a level. */
export function tileClasses(place: number): string {
  return `topic_boxes ${['bg_one', 'bg_two', 'bg_three', 'bg_four'][place % 4] ?? ''}`;
}

/**
 * Topics of courses, assessments or paths by what lies below them. Ids are compared by value: they
 * come as numbers and texts.
 */
export class TopicTree<Row, Topic extends TreeTopic = TopicRecord> {
  private readonly children = new Map<string, Topic[]>();
  private readonly byId = new Map<string, Topic>();

  constructor(
    topics: readonly Topic[],
    private readonly topicOf: (row: Row) => string | number,
  ) {
    for (const topic of topics) {
      this.byId.set(String(topic.Topic_ID), topic);
      const parent = String(topic.ParentID);
      const siblings = this.children.get(parent);
      if (siblings) siblings.push(topic);
      else this.children.set(parent, [topic]);
    }
  }

  topic(id: string): Topic | undefined {
    return this.byId.get(id);
  }

  below(id: string): readonly Topic[] {
    return this.children.get(id) ?? [];
  }

  /** The topic's parents, the top level first. */
  parents(id: string): Topic[] {
    const chain: Topic[] = [];
    let parent = this.byId.get(String(this.byId.get(id)?.ParentID));
    while (parent && !chain.includes(parent)) {
      chain.unshift(parent);
      parent = this.byId.get(String(parent.ParentID));
    }
    return chain;
  }

  /** The ids of the topic and of all topics below it, as deep as asked. */
  ids(id: string, depth = Infinity): Set<string> {
    const found = new Set([id]);
    let level = [id];
    for (let step = 0; step < depth && level.length; step++) {
      level = level.flatMap((parent) =>
        this.below(parent)
          .map((topic) => String(topic.Topic_ID))
          .filter((child) => !found.has(child)),
      );
      for (const child of level) found.add(child);
    }
    return found;
  }

  /** How many topics below this one lead no further, but to something to learn. */
  leaves(id: string): number {
    return [...this.ids(id)].filter((below) => below !== id && this.isLeaf(below)).length;
  }

  /**
   * The rows that count for a topic: those of the topics right below it, or of all that lead no
   * further, and at the top every row.
   */
  counted(id: string, rows: readonly Row[], depth: number): readonly Row[] {
    if (id === '0' && depth > 1) return rows;
    const ids = this.ids(id, depth);
    ids.delete(id);
    return rows.filter((row) => {
      const own = String(this.topicOf(row));
      return ids.has(own) && (depth === 1 || this.isLeaf(own));
    });
  }

  /**
   * The tiles of a topic: one with rows of its own shows when one of them or of those below it
   * remained, one that only leads on shows as long as any row did.
   */
  tiles(id: string, rows: readonly Row[]): Topic[] {
    const filled = new Set(rows.map((row) => String(this.topicOf(row))));
    return this.below(id).filter((topic) =>
      isOn(topic.IsContentAvailable)
        ? [...this.ids(String(topic.Topic_ID))].some((below) => filled.has(below))
        : isOn(topic.IsParent) && rows.length > 0,
    );
  }

  /** The newest day of what lies in a topic or below it, as a number that grows with time. */
  newestBelow(rows: readonly Row[], dayOf: (row: Row) => number): (topic: Topic) => number {
    const newest = new Map<string, number>();
    for (const row of rows) {
      const id = String(this.topicOf(row));
      newest.set(id, Math.max(newest.get(id) ?? 0, dayOf(row)));
    }
    return ({ Topic_ID }) =>
      Math.max(...[...this.ids(String(Topic_ID))].map((id) => newest.get(id) ?? 0));
  }

  private isLeaf(id: string): boolean {
    return !isOn(this.topic(id)?.IsParent);
  }
}
