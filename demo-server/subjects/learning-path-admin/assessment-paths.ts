/*
 * Loads and saves learning paths that consist of assessments. A save reads JSON from a form,
 * refuses a taken name or too few questions, and only then publishes an assessment for each step
 * and hands the resulting steps to `storePath`, together with the record as sent. `details` gives
 * that record back, laid over defaults for paths that have none.
 */
import { learnerView, shortages } from '#demo-server/subjects/assessments/editor';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { isNameTaken, storePath } from '#demo-server/subjects/learning-path-admin/path-editor';
import { demoStep } from '#demo-server/subjects/learning-paths/demo-assessment-path';
import type { DemoStep } from '#demo-server/subjects/learning-paths/demo-paths';
import { pathsOf, usersOf } from '#demo-server/subjects/learning-paths/path-store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type { AssessmentSaved } from '#protocol/assessments/editor';
import type {
  LearningPathAssessmentStep,
  LearningPathRecord,
  StoredAssessmentPath,
} from '#protocol/learning-path-admin/assessment-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { numberOf } from '#protocol/number-of';

const pages = [
  page('learningpath/addmodify', 'Learning paths', 'New assessment path', {
    files: 'LEARNINGPATH',
  }),
];

/**
 * An unknown path gives an empty list, not a refusal as in the editor for blended paths.
 */
function details({ query, tenant }: Call): StoredAssessmentPath[] {
  const id = Number(query.get('LearningPathID'));
  const path = pathsOf(tenant).get(id);
  if (!path) return [];
  const isAssign = usersOf(tenant, path) ? 'YES' : '';
  // Only the number of these default steps and their topic come from the path; the rest of each is
  // the same demo step.
  const assessment = path.steps.map(() => ({ ...demoStep, topicID: path.topicID }));
  const lpCreationStrategy = assessment.length > 1 ? 'STEPWISE' : 'GLOBAL';
  const plain = { creationStrategy: 'RANDOM', lpCreationStrategy, assessment };
  // The order of the spreads matters: the saved record overrides the defaults, and `id`, `name`
  // and `isAssign` come last so that they reflect the store and not what was once sent.
  return [{ ...plain, ...path.assessments, id, name: path.name, isAssign } as StoredAssessmentPath];
}

/** The question banks of a step. If it has sections, these name their own. */
const banksOf = ({ assessmentConfig, questionBankName }: LearningPathAssessmentStep) =>
  questionBankName ||
  (assessmentConfig.flatMap(({ category = [], complexity = [] }) => [...category, ...complexity])[0]
    ?.questionBankName ??
    '');

/** Makes an assessment of each step, which only the path's learners get. */
function publish(tenant: Tenant, path: LearningPathRecord): DemoStep[] {
  const published = publishedAssessments(tenant);
  return path.assessment.map((step, at): DemoStep => {
    // Read afresh for each step, which counts on the view carrying `assessID` as its `id`. If the
    // highest id is 64, two steps get 65 and 66. The list must not be empty, as the maximum of
    // nothing is -Infinity.
    const assessID = Math.max(...published.all.map(({ id }) => id)) + 1;
    const view = learnerView(
      tenant,
      {
        ...step,
        assessID,
        name: path.assessment.length > 1 ? `${path.name}, ${at + 1}` : path.name,
        questionBankName: banksOf(step),
        questionsConfig: step.assessmentConfig,
        questionSelectionStrategy: path.creationStrategy,
        isActive: true,
        isVisible: true,
        isVisibleInCatalogue: false,
        isMandatory: false,
        isPreview: true,
        isQuestionRandomize: true,
        isOptionsRandomize: true,
      },
      undefined,
    );
    // Has to happen within the loop, since the next step takes its id from the highest one in this
    // list.
    published.all = [...published.all, view];
    return ['ASSESSMENT', assessID, step.condition];
  });
}

function save({ body, tenant }: Call): AssessmentSaved {
  const text = (body as FormData).get('uploadData') as string;
  const sent = JSON.parse(text) as LearningPathRecord & { readonly id?: number | string };
  const id = numberOf(sent.id);
  if (isNameTaken(tenant, sent.name, id)) {
    return { Response: 'LEARNINGPATHNAMEALREADYEXISTS', QuestionList: [] };
  }
  // Static paths skip the check. For others each shortage is led by its step, counted from one, so
  // those of the second step start with `2. `.
  const QuestionList =
    sent.creationStrategy === 'STATIC'
      ? []
      : sent.assessment.flatMap((step, at) =>
          shortages(tenant, banksOf(step), step.noOfQuestions, step.assessmentConfig).map(
            (line) => `${at + 1}. ${line}`,
          ),
        );
  // Must come before `storePath`, whose arguments already publish the assessments; a refusal after
  // that would leave them in the published list.
  if (QuestionList.length) return { Response: 'INSUFFICIENTQUESTIONS', QuestionList };
  const Response = storePath(tenant, id, {
    name: sent.name,
    type: 'ASSESSMENT',
    topicID: sent.topicID,
    steps: publish(tenant, sent),
    assessments: sent,
  });
  return { Response, QuestionList: [] };
}

/** The editor for paths of assessments. */
export const assessmentPaths: Subject = {
  pages,
  administrators: {
    [`GET ${AdminLearningPath.getLearningPathData}`]: details,
    [`POST ${AdminLearningPath.postAddLearningPath}`]: onPages('edit', pages, save),
  },
};
