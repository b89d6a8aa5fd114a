/*
 * Builds the plans for six dialogs, giving each its fields, the request to send, the meaning of
 * the replies and what happens to the list afterwards. Languages, categories and topics are sent
 * through the list requests, and the rows that come back replace the value of the list. Authors
 * and competencies have requests of their own, after which the list is loaded again. Every request
 * carries the domainID of the page's visitor, which is read once when the plans are built.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import { CompetencyService } from '#data/competencies/competency.service';
import { AdminCourseService } from '#data/course-admin/admin-course.service';
import { newCompetency, newCompetencyType } from '#protocol/competencies/competencies';
import type { AdminTopicNode, AuthorRow } from '#protocol/course-admin/courses';
import type { CategoryEntry, LanguageEntry } from '#protocol/reports/filter-lists';
import type { Choice } from '#ui/choice-field/choice-field';
import { findAbove, topicRows } from '#ui/pick-tree/topic-rows';
import type { QuickAddPlan, QuickField } from '#ui/quick-add/quick-add';
import { CourseAuthorService } from './course-author.service';
import { topicPictureRule } from './course-files';
import { categoryChoices, type CourseLists, languageChoices } from './course-lists';

/**
 * Shared by several plans. Where a request wants another key, the plan spreads this field and
 * overrides its name, so the label and the message for a missing name stay the same.
 */
const name: QuickField = { name: 'name', label: 'NAME', missing: 'TOPIC_NAME_MISSING' };
const description: QuickField = { name: 'description', label: 'DESCRIPTION', type: 'lines' };

/**
 * Makes the table for requests that answer with a sentence in "response". Each pair is the
 * server's sentence and then the text to show: 'Language Name added successfully' shows
 * LANGUAGEADDED. The refusal comes first. All four are plain strings, so the compiler wouldn't
 * notice swapped arguments, and a refusal would then be shown as a success.
 */
const listReplies = (taken: string, isTaken: string, added: string, isAdded: string): Replies => ({
  field: 'response',
  words: {
    [taken]: { type: 'error', text: isTaken, keep: true },
    [added]: { type: 'success', text: isAdded, keep: true },
  },
});

/** The message after a failure or an unknown reply. */
const failure = 'Something went wrong!!';
const failed: ReplyMeaning = { type: 'error', text: failure, keep: true };

/**
 * Success has to be said outright: a reply that matches neither of the two narrower patterns falls
 * to '*' and counts as an error.
 */
const competencyReplies: Replies = {
  '*successfully*': { type: 'success', keep: true },
  '*already exists*': { type: 'error', keep: true },
  '*': failed,
};
const ofCompetencies = {
  name: ['competancy', 'addcompetancy', 'submit'],
  failure,
  replies: competencyReplies,
} as const;

/**
 * These are the keys of the record below, so a name added here doesn't compile until
 * courseQuickAdds has a plan for it.
 */
export type QuickAddName =
  'language' | 'category' | 'topic' | 'author' | 'competencyType' | 'competency';

