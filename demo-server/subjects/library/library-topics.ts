/*
 * Lists, saves, switches and deletes the topics of a tenant's library. Each change puts a new
 * array into the library store, and `rows` then builds the reply from that store, so it must run
 * after the change.
 */
import { libraryOf } from '#demo-server/subjects/library/store';
import type { Call, Tenant } from '#demo-server/world';
import type { AdminTopicNode, ListResponse, TopicRequest } from '#protocol/course-admin/courses';
import type { TopicAction } from '#protocol/course-admin/documents';
import { numberOf } from '#protocol/number-of';

/**
 * The message travels on the first row only, so an empty list carries none.
 */
function rows(tenant: Tenant, response = ''): AdminTopicNode[] {
  return libraryOf(tenant).topics.map(({ description, id, image, name, parent }, i) => ({
    topicID: id,
    parentID: String(parent),
    domainID: tenant.domainID,
    name,
    image,
    description,
    ...(i === 0 && response && { response }),
  }));
}

/** Returns all topics. If the request has a name, that topic is saved first. */
export function answerLibraryTopics({ body, tenant }: Call): AdminTopicNode[] {
  const sent = body as TopicRequest;
  const name = (sent.name ?? '').trim();
  if (!name) return rows(tenant);
  const library = libraryOf(tenant);
  const known = library.topics.find(({ id }) => id === numberOf(sent.topicID));
  const parent = numberOf(sent.parentID);
  // A name must be unique only among topics with the same parent, whatever its case. The topic
  // itself is left out, so 'Minutes' can be renamed to 'MINUTES'.
  const isTaken = library.topics.some(
    (one) =>
      one !== known && one.parent === parent && one.name.toLowerCase() === name.toLowerCase(),
  );
  if (isTaken) return rows(tenant, 'Topic Name Already Exists!!');
  // A new topic gets the highest id plus one, so 6 follows 1 to 5, and starts active. A
  // description or image that wasn't sent is saved as empty.
  const topic = {
    id: known?.id ?? Math.max(0, ...library.topics.map(({ id }) => id)) + 1,
    parent,
    name,
    description: sent.description ?? '',
    image: sent.image ?? '',
    isActive: known?.isActive ?? true,
  };
  // A changed topic keeps its place in the list.
  library.topics = known
    ? library.topics.map((one) => (one === known ? topic : one))
    : [...library.topics, topic];
  return rows(tenant, `Topic ${known ? 'modified' : 'added'} successfully`);
}

/** Deletes a topic, unless it has documents or other topics. */
export function manageLibraryTopic({ body, tenant }: Call): ListResponse[] {
  const { action, topicIDs } = body as TopicAction;
  const library = libraryOf(tenant);
  const chosen = Number(topicIDs);
  // Any action other than DELETE and ACTIVE deactivates the topic.
  if (action !== 'DELETE') {
    const isActive = action === 'ACTIVE';
    library.topics = library.topics.map((one) => (one.id === chosen ? { ...one, isActive } : one));
    return [{ response: `Topic ${isActive ? 'activated' : 'deactivated'} successfully` }];
  }
  // Inactive subtopics and documents count as well, since deleting their topic would leave them
  // pointing at nothing.
  const isUsed =
    library.topics.some(({ parent }) => parent === chosen) ||
    [...library.documents.values()].some(({ Ref_Topic_ID }) => Ref_Topic_ID === chosen);
  if (isUsed) return [{ response: 'Topic is linked with documents or subtopics' }];
  library.topics = library.topics.filter(({ id }) => id !== chosen);
  return [{ response: 'Topic deleted successfully' }];
}
