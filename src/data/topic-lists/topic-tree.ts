import type { TopicRecord } from '#protocol/courses/paths';

/**
 * Topics of courses, assessments or paths by what lies below them. Ids are compared by value: they
 * come as numbers and texts.
 */
export class TopicTree<Row> {
  private readonly children = new Map<string, TopicRecord[]>();
  private readonly byId = new Map<string, TopicRecord>();

  constructor(
    topics: readonly TopicRecord[],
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

  topic(id: string): TopicRecord | undefined {
    return this.byId.get(id);
  }

  below(id: string): readonly TopicRecord[] {
    return this.children.get(id) ?? [];
  }

  /** The topic's parents, the top level first. */
  parents(id: string): TopicRecord[] {
    const chain: TopicRecord[] = [];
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

  /** Topics that end in something to learn. */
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
   * The tiles of a topic: one with rows of its own shows when one of them remained, one that only
   * leads on shows as long as any row did.
   */
  tiles(id: string, rows: readonly Row[]): TopicRecord[] {
    const filled = new Set(rows.map((row) => String(this.topicOf(row))));
    return this.below(id).filter((topic) =>
      Number(topic.IsContentAvailable) === 1
        ? filled.has(String(topic.Topic_ID))
        : Number(topic.IsParent) === 1 && rows.length > 0,
    );
  }

  private isLeaf(id: string): boolean {
    return Number(this.topic(id)?.IsParent ?? 0) === 0;
  }
}