/** The dialogs that add what the editor's lists lack. A new topic is put below the ticked one. */
export function courseQuickAdds(
  page: PageVisit,
  lists: CourseLists,
  competencies: { readonly types: () => readonly Choice[]; readonly reload: () => unknown },
  parentID: () => number,
): Readonly<Record<QuickAddName, QuickAddPlan>> {
  // The services are fetched here and not in the send callbacks, because inject works only in an
  // injection context and the callbacks run later, outside it. The function itself must therefore
  // be called in one, for example from a field initialiser.
  const courses = inject(AdminCourseService);
  const authors = inject(CourseAuthorService);
  const competencyService = inject(CompetencyService);
  const { domainID } = page.visitor;
  return {
    language: {
      title: 'ADD_LANGUAGE',
      fields: [name, { name: 'languageCode', label: 'LANGUAGE_CODE' }],
      // The request for the list also adds to it when it carries the values of the form. domainID
      // is spread last, so no field can replace it.
      send: (values) => courses.getLanguageList({ ...values, domainID }),
      replies: listReplies(
        'Language Name Already Exists!!',
        'LANGUAGEEXIST',
        'Language Name added successfully',
        'LANGUAGEADDED',
      ),
      // Replaces the whole list, so the rows of the reply must be the complete list and not just
      // the new language.
      added: (rows) => lists.languages.set(languageChoices(rows as LanguageEntry[])),
      list: lists.languages,
    },
    category: {
      title: 'ADD_CATEGORY',
      fields: [name, description],
      send: (values) => courses.getElearnCategoryList({ ...values, domainID }),
      replies: listReplies(
        'Category Name Already Exists!!',
        'CATEGARYEXIST',
        'Category Name added successfully',
        'CATEGARYADDED',
      ),
      added: (rows) => lists.categories.set(categoryChoices(rows as CategoryEntry[])),
      list: lists.categories,
    },
    topic: {
      title: 'ADD_TOPIC',
      fields: [name, description],
      picture: topicPictureRule,
      // The parent is read when the dialog is sent, not when the plans are built, and is kept in a
      // constant. Both requests then use the same parent, even if another topic is ticked while
      // the first is under way.
      send: async (values, image) => {
        const above = parentID();
        // The result isn't used, but the wait matters: if this rejects, the new topic is never
        // sent.
        await findAbove(above, courses.getTopicList({ domainID }));
        const topic = { ...values, image, parentID: above, domainID };
        // Subscribes to the request and gives its first answer as a promise. Returning the
        // observable itself would send nothing here, since the async function would only wrap it.
        return firstValueFrom(courses.getTopicList(topic));
      },
      replies: {
        field: 'response',
        isInAnyRow: true,
        words: {
          'Parent Topic Has Courses': { type: 'error', text: 'PARENTTOPICHASCOURSES', keep: true },
          'Topic Name Already Exists!!': {
            type: 'error',
            text: 'TOPICNAMEALREADYEXISTS',
            keep: true,
          },
          'Topic Name added successfully': {
            type: 'success',
            text: 'TOPIC/SUBTOPICADDED',
            keep: true,
          },
        },
      },
      alwaysLists: true,
      // The reply is a list of topic nodes, which topicRows turns into rows for the picker before
      // they replace the old ones.
      added: (rows) => lists.topics.set(topicRows(rows as AdminTopicNode[])),
      list: lists.topics,
    },
    author: {
      title: 'ADD_AUTHOR',
      name: ['author', 'addaddauthor', 'submit'],
      failure,
      fields: [
        { ...name, name: 'AuthorName' },
        { name: 'emailID', label: 'EMAIL', type: 'email' },
        { name: 'phoneNo', label: 'PHONE', type: 'tel' },
        { ...description, name: 'AuthorDescription' },
      ],
      // The request is put together key by key, and the defaults turn a value that the form
      // doesn't give into an empty string: without a phone number, phoneNo is ''.
      send: ({ AuthorDescription = '', AuthorName = '', emailID = '', phoneNo = '' }) =>
        authors.addAuthor({
          AuthorID: 0,
          AuthorName,
          emailID,
          phoneNo,
          AuthorDescription,
          domainID,
        }),
      replies: {
        field: 'response',
        words: {
          'Author Name added successfully': { type: 'success', keep: true },
          'Author Name Already Exists!!': { type: 'error', keep: true },
          '*': failed,
        },
      },
      // Unlike the lists above, this one isn't filled from the reply. Rows in the reply only show
      // that there is something new to load; an empty reply leaves the list as it is.
      added: (rows) => {
        if ((rows as AuthorRow[]).length) lists.authors.reload();
      },
      list: lists.authors,
    },
    competencyType: {
      ...ofCompetencies,
      title: 'ADD_COMPETENCY_TYPE',
      fields: [
        { ...name, name: 'Competency_Type' },
        { ...description, name: 'Description' },
        { name: 'Color', label: 'COLOUR', type: 'color' },
      ],
      // The entered values are spread after the defaults and so win over them. In the reverse
      // order the defaults would overwrite what was typed.
      send: (values) =>
        competencyService.addCompetencyType({ ...newCompetencyType(domainID), ...values }),
      added: competencies.reload,
      list: competencies,
    },
    competency: {
      ...ofCompetencies,
      title: 'ADD_COMPETENCY',
      fields: [
        {
          name: 'Competency_Type_Code',
          label: 'COMPETENCY_TYPE',
          missing: 'COMPETENCY_TYPE_MISSING',
          choices: competencies.types,
        },
        { ...name, name: 'Competency_Name' },
        { ...description, name: 'Competency_Description' },
      ],
      // Defaults come first here too, for the same reason. The choices for Competency_Type_Code
      // are handed over as a function and not as a list, so types added meanwhile can appear in
      // the dialog.
      send: (values) =>
        competencyService.createCompetency({ ...newCompetency(domainID), ...values }),
      added: competencies.reload,
      list: competencies,
    },
  };
}
