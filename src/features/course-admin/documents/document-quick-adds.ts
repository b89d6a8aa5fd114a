/*
 * Supplies the plans for two dialogs with which the document editor can add a language or a topic
 * to its lists. Each plan names its fields, sends the typed values through LibraryDocumentService
 * and says how the reply is read. The rows that come back go to `added`, which puts them into the
 * same loaded list that the caller passed in, so the new entry can be chosen without another
 * request.
 */
import { computed, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import type { LanguageEntry } from '#protocol/reports/filter-lists';
import { findAbove, topicRows } from '#ui/pick-tree/topic-rows';
import type { QuickAddPlan } from '#ui/quick-add/quick-add';
import { topicReplies } from '../topics/admin-topics';
import { topicPictureRule } from './document-files';
import { LibraryDocumentService } from './library-document.service';

/** The dialogs that add what the editor's lists lack. */
export function documentQuickAdds(
  page: PageVisit,
  languages: Loaded<readonly LanguageEntry[]>,
  topics: Loaded<readonly AdminTopicNode[]>,
): Readonly<Record<'language' | 'topic', QuickAddPlan>> {
  // This needs an injection context, so call the function while a component is being constructed,
  // for example in a field initialiser.
  const service = inject(LibraryDocumentService);
  // Undefined until the topics are ready, which tells a list that hasn't arrived from an empty
  // one.
  const places = computed(() => (topics.isReady() ? topicRows(topics.value()) : undefined));
  const { domainID } = page.visitor;
  return {
    language: {
      title: 'ADD_LANGUAGE',
      fields: [
        { name: 'name', label: 'NAME', missing: 'Please Enter Language Name.' },
        {
          name: 'languageCode',
          label: 'LANGUAGE_CODE',
          missing: 'Please Enter Language Code.',
        },
      ],
      // The method that loads the languages also adds one when a name and a code go with the
      // domain.
      send: ({ languageCode = '', name = '' }) =>
        service.getSetLanguageList({
          domainID,
          name: name.trim(),
          languageCode: languageCode.trim(),
        }),
      replies: {
        field: 'response',
        words: {
          '': { type: 'error' },
          '*': { type: 'success', text: 'LANGUAGEADDED' },
        },
      },
      alwaysLists: true,
      added: (rows) => languages.set(rows as LanguageEntry[]),
      list: languages,
    },
    topic: {
      title: 'ADD_TOPIC',
      fields: [
        { name: 'name', label: 'NAME', missing: 'Please Enter Topic/SubTopic Name.' },
        { name: 'description', label: 'DESCRIPTION', type: 'lines' },
      ],
      places: { label: 'TOPIC_ABOVE', rows: places },
      picture: topicPictureRule,
      send: async ({ description = '', name = '' }, image, above) => {
        const parentID = Number(above);
        // Looks for the parent in topics that are asked for anew. If it is gone, this fails and
        // the request that adds the topic is never sent.
        await findAbove(parentID, service.getTopicList({ domainID }));
        const topic = { topicID: 0, parentID, domainID, name: name.trim(), image, description };
        return firstValueFrom(service.getTopicList(topic));
      },
      replies: topicReplies(),
      alwaysLists: true,
      added: (rows) => topics.set(rows as AdminTopicNode[]),
      list: topics,
    },
  };
}
