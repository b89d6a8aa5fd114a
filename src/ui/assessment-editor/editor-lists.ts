/*
 * Starts loading the lists that the assessment editor offers: question banks, categories,
 * competencies, topics and trainings. Each has its own loader and an empty starting value, so a
 * form can be shown before the answers arrive. Rows of categories and trainings are reduced to
 * choices with a numeric id and a text.
 */
import { inject } from '@angular/core';
import { map, of } from 'rxjs';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { AddModifyAssessmentService } from '#data/assessments/add-modify-assessment.service';
import { noCompetencies } from '#data/competencies/competencies-by-type';
import { numberOf } from '#protocol/number-of';
import type { Choice } from '../choice-field/choice-field';
import { topicRows } from '../pick-tree/topic-rows';

/** What assessments are built from. */
export function loadEditorLists(page: PageVisit, hasCompetencies: boolean) {
  // inject works only in an injection context, so call this function while a component or service
  // is being created.
  const service = inject(AddModifyAssessmentService);
  const { domainID } = page.visitor;
  // Banks load under a fixed key instead of through the page. Without competencies no request for
  // them is made, and a null answer for categories or trainings becomes an empty list.
  return {
    banks: load(
      ['addlearningpath', 'AddLearningPathComponent', 'getQuestionBank'],
      () => service.getQuestionBank(domainID),
      [],
    ),
    categories: page.load(
      'getTrainingCategory',
      () =>
        service.getTrainingCategory(domainID).pipe(
          map((rows) =>
            (rows ?? []).map(({ categoryID, name }): Choice => ({
              id: numberOf(categoryID),
              text: name,
            })),
          ),
        ),
      [],
    ),
    competencies: page.load(
      'getCompetencyType',
      () => (hasCompetencies ? service.getCompetency(domainID) : of(noCompetencies)),
      noCompetencies,
    ),
    topics: page.load(
      'getTopicList',
      () => service.getTopicList({ domainID }).pipe(map(topicRows)),
      [],
    ),
    trainings: page.load(
      'getTrainingList',
      () =>
        service.getTrainingList(domainID).pipe(
          map((rows) =>
            (rows ?? []).map(({ name, trainingID }): Choice => ({
              id: numberOf(trainingID),
              text: name,
            })),
          ),
        ),
      [],
    ),
  };
}

/**
 * Derived from the loader, so a list added there is known here too.
 */
export type EditorLists = ReturnType<typeof loadEditorLists>;
