/*
 * Turns the form's values into the record that a save sends. `pathRecord` lays them over the
 * stored record and has `stepRecord` do the same for every step, with conditions, topics and
 * sessions from the loaded lists. `withEquivalents` and `withReferences` take such a record and
 * return a copy with further fields. `withReferences` pairs the record's steps with the form's by
 * position, so it needs the form from which the record was made.
 */
import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import type {
  BlendedLearningPathRecord,
  BlendedStepDetail,
  StoredLearningPath,
} from '#protocol/learning-path-admin/path-records';
import { numberOf } from '#protocol/number-of';
import { offeredTo, tickedIn } from './path-faults';
import type { PathForm, PathStep, Reference } from './path-form';
import type { PathLists } from './path-lists';
import { kindOf, type StepKind, stepKinds } from './step-kinds';

/** Values of a record that don't come from the form. */
export interface RecordContext {
  /** The path's id; 0 for a new one. */
  readonly id: number;
  readonly domainID: number;
  readonly lists: PathLists;
  readonly modules: readonly StepKind[];
  readonly stored: StoredLearningPath | undefined;
}

const [nothing, noRows] = [{ isSelected: false, selected: [] }, [] as const];
/**
 * Spread after a step's stored fields, so lists that the stored step carries are replaced by empty
 * ones.
 */
const noLists = { stepCourse: noRows, stepAssess: noRows, stepTraining: noRows, stepLPath: noRows };
const noEquivalence = {
  moduleCode: '',
  equivalentModuleID: 0,
  equivalentModuleCode: '',
  equivalenceapproch: '',
};

function stepRecord(
  step: PathStep,
  at: number,
  { domainID, lists, modules }: RecordContext,
): BlendedStepDetail {
  // With nothing offered for the kind, the condition's text is sent as it is; otherwise it is
  // rebuilt from the ticked names. With three offered and two ticked, `stepClosureCount` is 2 and
  // `selectAllCondition` is false. The check for a length above 0 keeps a step with nothing
  // offered from counting as fully ticked.
  const offered = offeredTo(step.module, lists.conditions.value());
  const ticked = tickedIn(step.condition, offered);
  // Looked up for a step of any kind, though another kind's object may have the same number as a
  // batch. Hence `sessionData` also depends on `isTraining`.
  const batch = lists.batches
    .value()
    .find(({ TrainingBatchID }) => numberOf(TrainingBatchID) === step.objectID);
  const isTraining = step.module === stepKinds.training.id;
  // The stored fields come first so that the form's values win. `stepNo` follows the place in the
  // list, so moving a step renumbers the steps.
  return {
    ...(step.stored as Partial<BlendedStepDetail>),
    stepNo: at + 1,
    step: kindOf(step.module)?.code ?? '',
    stepID: step.module,
    objectID: step.objectID,
    topicID: step.topicID,
    trainigSessionID: step.sessionID,
    condition: offered.length ? ticked.join() : step.condition,
    domainID,
    stepModules: modules.map(({ id, title }) => ({ S_ID: id, Module: title })),
    stepTopics: lists.topics.value(),
    ...noLists,
    stepClosureCondition: offered.map((one) => ({
      ...one,
      isSelect: ticked.includes(one.Conditions),
    })),
    stepClosureCount: ticked.length,
    selectAllCondition: offered.length > 0 && ticked.length === offered.length,
    sessionData: isTraining ? (batch?.batchTiming ?? []) : undefined,
  };
}

/**
 * The order of a record's fields, which is the same for both editors. Those without a value aren't
 * sent.
 */
const fieldOrder = Object.fromEntries(
  `id levelID categoryID trainingID displayType ratingID feedbackID name description imagePath
  imageName isValiImageSize isValiImageFile imageHeight imageWight invalidResolution expiryDate
  manDays isCertificate isAddReference referenceUrl documentID isFeedbackMandatory
  feedbackAppearInPopUp IsRatingAvailable IsRatingMandatory RatingAppearInPopUp visibleInCatelogue
  managerFeedBackIDs managerFeedBackPeriods isAssign domainID keywords learningPathType
  isDirectLaunch stepDetails stepFilters managerFeedBack equivalence equivalentTo
  RecommendedMasterDataIDs`
    .split(/\s+/)
    .map((name) => [name, undefined]),
) as object;

