/*
 * Answers two lookups that change nothing: the tenant's frequently asked questions, and a fixed
 * set of references that is the same for all tenants.
 */
import { answersFor } from '#demo-server/subjects/content/faq-topics';
import type { Subject } from '#demo-server/world';
import { faq, reference } from '#protocol/home/paths';
import type { ReferencesReply } from '#protocol/home/topic-entries';

/**
 * `Topic_ID` ties a reference to its topic, here two to topic 1 and one to topic 2. `URL` may be
 * absent.
 */
const references: ReferencesReply = {
  TopicList: [
    { Topic_ID: 1, Topic_Name: 'Rules of the port' },
    { Topic_ID: 2, Topic_Name: 'First aid' },
  ],
  ReferenceList: [
    { Topic_ID: 1, Title: 'Speed limits on the quay', URL: 'https://port.example/speed' },
    { Topic_ID: 1, Title: 'A script that must not run', URL: 'javascript:alert(1)' },
    { Topic_ID: 2, Title: 'Emergency numbers' },
  ],
};

export const information: Subject = {
  users: {
    [`GET ${faq.getFaqWithTopic}`]: ({ tenant }) => answersFor(tenant),
    [`GET ${reference.getReferenceData}`]: () => references,
  },
};
