import { monthFirst, yearFirst, dayText } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import type { StoredLearningPath, StoredStep } from '#protocol/learning-path-admin/path-records';
import { numberOf } from '#protocol/number-of';
import { idsOverLatest, knownAgain, overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { type ManagerFeedback, managersOverLatest } from '#ui/manager-feedback/manager-feedback';
import { storedKind } from './step-kinds';

/** Further reading for a path or step: a document of the library, or a web page. */
export interface Reference {
  readonly isOn: boolean;
  readonly isDocument: boolean;
  readonly documentID: number;
  readonly url: string;
}

export interface PathStep {
  /** Identifies the step, also when it is moved. */
  readonly key: number;
  /** The number of the step's kind; 0 if none is chosen. */
  readonly module: number;
  readonly topicID: number;
  readonly objectID: number;
  /** The id of the session; 0 for all. */
  readonly sessionID: number;
  /** The names of its conditions, joined by ",". */
  readonly condition: string;
  /** Whether a new assessment has to be made for it. */
  readonly isNewAssessment: boolean;
  readonly reference: Reference;
  /** The stored step. Fields that the form doesn't have go back unchanged. */
  readonly stored?: StoredStep;
}

/** The values of the editor's form. Days are written "2026-05-01", numbers are kept as typed. */
export interface PathForm {
  name: string;
  description: string;
  banner: File | string;
  bannerName: string;
  expires: string;
  manDays: string;
  keywords: ReadonlySet<string>;
  categoryID: number;
  trainingID: number;
  isCertificate: boolean;
  isVisible: boolean;
  isDirectLaunch: boolean;
  /** Ids of chosen values in user masters, joined by ",". */
  audience: string;
  feedbackID: number;
  isFeedbackMandatory: boolean;
  isFeedbackInPopUp: boolean;
  hasRating: boolean;
  /** The id of the rating's scale; null for the first one on offer. */
  ratingID: number | null;
  isRatingMandatory: boolean;
  isRatingInPopUp: boolean;
  managerFeedback: readonly ManagerFeedback[];
  reference: Reference;
  steps: readonly PathStep[];
}

const noReference: Reference = { isOn: false, isDocument: false, documentID: 0, url: '' };

let steps = 0;
export const newStep = (): PathStep => ({
  key: (steps += 1),
  module: 0,
  topicID: 0,
  objectID: 0,
  sessionID: 0,
  condition: '',
  isNewAssessment: false,
  reference: noReference,
});

/** The values for a new path. */
export const newPath = (start: Partial<PathForm>): PathForm => ({
  name: '',
  description: '',
  banner: '',
  bannerName: '',
  expires: '',
  manDays: '',
  keywords: new Set(),
  categoryID: 0,
  trainingID: 0,
  isCertificate: false,
  isVisible: false,
  isDirectLaunch: false,
  audience: '',
  feedbackID: 0,
  isFeedbackMandatory: false,
  isFeedbackInPopUp: false,
  hasRating: false,
  ratingID: null,
  isRatingMandatory: false,
  isRatingInPopUp: false,
  managerFeedback: [{ form: 0, period: '' }],
  reference: noReference,
  steps: [newStep()],
  ...start,
});

/** The reference of a stored path or step. It is a document if it has an id for one. */
const readReference = (
  stored: Pick<StoredStep, 'documentID' | 'isAddReference' | 'referenceUrl'>,
): Reference => ({
  isOn: isOn(stored.isAddReference),
  isDocument: numberOf(stored.documentID) > 0,
  documentID: numberOf(stored.documentID),
  url: stored.referenceUrl ?? '',
});

const readStep = (stored: StoredStep): PathStep => ({
  ...newStep(),
  module: storedKind(numberOf(stored.stepID), stored.step),
  topicID: numberOf(stored.topicID),
  objectID: numberOf(stored.objectID),
  sessionID: numberOf(stored.trainigSessionID),
  condition: stored.condition ?? '',
  reference: readReference(stored),
  stored,
});

/** The day on which the path ends; "" for none, which may be stored as a very early day. */
function readDay(text = ''): string {
  const day = yearFirst(text) ?? monthFirst(text) ?? new Date(text);
  return day.getFullYear() > 1900 ? dayText(day) : '';
}

/** The feedback forms for managers, which the server sends as rows or as two texts. */
function readManagers(stored: StoredLearningPath): ManagerFeedback[] {
  const rows = (stored.managerFeedBack ?? []).map((row) => ({
    form: numberOf(row.ManagerFeedBackID),
    period: String(row.ManagerFeedBackPeriod ?? ''),
  }));
  if (rows.some(({ form }) => form)) return rows;
  const periods = (stored.managerFeedBackPeriods ?? '').split(',');
  const texts = (stored.managerFeedBackIDs ?? '').split(',');
  return texts
    .map((id, at) => ({ form: numberOf(id), period: periods[at] ?? '' }))
    .filter(({ form }) => form);
}

/** The form's values for a stored path. */
export function readPath(stored: StoredLearningPath): PathForm {
  const managers = readManagers(stored);
  const steps = (stored.stepDetails ?? [])
    .toSorted((one, other) => numberOf(one.stepNo) - numberOf(other.stepNo))
    .map(readStep);
  const start = newPath({});
  return {
    name: stored.name ?? '',
    description: stored.description ?? '',
    banner: stored.imagePath ?? '',
    bannerName: stored.imageName ?? '',
    expires: readDay(stored.expiryDate),
    manDays: numberOf(stored.manDays) ? String(stored.manDays) : '',
    keywords: new Set(stored.keywords?.split(',').filter(Boolean)),
    categoryID: numberOf(stored.categoryID),
    trainingID: numberOf(stored.trainingID),
    isCertificate: isOn(stored.isCertificate),
    isVisible: isOn(stored.visibleInCatelogue),
    isDirectLaunch: isOn(stored.isDirectLaunch),
    audience: stored.RecommendedMasterDataIDs ?? '',
    feedbackID: numberOf(stored.feedbackID),
    isFeedbackMandatory: isOn(stored.isFeedbackMandatory),
    isFeedbackInPopUp: isOn(stored.feedbackAppearInPopUp),
    hasRating: isOn(stored.IsRatingAvailable),
    ratingID: numberOf(stored.ratingID),
    isRatingMandatory: isOn(stored.IsRatingMandatory),
    isRatingInPopUp: isOn(stored.RatingAppearInPopUp),
    managerFeedback: managers.length ? managers : start.managerFeedback,
    reference: readReference(stored),
    steps: steps.length ? steps : start.steps,
  };
}

/** What a step consists of has to fit together. */
const choiceParts = [
  'module',
  'topicID',
  'objectID',
  'sessionID',
  'condition',
  'isNewAssessment',
] as const;

/** The steps over those of colleagues, which are known again by what they consist of. */
function stepsOverLatest(
  entered: readonly PathStep[],
  opened: readonly PathStep[],
  latest: readonly PathStep[],
): PathStep[] {
  const stored = new Set(opened.map(({ key }) => key));
  const known = [...opened, ...entered.filter(({ key }) => !stored.has(key))];
  const contentOf = ({ module, objectID, sessionID }: PathStep) =>
    [module, objectID, sessionID].join();
  const now = knownAgain(
    latest,
    known,
    (step, one) => contentOf(step) === contentOf(one),
    (step, { key }) => ({ ...step, key }),
  );
  return rowsOverLatest(
    entered,
    opened,
    now,
    ({ key }) => key,
    (...steps) => overLatest(...steps, choiceParts),
  );
}

/** What a save sends of a path that colleagues may have changed since it was opened. */
export const pathOverLatest = (
  entered: PathForm,
  opened: PathForm,
  latest: PathForm,
): PathForm => ({
  ...overLatest(
    entered,
    opened,
    latest,
    ['audience', 'isVisible'],
    ['banner', 'bannerName'],
    ['categoryID', 'trainingID'],
  ),
  ...(entered.isVisible &&
    latest.isVisible && {
      audience: idsOverLatest('audience', entered, opened, latest),
    }),
  managerFeedback: managersOverLatest(
    entered.managerFeedback,
    opened.managerFeedback,
    latest.managerFeedback,
  ),
  steps: stepsOverLatest(entered.steps, opened.steps, latest.steps),
});
