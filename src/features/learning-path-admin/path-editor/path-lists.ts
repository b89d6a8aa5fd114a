import { computed, inject, Injector, untracked } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { type Loaded, load } from '#core/load';
import type { PathStepsService } from '#data/learning-path-admin/path-steps.service';
import { isOn } from '#protocol/is-on';
import type { PathEntry } from '#protocol/learning-path-admin/path-records';
import { numberOf } from '#protocol/number-of';
import type { AssessmentEntry, CourseEntry, DocumentEntry } from '#protocol/reports/filter-lists';
import type { Choice } from '#ui/choice-field/choice-field';

/** A list from the server as a drop-down takes it, which then waits for it and offers a retry. */
export const asChoices = <Row>(
  list: Loaded<readonly Row[]>,
  read: (rows: readonly Row[]) => readonly Choice[],
): Loaded<readonly Choice[]> => ({
  ...list,
  value: computed(() => read(list.value())),
  set: () => undefined,
});

export const choicesOf = <Row>(list: Loaded<readonly Row[]>, id: keyof Row, text: keyof Row) =>
  asChoices(list, (rows) =>
    rows.map((row) => ({ id: Number(row[id]), text: String(row[text] ?? '') })),
  );

export interface ListSource {
  readonly domainID: number;
  readonly service: PathStepsService;
  /** Where failures belong in the log. */
  readonly component: string;
  /** The library's documents, for paths that can refer to them. */
  readonly getdocument?: (domainID: number) => Observable<DocumentEntry[] | null>;
}

const userForms = 'User Feedback On LearningPath';

/**
 * What paths and their steps are chosen from. Steps share the lists: each is asked for once, and only
 * when a step of its kind (`uses`) or topic needs it. One that fails offers another try by itself.
 */
export function loadPathLists(
  source: () => ListSource,
  uses: (module: number) => boolean,
  ownID: number,
) {
  /** Nobody could finish a path that is a step of itself. */
  const canBeStep = ({ DepthExceed, ID }: PathEntry) =>
    !isOn(DepthExceed) && numberOf(ID) !== ownID;
  const injector = inject(Injector);
  // Only a change of the answer asks anew, not each change of the path.
  const [usesBatches, usesPaths] = [computed(() => uses(3)), computed(() => uses(4))];
  const list = <Row>(
    name: string,
    request: (source: ListSource) => Observable<readonly Row[] | null> | undefined,
  ) =>
    load<readonly Row[]>(
      () => ['addlearningpath', source().component, name],
      () => request(source())?.pipe(map((rows) => rows ?? [])),
      [],
      { injector },
    );
  const forms = list('getSetFeedback', ({ domainID, service }) =>
    service.getSetFeedback({
      feedbackID: 0,
      name: '',
      description: '',
      feedbackTypeID: 0,
      typeName: userForms,
      domainID,
      response: '',
    }),
  );
  const documents = list('getdocument', ({ domainID, getdocument }) =>
    getdocument?.(domainID).pipe(
      map((rows) => (rows ?? []).filter(({ Active_Flag }) => isOn(Active_Flag))),
    ),
  );
  const formChoices = (fits: (typeName: string) => boolean) =>
    choicesOf(
      {
        ...forms,
        value: computed(() => forms.value().filter(({ typeName = '' }) => fits(typeName))),
      },
      'feedbackID',
      'name',
    );
  const courses = new Map<number, Loaded<readonly CourseEntry[]>>();
  const assessments = new Map<number, Loaded<readonly AssessmentEntry[]>>();
  /** Asked for when a step first needs it, also while the page is being drawn. */
  const ofTopic = <Row>(
    known: Map<number, Loaded<readonly Row[]>>,
    topicID: number,
    create: () => Loaded<readonly Row[]>,
  ) => {
    const found = known.get(topicID) ?? untracked(create);
    known.set(topicID, found);
    return found;
  };
  const last = <Row>(known: ReadonlyMap<number, Loaded<readonly Row[]>>): readonly Row[] =>
    [...known.values()].findLast((one) => one.isReady())?.value() ?? [];
  return {
    conditions: list('getLearningPathCondition', ({ domainID, service }) =>
      service
        .getLearningPathCondition(domainID)
        .pipe(map((rows) => (rows ?? []).filter((row) => row.Conditions && row.ConditionsType))),
    ),
    topics: list('getMasterTopicName', ({ domainID, service }) =>
      service.getMasterTopicName(domainID),
    ),
    batches: list('getBatchName', ({ domainID, service }) =>
      usesBatches() ? service.getBatchName(domainID) : undefined,
    ),
    paths: list('getLearningPathName', ({ domainID, service }) =>
      usesPaths()
        ? service.getLearningPathName(domainID).pipe(map((rows) => (rows ?? []).filter(canBeStep)))
        : undefined,
    ),
    ratings: list('getSetRating', ({ domainID, service }) =>
      service.getSetRating({
        ID: 0,
        Name: '',
        Color: '',
        Shape: '',
        DomainID: domainID,
        response: '',
        RatingOption: [{ ID: 0, Option: '', Value: 0, Sequence: 0 }],
      }),
    ),
    categories: list('getTrainingCategory', ({ domainID, service }) =>
      service.getTrainingCategory(domainID),
    ),
    trainings: list('getTrainingList', ({ domainID, service }) =>
      service.getTrainingList(domainID),
    ),
    documentChoices: choicesOf(documents, 'Ref_Document_ID', 'Document_Name'),
    userForms: formChoices((typeName) => typeName === userForms),
    managerForms: formChoices((typeName) => typeName.startsWith('Manager')),
    coursesOf: (topicID: number) =>
      ofTopic(courses, topicID, () =>
        list('getCourseName', ({ domainID, service }) => service.getCourseName(domainID, topicID)),
      ),
    assessmentsOf: (topicID: number) =>
      ofTopic(assessments, topicID, () =>
        list('getAssessmentName', ({ domainID, service }) =>
          service.getAssessmentName(domainID, topicID),
        ),
      ),
    /** Those that came last. */
    lastCourses: () => last(courses),
    lastAssessments: () => last(assessments),
  };
}

export type PathLists = ReturnType<typeof loadPathLists>;
