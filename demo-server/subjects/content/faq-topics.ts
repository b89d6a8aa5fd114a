/*
 * Keeps each tenant's table of topics and questions and does the work on topics. Learners get a
 * filtered view of the table, while administrators list, save, switch and delete topics in it. The
 * question handlers change the same table, so writes must go into its existing arrays and objects.
 * Refusals come back as text in the normal reply, and each check runs before the first write.
 */
import { perTenant } from '#demo-server/memory';
import {
  demoQuestions,
  type FaqTable,
  type Topic,
} from '#demo-server/subjects/content/demo-questions';
import type { Call, Tenant } from '#demo-server/world';
import type { FaqTopicActionRecord, FaqTopicRecord } from '#protocol/content/faq';
import type { FaqReply } from '#protocol/home/topic-entries';

export const faqOf = perTenant(demoQuestions);

export function newID(rows: readonly { readonly id: number }[]): number {
  // The 0 covers an empty table, whose first ID is 1. With IDs 2 and 5 the next is 6, so gaps
  // aren't filled.
  return Math.max(0, ...rows.map(({ id }) => id)) + 1;
}

/** The topics and questions for learners. What lies below an inactive topic is hidden. */
export function answersFor(tenant: Tenant): FaqReply {
  const { topics, questions } = faqOf(tenant);
  // Climbs from a topic through its parents until one is inactive or no parent is found, as with
  // parent 0. `passed` holds the topics already climbed, so two topics that are each other's
  // parent end the walk instead of recursing forever.
  const isHidden = (topic: Topic, passed: readonly Topic[] = []): boolean => {
    const above = topics.find(({ id }) => id === topic.parent);
    const goesOn = above && !passed.includes(above);
    return !topic.isActive || (goesOn ? isHidden(above, [...passed, topic]) : false);
  };
  const shown = topics.filter((topic) => !isHidden(topic));
  // Sequences are strings, so they are compared as numbers to put "10" after "9". The filter has
  // already made a new array, so sorting leaves the stored order alone.
  return {
    topicList: shown.map(({ id, parent, name }) => ({
      Topic_ID: id,
      Topic_Name: name,
      ParentID: parent,
    })),
    FaqList: questions
      .filter(({ isActive, topic }) => isActive && shown.some(({ id }) => id === topic))
      .sort((one, other) => Number(one.sequence) - Number(other.sequence))
      .map(({ topic, question, answer }) => ({
        Topic_ID: topic,
        Question: question,
        ...(answer && { Answer: answer }),
      })),
  };
}

function topicRows(tenant: Tenant, response = ''): FaqTopicRecord[] {
  const rows = faqOf(tenant).topics.map(({ id, parent, name, description, image }) => ({
    topicID: id,
    parentID: String(parent),
    domainID: tenant.domainID,
    name,
    description,
    image,
    response,
  }));
  // The message travels in the rows, so an empty table needs one row just to carry it. Without a
  // message the list stays empty.
  return rows.length || !response ? rows : [{ domainID: tenant.domainID, response }];
}

/** Saves a topic if the request has a name. Returns all topics in any case. */
export function answerTopics({ tenant, body }: Call): FaqTopicRecord[] {
  const { topicID, parentID, name = '', description, image } = body as FaqTopicRecord;
  // The same test on the name picks the required right in the route, so both have to change
  // together.
  if (!name) return topicRows(tenant);
  const { topics } = faqOf(tenant);
  const stored = topics.find(({ id }) => id === Number(topicID));
  // A name must be unique among all topics, not just below one parent. Case and outer spaces of
  // the new name don't count.
  const isTaken = topics.some(
    (topic) => topic !== stored && topic.name.toLowerCase() === name.trim().toLowerCase(),
  );
  if (isTaken) return topicRows(tenant, `Topic "${name}" already exists.`);
  // For an existing topic this is the stored object, so the assignments below change the table
  // directly. A new one isn't in the table until the push.
  const topic: Topic = stored ?? {
    id: newID(topics),
    parent: 0,
    name,
    description: '',
    image: '',
    isActive: true,
  };
  topic.name = name.trim();
  topic.description = description ?? '';
  // Some pages send neither of these.
  if (image) topic.image = image;
  // A request without a parent leaves the topic where it is, and a new topic at 0.
  if (parentID !== undefined) topic.parent = Number(parentID);
  if (!stored) topics.push(topic);
  return topicRows(tenant, `Topic ${stored ? 'Modified' : 'Added'} Successfully.`);
}

export function changeTopics(tenant: Tenant, { TopicIDs, action }: FaqTopicActionRecord): string {
  const table: FaqTable = faqOf(tenant);
  const ids = TopicIDs.split(',').map(Number);
  const chosen = table.topics.filter(({ id }) => ids.includes(id));
  if (!chosen.length) return 'Select a topic.';
  if (action === 'delete') {
    // Deletes all chosen topics or none. A child blocks its parent unless it is chosen too: with 2
    // below 1, "1" is refused but "1,2" passes if neither has questions.
    const isUsed =
      table.questions.some(({ topic }) => ids.includes(topic)) ||
      table.topics.some(({ id, parent }) => ids.includes(parent) && !ids.includes(id));
    if (isUsed) return 'Selected topics are linked with questions or other topics.';
    const others = table.topics.filter((topic) => !chosen.includes(topic));
    // Refills the same array, because the table keeps its reference to it.
    table.topics.splice(0, table.topics.length, ...others);
    return 'Topics Deleted Successfully.';
  }
  // Topics below a chosen one keep their own flag. `answersFor` hides them through the parent, so
  // they reappear once it is active.
  for (const topic of chosen) topic.isActive = action === 'activate';
  return `Topics ${action === 'activate' ? 'Activated' : 'Deactivated'} Successfully.`;
}
