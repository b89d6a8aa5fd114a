/*
 * Loads and saves paths for the editors of blended and master paths, and answers with the choices
 * they offer. `save` turns the sent record into a stored path through `storePath` and keeps the
 * record with it, so that `details` can return it later. `isNameTaken` and `storePath` also serve
 * the editor for assessment paths; callers must check the name first, as `storePath` doesn't.
 */
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { publishedOf } from '#demo-server/subjects/courses/published';
import {
  equivalentsOf,
  keepEquivalents,
} from '#demo-server/subjects/learning-path-admin/equivalence-store';
import type { DemoStep } from '#demo-server/subjects/learning-paths/demo-paths';
import { pathsOf, type StoredPath, usersOf } from '#demo-server/subjects/learning-paths/path-store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import { dayText, monthFirst } from '#protocol/dates';
import type {
  BlendedLearningPathRecord,
  LearningPathCondition,
  PathEntry,
  StoredLearningPath,
  StoredStep,
} from '#protocol/learning-path-admin/path-records';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';

const pages = [
  page('blendedlearningpath/addmodify', 'Learning paths', 'New learning path', {
    files: 'LEARNINGPATH',
  }),
  page('masterlearningpath/addmodify', 'Learning paths', 'New master path', {
    files: 'LEARNINGPATH',
  }),
];

const { blended, master } = AdminLearningPath;

/**
 * The first word of each inner list is the type, which is paired with every word after it: the
 * second list gives `Assessment` with `Passed` and `Assessment` with `Failed/Passed`.
 */
const conditions: readonly LearningPathCondition[] = [
  ['Elearning', 'In Progress', 'Completed', 'Passed'],
  ['Assessment', 'Passed', 'Failed/Passed'],
  ['Tms', 'Present', 'Absent/Present'],
  ['LearningPath', '25', '50', '75', '100'],
].flatMap(([ConditionsType = '', ...names]) =>
  names.map((Conditions) => ({ ConditionsType, Conditions })),
);

/**
 * The order counts: the place plus one is sent as `stepID`, so `TMS` is 3, and `stepOf` keeps a
 * topic only for the first two.
 */
const kinds = ['ELEARNING', 'ASSESSMENT', 'TMS', 'LEARNINGPATH'];

function stepOf(tenant: Tenant, [step, objectID, condition]: DemoStep, at: number): StoredStep {
  // For a training or an inner path this may hit an assessment that happens to have the same id,
  // which is why the result is used only for the first two kinds.
  const topicID =
    step === 'ELEARNING'
      ? publishedOf(tenant).courses.get(objectID)?.record.topicID
      : publishedAssessments(tenant).all.find(({ id }) => id === objectID)?.topicId;
  return {
    stepNo: at + 1,
    step,
    stepID: kinds.indexOf(step) + 1,
    objectID,
    topicID: kinds.indexOf(step) < 2 ? (topicID ?? 0) : 0,
    trainigSessionID: 0,
    condition,
  };
}

/** A path for its editor, also if no administrator has saved it yet. */
function details({ query, tenant }: Call): StoredLearningPath {
  const path = pathsOf(tenant).get(Number(query.get('LearningPathID')));
  if (!path) throw new Refusal(404);
  // What stands before `path.record` are defaults for a path without one. What stands after it
  // must win over the record: the record of a new path was sent before it had its id, and
  // assignments and equivalences can change without the path being saved.
  return {
    name: path.name,
    expiryDate: path.expires?.startsWith('2') ? path.expires : 'NA',
    feedbackID: path.form ?? 0,
    isCertificate: path.certificate ? 1 : 0,
    visibleInCatelogue: path.isOffered ? 1 : 0,
    learningPathType: path.type,
    stepDetails: path.steps.map((step, at) => stepOf(tenant, step, at)),
    ...path.record,
    id: path.id,
    isAssign: usersOf(tenant, path) ? 'Yes' : '',
    ...equivalentsOf(tenant, 'learningpath', path.id),
  };
}

/** How many levels of paths lie within a path. */
function depthOf(tenant: Tenant, path: StoredPath | undefined, left = 5): number {
  // A path without inner paths has depth 1, and one that holds such a path has 2. An inner path
  // that isn't found counts as 1. `left` ends the descent when paths contain each other; starting
  // from 5, the result is at most 6.
  const inner = path?.steps.filter(([kind]) => kind === 'LEARNINGPATH') ?? [];
  const depths = inner.map(([, id]) =>
    left ? depthOf(tenant, pathsOf(tenant).get(id), left - 1) : 0,
  );
  return 1 + Math.max(0, ...depths);
}