/** The path as the server takes it. Fields that the form doesn't have go back unchanged. */
export function pathRecord(form: PathForm, context: RecordContext): BlendedLearningPathRecord {
  const { domainID, id, lists, stored } = context;
  // "2026-05-01" is sent as "05-01-2026". An empty day leaves `month` and `day` undefined, so
  // `expiryDate` tests `form.expires` first and stays empty.
  const [year, month, day] = form.expires.split('-');
  // Stands in for a `ratingID` of null. A 0 is kept, as `??` replaces no number.
  const firstRating = numberOf(lists.ratings.value()[0]?.ID);
  // Both joined texts come from these rows, so their positions match: forms 4, 0 and 7 with the
  // periods 30, none and 60 give "4,7" and "30,60". `managerFeedBack` still gets all rows.
  const managers = form.managerFeedback.filter((row) => row.form);
  // A newly chosen `File` counts as a banner too: its name and measures are sent, while
  // `imagePath` is empty.
  const hasBanner = form.banner !== '';
  // A key keeps the place where it first appears, so `fieldOrder` has to be spread first.
  // `levelID` and `isAssign` are defaults that the stored record may replace; what follows the
  // stored record replaces it in turn.
  return {
    ...fieldOrder,
    levelID: 1,
    isAssign: '',
    ...(stored as Partial<BlendedLearningPathRecord>),
    id,
    categoryID: form.categoryID,
    trainingID: form.trainingID,
    ratingID: form.ratingID ?? firstRating,
    feedbackID: form.feedbackID,
    name: form.name,
    description: form.description,
    imagePath: typeof form.banner === 'string' ? form.banner : '',
    imageName: hasBanner ? form.bannerName : '',
    isValiImageSize: true,
    isValiImageFile: true,
    imageHeight: hasBanner ? 144 : 0,
    imageWight: hasBanner ? 195 : 0,
    invalidResolution: false,
    expiryDate: form.expires && `${month}-${day}-${year}`,
    manDays: Number(form.manDays) || 0,
    isCertificate: form.isCertificate,
    isFeedbackMandatory: form.isFeedbackMandatory,
    feedbackAppearInPopUp: form.isFeedbackInPopUp,
    IsRatingAvailable: form.hasRating,
    IsRatingMandatory: form.isRatingMandatory,
    RatingAppearInPopUp: form.isRatingInPopUp,
    visibleInCatelogue: form.isVisible,
    managerFeedBackIDs: managers.map((row) => row.form).join(),
    managerFeedBackPeriods: managers.map((row) => row.period).join(),
    domainID,
    keywords: [...form.keywords].join(),
    stepDetails: form.steps.map((step, at) => stepRecord(step, at, context)),
    managerFeedBack: form.managerFeedback.map((row) => ({
      ManagerFeedBackID: row.form,
      ManagerFeedBackPeriod: row.period,
    })),
    RecommendedMasterDataIDs: form.audience,
  };
}

/**
 * Adds the equivalents, which only the blended editor has. Unchanged ones go back as they were
 * stored.
 */
export const withEquivalents = (
  record: BlendedLearningPathRecord,
  rows: readonly EquivalenceRow[] | undefined,
): BlendedLearningPathRecord => ({
  ...record,
  equivalence: rows ?? record.equivalence ?? [noEquivalence],
  equivalentTo: record.equivalentTo ?? {
    elearn: nothing,
    assessment: nothing,
    training: nothing,
    learningpath: nothing,
    documents: nothing,
  },
});

/** A reference as the server takes it. Either the document or the address is empty. */
const referenceRecord = ({ documentID, isDocument, isOn, url }: Reference) => ({
  isAddReference: isOn,
  referenceUrl: isOn && isDocument ? '' : url.trim(),
  documentID: isOn && !isDocument ? 0 : documentID,
});

/** A step without ticked conditions. A path within the path is completed by its share instead. */
const unticked = ({ stepClosureCondition }: BlendedStepDetail) => ({
  stepClosureCondition: stepClosureCondition.map((one) => ({ ...one, isSelect: false })),
  stepClosureCount: 0,
  selectAllCondition: false,
});

/**
 * Adds the references, which only the master editor has. A path keeps its type if it was a master
 * path before.
 */
export function withReferences(
  record: BlendedLearningPathRecord,
  form: PathForm,
  { lists, stored }: RecordContext,
  lastType: string,
): BlendedLearningPathRecord {
  const { path } = stepKinds;
  // One such step makes the path a 'MASTER'. Without one the last type stays, and an empty type
  // becomes 'BLENDED'.
  const hasPath = form.steps.some(({ module }) => module === path.id);
  // For a path within the path, `condition` holds the share, so it is taken from the form again,
  // in case `stepRecord` reduced it to ticked names. `sessionData` is taken out and put back so
  // that it follows the added fields.
  const stepDetails = record.stepDetails.map((one, at): BlendedStepDetail => {
    const step = form.steps[at];
    if (!step) return one;
    const isPath = step.module === path.id;
    const { sessionData, ...own } = one;
    return {
      ...own,
      ...(isPath && { condition: step.condition, ...unticked(one) }),
      isNewAssessment: step.isNewAssessment,
      isLinkDoc: step.reference.isDocument,
      ...referenceRecord(step.reference),
      lpClosurePercentage: isPath ? step.condition : '',
      sessionData,
    };
  });
  return {
    ...record,
    displayType: stored?.displayType ?? 'UPFRONT',
    ...referenceRecord(form.reference),
    learningPathType: hasPath ? 'MASTER' : lastType || 'BLENDED',
    isDirectLaunch: form.isDirectLaunch,
    stepDetails,
    stepFilters: {
      stepTopics: lists.topics.value(),
      stepCourse: lists.lastCourses(),
      stepAssess: lists.lastAssessments(),
      stepTraining: lists.batches.value(),
      stepLPath: lists.paths.value(),
    },
  };
}
