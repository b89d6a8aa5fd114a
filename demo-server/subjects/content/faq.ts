/*
 * Connects the FAQ handlers to their request paths for administrators. Each route goes through
 * `onPages` with a right and the same list of pages before its handler runs. Most rights are fixed
 * per route, but two paths serve several purposes, so there the right is worked out from the body
 * of each call.
 */
import {
  changeStatus,
  findQuestions,
  questionByID,
  questionsOfTopic,
  saveQuestion,
  topicByID,
} from '#demo-server/subjects/content/faq-questions';
import { answerTopics, changeTopics } from '#demo-server/subjects/content/faq-topics';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
import type { FaqTopicActionRecord, FaqTopicRecord } from '#protocol/content/faq';
import { FAQAdmin } from '#protocol/content/paths';

const pages = [
  page('faqadmin/topics', 'Home page', 'FAQ topics', { files: 'FAQADMIN' }),
  page('faqadmin/faqlist', 'Home page', 'Questions and answers'),
  page('faqadmin/import', 'Home page', 'FAQ import'),
];

export const faq: Subject = {
  pages,
  administrators: {
    // One path both lists and saves topics. A body with a name is a save and needs 'edit', and one
    // without a name just reads.
    [`POST ${FAQAdmin.admintopicdetail}`]: (call) => {
      const right = (call.body as FaqTopicRecord).name ? 'edit' : 'view';
      return onPages(right, pages, answerTopics)(call);
    },
    [`POST ${FAQAdmin.ManageTopic}`]: (call) => {
      const record = call.body as FaqTopicActionRecord;
      // Deleting needs a right of its own, while activating and deactivating count as editing.
      const right = record.action === 'delete' ? 'delete' : 'edit';
      // The change waits inside a function so that it runs after `onPages` has been asked, not
      // while the handler is being built. The reply text is wrapped as a list with one row.
      const change = () => [{ response: changeTopics(call.tenant, record) }];
      return onPages(right, pages, change)(call);
    },
    [`GET ${FAQAdmin.faqList}`]: onPages('view', pages, findQuestions),
    [`GET ${FAQAdmin.faqbtopic}`]: onPages('view', pages, questionsOfTopic),
    [`GET ${FAQAdmin.topicdetail}`]: onPages('view', pages, topicByID),
    [`POST ${FAQAdmin.faqbyId}`]: onPages('view', pages, questionByID),
    [`POST ${FAQAdmin.addmodifyfaq}`]: onPages('edit', pages, saveQuestion),
    [`POST ${FAQAdmin.faqActiveDeactive}`]: onPages('edit', pages, changeStatus),
  },
};
