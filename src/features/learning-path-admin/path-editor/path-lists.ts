import {
  computed,
  inject,
  Injector,
  linkedSignal,
  runInInjectionContext,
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
import { injectGoneIDs } from '#ui/lists/latest-row';
import type { PathStepsService } from '../path-steps.service';
import type { PathStep } from './path-form';
import { stepKinds } from './step-kinds';

/**
 * A list from the server for a drop-down, which shows that it loads, and offers another try after a
 * failure.
 */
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

/** The courses, assessments, trainings or paths that a step can have. */
export interface StepObjects extends Loaded<readonly Choice[]> {
  /** Loads them anew, and gives the ids of those that colleagues have deleted since. */
  findGone(): Promise<readonly string[]>;
}

export interface ListSource {
  readonly domainID: number;
  readonly service: PathStepsService;
  /** The component's name in the log of failures. */
  readonly component: string;
  /** Loads the library's documents, for editors with references. */
  readonly getdocument?: (domainID: number) => Observable<DocumentEntry[] | null>;
  /** Whether the lists for all paths are loaded one after the other. */
  readonly asksInTurn?: boolean;
}

const userForms = 'User Feedback On LearningPath';

/** Whether a list has arrived or failed once. A later try doesn't hold up the next lists. */
const wasTried = ({ status }: Loaded<unknown>): Signal<boolean> =>
  linkedSignal<string, boolean>({
    source: status,
    computation: (now, before) => (before?.value ?? false) || ['failed', 'ready'].includes(now),
  });

const withFullName = (batch: PathBatchEntry): PathBatchEntry => ({
  ...batch,
  FullName: `${batch.BatchName ?? ''} | ${batch.BatchID ?? ''}`,
});

/**
 * The lists from which paths and steps are made. Steps share them: each is loaded once, when a step
 * of its kind (`uses`) or topic needs it, and offers another try after a failure.
 */
export function loadPathLists(
  source: () => ListSource,
  uses: (module: number) => boolean,
  ownID: number,
) {
  /** Whether a path can be a step. It can't be in itself, since nobody could complete that. */
  const canBeStep = ({ DepthExceed, ID }: PathEntry) =>
    !isOn(DepthExceed) && numberOf(ID) !== ownID;
  const injector = inject(Injector);
  // Computed, so that only a change of the answer loads a list, not each change of the path.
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
  /** A list that every path needs. */
  const first: typeof list = (name, request, isLogged) => {
    const mayAsk = isTurn;
    const one = list(
      name,
      (from) => (from.asksInTurn && !mayAsk() ? undefined : request(from)),
      isLogged,
    );
    isTurn = wasTried(one);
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
  const haveConditions = wasTried(conditions);
  const formChoices = (fits: (typeName: string) => boolean) =>
    choicesOf(
      {
        ...forms,
        value: computed(() => forms.value().filter(({ typeName = '' }) => fits(typeName))),
      },
      'feedbackID',
      'name',
    );
  const objectsIn = <Row>(
    rows: Loaded<readonly Row[]>,
    id: keyof Row,
    text: keyof Row,
  ): StepObjects => {
    const choices = choicesOf(rows, id, text);
    const findGone = runInInjectionContext(injector, () => injectGoneIDs(choices, 'id'));
    return {
      ...choices,
      findGone: async () => {
        const before = rows.value();
        try {
          return await findGone();
        } catch (error) {
          rows.set(before); // the path's record is made from them
          throw error;
        }
      },
    };
  };
  const batches = list('getBatchName', ({ domainID, service }) =>
    usesBatches() && haveConditions()
      ? service.getBatchName(domainID).pipe(map((rows) => rows?.map(withFullName) ?? []))
      : undefined,
  );
  const paths = list('getLearningPathName', ({ domainID, service }) =>
    usesPaths() && haveConditions()
      ? service.getLearningPathName(domainID).pipe(map((rows) => (rows ?? []).filter(canBeStep)))
      : undefined,
  );
  const trainingObjects = objectsIn(batches, 'TrainingBatchID', 'FullName');
  const pathObjects = objectsIn(paths, 'ID', 'Name');
  /**
   * The lists of courses and assessments in a topic. They load when a step first needs one of them.
   */
  const createLists = (topicID: number) => {
    const courses = list('getCourseName', ({ domainID, service }) =>
      service.getCourseName(domainID, topicID),
    );
    const assessments = list('getAssessmentName', ({ domainID, service }) =>
      service.getAssessmentName(domainID, topicID),
    );
    return {
      courses,
      assessments,
      courseObjects: objectsIn(courses, 'ref_CourseID', 'courseName'),
      assessmentObjects: objectsIn(assessments, 'assessmentID', 'name'),
    };
  };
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
    /** Whether the path itself can be loaded now. */
    isBegun: computed(() => !source().asksInTurn || haveTrainings()),
    ratings,
    topics,
    conditions,
    batches,
    paths,
    documentChoices: choicesOf(documents, 'Ref_Document_ID', 'Document_Name'),
    userForms: formChoices((typeName) => typeName === userForms),
    managerForms: formChoices((typeName) => typeName.startsWith('Manager')),
    /** What a step of this kind and topic can have; undefined until both are chosen. */
    objectsOf: ({ module, topicID }: Pick<PathStep, 'module' | 'topicID'>) => {
      const { assessment, course, path, training } = stepKinds;
      if (module === training.id) return trainingObjects;
      if (module === path.id) return pathObjects;
      if (!topicID) return undefined;
      if (module === course.id) return ofTopic(topicID).courseObjects;
      return module === assessment.id ? ofTopic(topicID).assessmentObjects : undefined;
    },
    assessmentsOf: (topicID: number) => ofTopic(topicID).assessments,
    /** The lists that were loaded last. */
    lastCourses: () => last([...known.values()].map(({ courses }) => courses)),
    lastAssessments: () => last([...known.values()].map(({ assessments }) => assessments)),
  };
}

export type PathLists = ReturnType<typeof loadPathLists>;