/**
 * Ignores case and outer spaces, and passes over the path being saved so that it can keep its
 * name.
 */
export const isNameTaken = (tenant: Tenant, name: string, id: number) =>
  [...pathsOf(tenant).values()].some(
    (one) => one.id !== id && one.name.trim().toLowerCase() === name.trim().toLowerCase(),
  );

/** Saves a path. Learners to whom it was assigned before lose it. */
export function storePath(
  tenant: Tenant,
  id: number,
  path: Omit<StoredPath, 'id' | 'isActive'>,
): string {
  const paths = pathsOf(tenant);
  const known = paths.get(id);
  // An unknown id is replaced by the one after the highest: 501, 502 and 505 lead to 506. This
  // needs at least one path in the store.
  const own = known?.id ?? Math.max(...paths.keys()) + 1;
  const assignments = assignmentsOf(tenant);
  for (const one of assignments) {
    // Matching the kind and the space as well keeps path 1 from taking the assignments of 501.
    // Assessments given along with the path have keys of another kind and stay.
    if (one.endsWith(` LearningPathIDs ${own}`)) assignments.delete(one);
  }
  const isActive = known?.isActive ?? true;
  // Replaces the entry as a whole. Only the id and `isActive` carry over from the old one, so any
  // other field that the caller leaves out is gone.
  paths.set(own, { ...path, id: own, isActive, isGivenOnly: true });
  return known ? 'LearningPathModified' : 'LearningPathAdded';
}

/**
 * Makes a handler for each editor, as both send the same kind of JSON but under different form
 * fields.
 */
function save(field: string) {
  return ({ body, tenant }: Call): string => {
    const sent = JSON.parse((body as FormData).get(field) as string) as BlendedLearningPathRecord;
    if (isNameTaken(tenant, sent.name, sent.id)) return 'LearningPathNameAlreadyExists';
    const expires = monthFirst(sent.expiryDate);
    const type = sent.learningPathType ?? 'BLENDED';
    const word = storePath(tenant, sent.id, {
      name: sent.name,
      type,
      topicID: sent.stepDetails[0]?.topicID ?? 0,
      isMaster: type === 'MASTER',
      isOffered: sent.visibleInCatelogue,
      ...(expires && { expires: `${dayText(expires)}T00:00:00` }),
      ...(sent.feedbackID && { form: sent.feedbackID }),
      steps: sent.stepDetails.map(({ condition, objectID, step }) => [
        step as DemoStep[0],
        objectID,
        condition,
      ]),
      record: sent,
    });
    // `storePath` returns a word and not the id, so a new path is found again by its name, which
    // the check above has made sure no other path has.
    const id = [...pathsOf(tenant).values()].find(({ name }) => name === sent.name)?.id ?? 0;
    // Without `equivalence` the stored rows stay as they are, while an empty list clears them.
    if (sent.equivalence) keepEquivalents(tenant, 'learningpath', id, sent.equivalence);
    // The word goes out with a space on either side, unlike the reply of the editor for assessment
    // paths.
    return ` ${word} `;
  };
}

/** The editor for paths of courses, assessments, trainings and other paths. */
export const pathEditor: Subject = {
  pages,
  administrators: {
    [`GET ${blended.getLearningPathDetails}`]: details,
    [`GET ${master.getLearningPathDetails}`]: details,
    [`POST ${blended.setLearningPathDetails}`]: onPages('edit', pages, save('learningPathData')),
    [`POST ${master.setLearningPathDetails}`]: onPages('edit', pages, save('masterLearningPath')),
    [`GET ${blended.getLearningPathCondition}`]: () => conditions,
    // `DepthExceed` is set from a depth of 3, as for a path holding a path that holds another, and
    // is left out otherwise.
    [`GET ${blended.getLearningPathName}`]: ({ tenant }): PathEntry[] =>
      [...pathsOf(tenant).values()].map((path) => ({
        ID: path.id,
        Name: path.name,
        ...(depthOf(tenant, path) > 2 && { DepthExceed: 1 }),
      })),
    [`GET ${blended.getMasterTopicName}`]: ({ tenant }) =>
      publishedOf(tenant).topics.map(({ id, name }) => ({ topicID: id, name })),
    [`POST ${blended.getSetRating}`]: () => [
      { ID: 3, Name: 'Five stars' },
      { ID: 4, Name: 'Thumbs' },
    ],
  },
};
