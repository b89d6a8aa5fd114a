/*
 * Lists, saves and deletes the topics under which courses are filed. Every answer is the full list
 * of topics, and the outcome of a change is a message on its first row. Changes put a new array
 * into the tenant's published state, and the rows are read after that, so the reply shows the new
 * state.
 */
import { type PublishedTopic, publishedOf } from '#demo-server/subjects/courses/published';
import type { Call, Tenant } from '#demo-server/world';
import type { AdminTopicNode, TopicDeletion, TopicRequest } from '#protocol/course-admin/courses';
import { numberOf } from '#protocol/number-of';

function rows(tenant: Tenant, response = ''): AdminTopicNode[] {
  const { topics } = publishedOf(tenant);
  return topics.map(({ id, parent, ...topic }, i) => ({
    topicID: id,
    parentID: String(parent),
    domainID: tenant.domainID,
    ...topic,
    ...(i === 0 && response && { response }),
  }));
}

const holdsCourses = (tenant: Tenant, id: number) =>
  [...publishedOf(tenant).courses.values()].some(({ record }) => record.topicID === id);

/** Returns all topics. If the request has a name, that topic is saved first. */
export function answerTopics({ body, tenant }: Call): AdminTopicNode[] {
  const sent = body as TopicRequest;
  const name = (sent.name ?? '').trim();
  if (!name) return rows(tenant);
  const published = publishedOf(tenant);
  const id = numberOf(sent.topicID);
  const known = published.topics.find((topic) => topic.id === id);
  // A parent that comes out as 0 keeps the known topic where it is; a new topic then gets 0.
  const parent = numberOf(sent.parentID) || (known?.parent ?? 0);
  // Names have to be unique under one parent only, regardless of case, and a topic does not clash
  // with itself.
  const isTaken = published.topics.some(
    (topic) =>
      topic !== known && topic.parent === parent && topic.name.toLowerCase() === name.toLowerCase(),
  );
  if (isTaken) return rows(tenant, 'Topic Name Already Exists!!');
  // Applies to new topics alone; a known one can be saved under a parent that holds courses.
  if (!known && holdsCourses(tenant, parent)) return rows(tenant, 'Parent Topic Has Courses');
  const { description = '', image = '' } = sent;
  const topic: PublishedTopic = {
    id: known?.id ?? Math.max(0, ...published.topics.map((one) => one.id)) + 1,
    parent,
    name,
    description,
    image,
  };
  // A changed topic keeps its place in the list, a new one goes to the end.
  published.topics = known
    ? published.topics.map((one) => (one === known ? topic : one))
    : [...published.topics, topic];
  return rows(tenant, `Topic Name ${known ? 'modified' : 'added'} successfully`);
}

/** Deletes topics, but not those that are in use, or above one in use. */
export function deleteTopics({ body, tenant }: Call): AdminTopicNode[] {
  const published = publishedOf(tenant);
  const gone = new Set((body as TopicDeletion).topicIDs.split(',').map(Number));
  // With topic 7 below topic 4, "4" is refused but "4,7" passes, as long as neither holds courses.
  // One topic in use stops the whole deletion.
  const isInUse = published.topics.some(
    ({ id, parent }) =>
      (gone.has(id) && holdsCourses(tenant, id)) || (gone.has(parent) && !gone.has(id)),
  );
  if (isInUse) return rows(tenant, 'Topic is linked with course or subtopic');
  published.topics = published.topics.filter(({ id }) => !gone.has(id));
  return rows(tenant, 'Topic deleted successfully');
}
