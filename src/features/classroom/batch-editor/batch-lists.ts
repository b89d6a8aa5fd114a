import { computed, inject, signal } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { load, type Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { TrainingMasterDataService } from '#data/classroom/training-master-data.service';
import { ReportService } from '#data/reports/report.service';
import { numberOf } from '#protocol/number-of';
import type { Choice } from '#ui/choice-field/choice-field';
import { topicRows } from '#ui/pick-tree/topic-rows';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { categoryChoices } from '../master-choices';
import { trainerEntries } from './trainer-picks';

/** Returns a function that turns rows into choices of a drop-down, without duplicates. */
export const choicesBy =
  (key: string) =>
  (rows: unknown): Choice[] => {
    const byID = new Map<number, Choice>();
    for (const row of (rows ?? []) as readonly Readonly<Record<string, string>>[]) {
      const id = numberOf(row[key]);
      if (!byID.has(id)) byID.set(id, { id, text: row['name'] });
    }
    return [...byID.values()];
  };

/** The lists for the editor's drop-downs. Each offers another try after a failure. */
export function loadBatchLists({ visitor: { domainID } }: PageVisit) {
  const service = inject(AddModifyTrainingService);
  const masters = inject(TrainingMasterDataService);
  const reports = inject(ReportService);
  const ask = <Row>(name: string, request: () => Observable<Row[]> | undefined): Loaded<Row[]> =>
    load(['classroomtraining', 'TMSAdminViewComponent', name], request, []);
  const feedback = ask('getSetFeedbackList', () => service.getSetFeedbackList('GET', { domainID }));
  const formsOf = (type: string): Loaded<readonly Choice[]> => ({
    ...feedback,
    value: computed(() =>
      choicesBy('feedbackID')(feedback.value().filter(({ typeName }) => typeName === type)),
    ),
    set: () => undefined, // no forms are added here
  });
  const areTrainersWanted = signal(false);
  const trainers = ask('getSetTrainerList', () =>
    areTrainersWanted() ? service.getSetTrainerList('GET', { domain_ID: domainID }) : undefined,
  );
  const venues = ask('getSetVenueList', () => service.getSetVenueList('GET', { domainID }));
  return {
    /** The names of trainings. One may have been added before the list has loaded. */
    linkTrainingList: ask('getSetTrainingList', () =>
      service.getSetTrainingList('GET', { domainID }).pipe(map(choicesBy('trainingID'))),
    ),
    categoryListData: ask('getSetCategoryList', () =>
      service.getSetCategoryList('GET', { domainID }).pipe(map(categoryChoices)),
    ),
    levelListData: ask('getSetLevelList', () =>
      masters.getSetLevelList('GET', { domainID }).pipe(map(choicesBy('levelID'))),
    ),
    languageListData: ask('getSetLanguageList', () =>
      masters.getSetLanguageList('GET', { domainID }).pipe(map(choicesBy('languageID'))),
    ),
    assessmentListData: ask('getAssessmentList', () =>
      service.getAssessmentList(domainID).pipe(map(choicesBy('assessmentID'))),
    ),
    certificateListData: ask('getSetCertificateList', () =>
      service.getSetCertificateList('GET', { domainID }).pipe(map(choicesBy('certificateID'))),
    ),
    topicListData: ask('getSetTopicList', () =>
      service.getSetTopicList('GET', { domainID }).pipe(map(topicRows)),
    ),
    /** The rooms, with a row for each booking. */
    venueListData: venues,
    venueListDataUnique: {
      ...venues,
      value: computed(() => choicesBy('venueDetailID')(venues.value())),
      set: () => undefined, // the rows are changed instead
    } satisfies Loaded<readonly Choice[]>,
    feedbackListDataTrainer: formsOf('Trainer Feedback On Trainee'),
    feedbackListDataUser: formsOf('User Feedback On Training'),
    feedbackListDataManager: formsOf('Manager Feedback On User For Training'),
    /**
     * The trainers with their bookings. Since there may be many, they load when the user chooses
     * trainers.
     */
    trainerListData: trainers,
    /** The trainers without duplicates. */
    trainerEntries: computed(() => trainerEntries(trainers.value())),
    areTrainersWanted,
    documentList: ask('getDocumentList', () => reports.getDocumentList(domainID)),
  };
}

export type BatchLists = ReturnType<typeof loadBatchLists>;
