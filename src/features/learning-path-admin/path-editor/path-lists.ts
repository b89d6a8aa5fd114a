import {
  computed,
  inject,
  Injector,
  linkedSignal,
  type Signal,
  signal,
  untracked,
} from '@angular/core';
import { map, type Observable } from 'rxjs';
import { type Loaded, load } from '#core/load';
import { isOn } from '#protocol/is-on';
import type { PathBatchEntry, PathEntry } from '#protocol/learning-path-admin/path-records';
import { numberOf } from '#protocol/number-of';
import type { DocumentEntry } from '#protocol/reports/filter-lists';
import type { Choice } from '#ui/choice-field/choice-field';
import type { PathStepsService } from '../path-steps.service';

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
  /** Whether what every path needs is asked for one after the other, and not together. */
  readonly asksInTurn?: boolean;
}

const userForms = 'User Feedback On LearningPath';

/** Whether a list has come or failed once; another try later holds nobody up. */
const hasEnded = ({ status }: Loaded<unknown>): Signal<boolean> =>
  linkedSignal<string, boolean>({
    source: status,
    computation: (now, before) => (before?.value ?? false) || ['failed', 'ready'].includes(now),
  });

const withFullName = (batch: PathBatchEntry): PathBatchEntry => ({
  ...batch,
  FullName: `${batch.BatchName ?? ''} | ${batch.BatchID ?? ''}`,
});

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
  const usesAny = computed(() => [1, 2, 3, 4].some(uses));
  const list = <Row>(
    name: string,
    request: (source: ListSource) => Observable<readonly Row[] | null> | undefined,
    isLogged = true,
  ) =>
    load<readonly Row[]>(
      isLogged ? () => ['addlearningpath', source().component, name] : 'unlogged',
      () => request(source())?.pipe(map((rows) => rows ?? [])),
      [],
      { injector },
    );
  let isTurn: Signal<boolean> = signal(true);
  /** A list that every path needs, whatever its steps. */
  const first: typeof list = (name, request, isLogged) => {
    const mayAsk = isTurn;
    const one = list(
      name,
      (from) => (from.asksInTurn && !mayAsk() ? undefined : request(from)),
      isLogged,
    );
    isTurn = hasEnded(one);
    return one;
  };
  const categories = first(
    'getTrainingCategory',
    ({ domainID, service }) => service.getTrainingCategory(domainID),
    false,
  );
  const trainings = first('getTrainingList', ({ domainID, service }) =>
    service.getTrainingList(domainID),
  );
  const haveTrainings = isTurn;
  const forms = first('getSetFeedback', ({ domainID, service }) =>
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
  const documents = first('getdocument', ({ domainID, getdocument }) =>
    getdocument?.(domainID).pipe(
      map((rows) => (rows ?? []).filter(({ Active_Flag }) => isOn(Active_Flag))),
    ),
  );
  const ratings = first('getSetRating', ({ domainID, service }) =>
    service.getSetRating({
      ID: 0,
      Name: '',
      Color: '',
      Shape: '',
      DomainID: domainID,
      response: '',
      RatingOption: [{ ID: 0, Option: '', Value: 0, Sequence: 0 }],
    }),
  );
  const topics = first('getMasterTopicName', ({ domainID, service }) =>
    service.getMasterTopicName(domainID),
  );
  const conditions = list('getLearningPathCondition', ({ domainID, service }) =>
    usesAny()
      ? service
          .getLearningPathCondition(domainID)
          .pipe(map((rows) => (rows ?? []).filter((row) => row.Conditions && row.ConditionsType)))
      : undefined,
  );
  const haveConditions = hasEnded(conditions);
  const formChoices = (fits: (typeName: string) => boolean) =>
    choicesOf(
      {
        ...forms,
        value: computed(() => forms.value().filter(({ typeName = '' }) => fits(typeName))),
      },
      'feedbackID',
      'name',
    );
  /** Both are asked for when a step first needs one of them, also while the page is being drawn. */
  const createLists = (topicID: number) => ({
    courses: list('getCourseName', ({ domainID, service }) =>
      service.getCourseName(domainID, topicID),
    ),
    assessments: list('getAssessmentName', ({ domainID, service }) =>
      service.getAssessmentName(domainID, topicID),
    ),
  });
  const known = new Map<number, ReturnType<typeof createLists>>();
  const ofTopic = (topicID: number) => {
    const found = known.get(topicID) ?? untracked(() => createLists(topicID));
    known.set(topicID, found);
    return found;
  };
  const last = <Row>(lists: readonly Loaded<readonly Row[]>[]): readonly Row[] =>
    lists.findLast((one) => one.isReady())?.value() ?? [];
  return {
    categories,
    trainings,
    /** Whether the path itself may be asked for. */
    isBegun: computed(() => !source().asksInTurn || haveTrainings()),
    ratings,
    topics,
    conditions,
    batches: list('getBatchName', ({ domainID, service }) =>
      usesBatches() && haveConditions()
        ? service.getBatchName(domainID).pipe(map((rows) => rows?.map(withFullName) ?? []))
        : undefined,
    ),
    paths: list('getLearningPathName', ({ domainID, service }) =>
      usesPaths() && haveConditions()
        ? service.getLearningPathName(domainID).pipe(map((rows) => (rows ?? []).filter(canBeStep)))
        : undefined,
    ),
    documentChoices: choicesOf(documents, 'Ref_Document_ID', 'Document_Name'),
    userForms: formChoices((typeName) => typeName === userForms),
    managerForms: formChoices((typeName) => typeName.startsWith('Manager')),
    coursesOf: (topicID: number) => ofTopic(topicID).courses,
    assessmentsOf: (topicID: number) => ofTopic(topicID).assessments,
    /** Those that came last. */
    lastCourses: () => last([...known.values()].map(({ courses }) => courses)),
    lastAssessments: () => last([...known.values()].map(({ assessments }) => assessments)),
  };
}

export type PathLists = ReturnType<typeof loadPathLists>;
