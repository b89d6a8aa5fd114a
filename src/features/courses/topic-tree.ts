import type { CourseRecord, TopicRecord } from '#protocol/courses/paths';

/** Topics by what lies below them. Ids are compared by value: they come as numbers and texts. */
export class TopicTree {
  private readonly children = new Map<string, TopicRecord[]>();
  private readonly byId = new Map<string, TopicRecord>();

  constructor(topics: readonly TopicRecord[]) {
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

  /** Topics that end in courses. */
  leaves(id: string): number {
    return [...this.ids(id)].filter((below) => below !== id && this.isLeaf(below)).length;
  }

  /**
   * The courses that count for a topic: those of the topics right below it, or of all that end in
   * courses, and at the top every course.
   */
  counted(id: string, courses: readonly CourseRecord[], depth: number): readonly CourseRecord[] {
    if (id === '0' && depth > 1) return courses;
    const ids = this.ids(id, depth);
    ids.delete(id);
    return courses.filter(({ topicId }) => {
      const own = String(topicId);
      return ids.has(own) && (depth === 1 || this.isLeaf(own));
    });
  }

  /**
   * The tiles of a topic: one with courses shows when a course of it remained, one that only leads
   * on shows as long as any course did.
   */
  tiles(id: string, courses: readonly CourseRecord[]): TopicRecord[] {
    const withCourses = new Set(courses.map(({ topicId }) => String(topicId)));
    return this.below(id).filter((topic) =>
      Number(topic.IsContentAvailable) === 1
        ? withCourses.has(String(topic.Topic_ID))
        : Number(topic.IsParent) === 1 && courses.length > 0,
    );
  }

  private isLeaf(id: string): boolean {
    return Number(this.topic(id)?.IsParent ?? 0) === 0;
  }
}
