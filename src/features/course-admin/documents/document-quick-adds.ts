import { inject } from '@angular/core';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import type { LanguageEntry } from '#protocol/reports/filter-lists';
import type { QuickAddPlan } from '#ui/quick-add/quick-add';
import { topicReplies } from '../topics/admin-topics';
import { topicPictureRule } from './document-files';
import { LibraryDocumentService } from './library-document.service';

/** What can be added while a document is described. */
export function documentQuickAdds(
  page: PageVisit,
  languages: Loaded<readonly LanguageEntry[]>,
  topics: Loaded<readonly AdminTopicNode[]>,
): Readonly<Record<'language' | 'topic', QuickAddPlan>> {
  const service = inject(LibraryDocumentService);
  const say = injectSay();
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
      send: ({ languageCode = '', name = '' }) =>
        service.getSetLanguageList({
          domainID,
          name: name.trim(),
          languageCode: languageCode.trim(),
        }),
      replies: {
        field: 'response',
        words: {
          '*already exists*': { type: 'error' },
          '*': { type: 'success', text: 'LANGUAGEADDED' },
        },
      },
      added: (rows) => languages.set(rows as LanguageEntry[]),
    },
    topic: {
      title: 'ADD_TOPIC',
      fields: [
        { name: 'name', label: 'NAME', missing: 'Please Enter Topic/SubTopic Name.' },
        { name: 'description', label: 'DESCRIPTION', type: 'lines' },
        {
          name: 'parentID',
          label: 'TOPIC_ABOVE',
          start: '0',
          choices: () => [
            { id: '0', text: say('TOPIC_ABOVE_NONE') },
            ...topics.value().map(({ name, topicID }) => ({ id: String(topicID), text: name })),
          ],
        },
      ],
      picture: topicPictureRule,
      send: ({ description = '', name = '', parentID }, image) =>
        service.getTopicList({
          topicID: 0,
          parentID: Number(parentID),
          domainID,
          name: name.trim(),
          image,
          description,
        }),
      replies: topicReplies('*already exists*'),
      added: (rows) => topics.set(rows as AdminTopicNode[]),
    },
  };
}
