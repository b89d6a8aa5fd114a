import {
  computed,
  inject,
  Injector,
  runInInjectionContext,
  type Signal,
  untracked,
} from '@angular/core';
import { map } from 'rxjs';
import type { Loaded } from '#core/load';
import { isOn } from '#protocol/is-on';
import type { PathBatchEntry, PathEntry } from '#protocol/learning-path-admin/path-records';
import { numberOf } from '#protocol/number-of';
import type { Choice } from '#ui/choice-field/choice-field';
import { injectFindGone } from '#ui/lists/gone-rows';
import { choicesOf, type LoadList } from './editor-list';
import type { PathStep } from './path-form';
import { stepKinds } from './step-kinds';

const { assessment, course, path, training } = stepKinds;

/** The courses, assessments, trainings or paths that a step can have. */
export interface StepObjects extends Loaded<readonly Choice[]> {
  /** Loads them anew, and gives the ids of those that colleagues have deleted since. */
  findGone(): Promise<readonly string[]>;
}

const withFullName = (batch: PathBatchEntry): PathBatchEntry => ({
  ...batch,
  FullName: `${batch.BatchName ?? ''} | ${batch.BatchID ?? ''}`,
});

/** The rows of the last of these lists that has arrived. */
const latestRows = <Row>(lists: readonly Loaded<readonly Row[]>[]): readonly Row[] =>
  lists.findLast((one) => one.isReady())?.value() ?? [];

/**
 * Loads what steps can have. Steps share these lists: each is loaded once, when a step of its kind
 * (`uses`) or topic needs it. Those of trainings and paths wait until `mayLoad`.
 */
export function loadStepObjects(
  loadList: LoadList,
  uses: (module: number) => boolean,
  mayLoad: Signal<boolean>,
  ownID: number,
) {
  const injector = inject(Injector);
  const asStepObjects = <Row>(
    rows: Loaded<readonly Row[]>,
    id: keyof Row,
    text: keyof Row,
  ): StepObjects => {
    const choices = choicesOf(rows, id, text);
    const findGone = runInInjectionContext(injector, () => injectFindGone(choices, 'id'));
    return {
      ...choices,
      findGone: async () => {
        const before = rows.value();
        const gone = await findGone();
        if (rows.error()) rows.set(before); // the path's record is made from them
        return gone;
      },
    };
  };

  // Computed, so that only a change of the answer loads a list, not each change of the path.
  const usesTrainings = computed(() => uses(training.id));
  const usesPaths = computed(() => uses(path.id));
  const batches = loadList('getBatchName', ({ domainID, service }) =>
    usesTrainings() && mayLoad()
      ? service.getBatchName(domainID).pipe(map((rows) => rows?.map(withFullName) ?? []))
      : undefined,
  );
  /** Whether a path can be a step. It can't be in itself, since nobody could complete that. */
  const canBeStep = ({ DepthExceed, ID }: PathEntry) =>
    !isOn(DepthExceed) && numberOf(ID) !== ownID;
  const paths = loadList('getLearningPathName', ({ domainID, service }) =>
    usesPaths() && mayLoad()
      ? service.getLearningPathName(domainID).pipe(map((rows) => (rows ?? []).filter(canBeStep)))
      : undefined,
  );
  const trainingObjects = asStepObjects(batches, 'TrainingBatchID', 'FullName');
  const pathObjects = asStepObjects(paths, 'ID', 'Name');

  const loadTopic = (topicID: number) => {
    const courses = loadList('getCourseName', ({ domainID, service }) =>
      service.getCourseName(domainID, topicID),
    );
    const assessments = loadList('getAssessmentName', ({ domainID, service }) =>
      service.getAssessmentName(domainID, topicID),
    );
    return {
      courses,
      assessments,
      courseObjects: asStepObjects(courses, 'ref_CourseID', 'courseName'),
      assessmentObjects: asStepObjects(assessments, 'assessmentID', 'name'),
    };
  };
  const byTopic = new Map<number, ReturnType<typeof loadTopic>>();
  const inTopic = (topicID: number) => {
    const lists = byTopic.get(topicID) ?? untracked(() => loadTopic(topicID));
    byTopic.set(topicID, lists);
    return lists;
  };

  return {
    batches,
    paths,
    /** What a step of this kind and topic can have; undefined until both are chosen. */
    objectsOf: ({ module, topicID }: Pick<PathStep, 'module' | 'topicID'>) => {
      if (module === training.id) return trainingObjects;
      if (module === path.id) return pathObjects;
      if (!topicID) return undefined;
      if (module === course.id) return inTopic(topicID).courseObjects;
      return module === assessment.id ? inTopic(topicID).assessmentObjects : undefined;
    },
    /** The courses and assessments of the newest topic here. Master paths are saved with them. */
    lastCourses: () => latestRows([...byTopic.values()].map(({ courses }) => courses)),
    lastAssessments: () => latestRows([...byTopic.values()].map(({ assessments }) => assessments)),
  };
}
