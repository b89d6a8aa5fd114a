/*
 * Translates between the stored path, the values that the editor works on and the record that a
 * save sends. Reading fills gaps with defaults and keeps each stored step beside its form values;
 * writing lays the form values over what was stored. Between the two, a save can merge the
 * entered, the opened and the latest values. Steps carry keys from a shared counter, which tell an
 * edited step from a replaced one.
 */
import {
  isRandom,
  newSet,
  offerOf,
  type QuestionSet,
  readSet,
  type SelectionSection,
  writeSections,
  bankText,
} from '#data/assessments/question-set';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import { isOn } from '#protocol/is-on';
import {
  closureConditions,
  type LearningPathAssessmentStep,
  type LearningPathRecord,
  scoreDisplays,
  type SelectedQuestion,
  type StoredAssessmentPath,
  type StoredAssessmentStep,
} from '#protocol/learning-path-admin/assessment-paths';
import { plainReport, questionsOverLatest } from '#ui/assessment-editor/assessment-form';
import { overLatest } from '#ui/edit-form/over-latest';

/** A step of the path, which is an assessment. Numbers are kept as typed. */
export interface AssessmentStep {
  /** Identifies the step while it is edited. */
  readonly key: number;
  /**
   * Holds the chosen banks, the sections for drawn questions and the fixed questions, whichever
   * way is in use.
   */
  readonly questions: QuestionSet;
  readonly description: string;
  /**
   * A text is the path of a stored picture, and an empty one means that there is none.
   */
  readonly banner: File | string;
  readonly bannerName: string;
  /** Why the last chosen banner was refused. */
  readonly bannerFault: string;
  readonly passignScore: string;
  readonly noOfAttempt: string;
  readonly duration: string;
  /**
   * A value of 0 means that none is chosen, which the check of the form reports.
   */
  readonly scoreDisplayType: number;
  readonly isShowReport: boolean;
  readonly passFeedback: string;
  readonly failFeedback: string;
  readonly report: string;
  readonly conditions: readonly string[];
  /** The stored step. Fields that the form doesn't have go back unchanged. */
  readonly stored?: StoredAssessmentStep;
}

/**
 * The path's values in the form. How questions are chosen holds for the path and so for all its
 * steps.
 */
export interface AssessmentPathForm {
  name: string;
  description: string;
  topics: ReadonlySet<string>;
  keywords: ReadonlySet<string>;
  isStepwise: boolean;
  isDrawn: boolean;
  isRepeatAllowed: boolean;
  /** The number of steps as typed. The steps change when its field is left. */
  noOfSteps: string;
  /** Whether users have the path. Cleared once the steps were replaced. */
  isAssign: string;
  steps: readonly AssessmentStep[];
}

/**
 * The last key given out, shared by all paths. Keys start at 1 and don't repeat, though they may
 * have gaps, as some fresh steps are made only for comparison.
 */
let steps = 0;
/**
 * Fresh steps all point to the same newSet, so a step's questions must be replaced and not changed
 * in place.
 */
export const freshStep = (): AssessmentStep => ({
  key: (steps += 1),
  questions: newSet,
  description: '',
  banner: '',
  bannerName: '',
  bannerFault: '',
  passignScore: '',
  noOfAttempt: '1',
  duration: '',
  scoreDisplayType: 3,
  isShowReport: true,
  passFeedback: '',
  failFeedback: '',
  report: '',
  conditions: [],
});

export const freshSteps = (count: number): AssessmentStep[] =>
  Array.from({ length: count }, freshStep);

/** Whether a step has any content. */
export function isConfigured(step: AssessmentStep): boolean {
  // The key is left out as it differs in any case. The questions are looked at on their own,
  // because JSON writes a set or map as an empty object whatever it holds.
  const { key: _, questions, ...own } = step;
  // The comparison goes by JSON text, so both sides need the same order of fields. A stored step
  // counts as configured even without edits, since its stored record is part of the text, and so
  // does a File as the banner.
  const { key: __, questions: ___, ...fresh } = freshStep();
  return (
    questions.banks.size > 0 ||
    questions.questions.length > 0 ||
    JSON.stringify(own) !== JSON.stringify(fresh)
  );
}

/**
 * Starts with one step, so the count and the list agree from the beginning.
 */
export const newAssessmentPath = (name: string): AssessmentPathForm => ({
  name,
  description: '',
  topics: new Set(),
  keywords: new Set(),
  isStepwise: false,
  isDrawn: true,
  isRepeatAllowed: false,
  noOfSteps: '1',
  isAssign: '',
  steps: freshSteps(1),
});

/**
 * Turns 90 into "90"; null, undefined and objects give an empty text.
 */
const textOf = (value: unknown) =>
  typeof value === 'number' || typeof value === 'string' ? String(value) : '';

function readStep(
  stored: StoredAssessmentStep,
  isDrawn: boolean,
  banks: readonly QuestionBankRow[],
): AssessmentStep {
  // Without a stored condition the set is empty. Spaces and case don't matter, and the filter
  // below returns the known conditions in their own spelling and order, dropping others.
  const parts = new Set(stored.condition?.split(',').map((part) => part.trim().toLowerCase()));
  // Starting from a fresh step gives the read one a key of its own, so two reads of the same path
  // never share keys.
  return {
    ...freshStep(),
    questions: readSet(
      {
        questionBankName: stored.questionBankName ?? '',
        noOfQuestions: Number(stored.noOfQuestions ?? 0),
        questions: stored.questions ?? [],
        questionsConfig: stored.assessmentConfig ?? [],
        questionSelectionStrategy: isDrawn ? 'RANDOM' : 'STATIC',
      },
      banks,
    ),
    description: stored.description ?? '',
    banner: stored.imagePath ?? '',
    bannerName: stored.imageName ?? '',
    passignScore: textOf(stored.passignScore),
    noOfAttempt: textOf(stored.noOfAttempt),
    duration: textOf(stored.duration),
    scoreDisplayType: Number(stored.scoreDisplayType ?? 0) || 0,
    isShowReport: isOn(stored.isShowReport),
    passFeedback: stored.passFeedback ?? '',
    failFeedback: stored.failFeedback ?? '',
    report: plainReport(stored.report ?? ''),
    conditions: closureConditions.filter((one) => parts.has(one.toLowerCase())),
    stored,
  };
}

/** The form's values for a stored path. Its topic is stored in the first step. */
export function readAssessmentPath(
  stored: StoredAssessmentPath,
  banks: readonly QuestionBankRow[],
): AssessmentPathForm {
  const isDrawn = isRandom(stored.creationStrategy);
  const own = stored.assessment ?? [];
  // The first step's topic wins over the path's. A missing topic, 0 or a text that isn't a number
  // leaves the choice empty, which the form then reports.
  const topicID = textOf(own[0]?.topicID ?? stored.topicID);
  // A stored path without steps yields an empty list here and gets one fresh step below, with a
  // count of 1.
  const steps = own.map((step) => readStep(step, isDrawn, banks));
  return {
    name: stored.name ?? '',
    description: stored.description ?? '',
    topics: new Set(Number(topicID) ? [topicID] : []),
    keywords: new Set(stored.keywords?.split(',').filter(Boolean)),
    isStepwise: stored.lpCreationStrategy?.trim().toUpperCase() === 'STEPWISE',
    isDrawn,
    isRepeatAllowed: isOn(own[0]?.isRepeatAllowed ?? stored.isRepeatAllowed),
    noOfSteps: String(steps.length || 1),
    isAssign: stored.isAssign ?? '',
    steps: steps.length ? steps : freshSteps(1),
  };
}

/**
 * These fields only make sense together: a count of 3 from one person must not meet two steps from
 * another. They are merged as one group.
 */
const stepParts = ['isStepwise', 'isDrawn', 'noOfSteps', 'isAssign', 'steps'] as const;

/**
 * The picture, its name and its fault belong together and are merged as one group in the same way.
 */
const bannerParts = ['banner', 'bannerName', 'bannerFault'] as const;

/** What a save sends of a path that colleagues may have changed since it was opened. */
export function pathOverLatest(
  entered: AssessmentPathForm,
  opened: AssessmentPathForm,
  latest: AssessmentPathForm,
): AssessmentPathForm {
  // The merge without a look inside the steps. It is the final result when the steps can't be
  // matched by place.
  const others = overLatest(entered, opened, latest, stepParts);
  // Two drawn steps of a stepwise path give "true,true,2". Only versions with equal texts can be
  // matched step by step.
  const frameOf = ({ isDrawn, isStepwise, steps: { length } }: AssessmentPathForm) =>
    [isDrawn, isStepwise, length].join();
  const frame = frameOf(opened);
  // Only entered and opened keys are compared. The latest version was read separately, so its keys
  // differ even where its steps are the same.
  const areAnew = entered.steps.some(({ key }, at) => key !== opened.steps[at]?.key);
  // Steps that were replaced, here or by colleagues, come from one person.
  if (areAnew || frameOf(entered) !== frame || frameOf(latest) !== frame) return others;
  const steps = entered.steps.map((step, at) => {
    // The lengths are equal here, so each place has a step in all three versions; the defaults are
    // for the type checker.
    const [before = step, now = step] = [opened.steps[at], latest.steps[at]];
    // With "one" opened, "own" entered and "one" stored, "own" is saved. A step left at "two"
    // takes a colleague's "theirs".
    const merged = overLatest(step, before, now, bannerParts);
    if (entered.isDrawn) return merged;
    // Fixed questions are merged one by one: opened with 1 and 2, entered as 1 and 3 and stored as
    // 1, 2 and 4, they become 1, 3 and 4.
    const questions = questionsOverLatest(step.questions, before.questions, now.questions);
    return { ...merged, questions };
  });
  return { ...others, steps };
}

/**
 * The questions of the other steps, by id, with the step's place from 0. Of several steps the last
 * one counts.
 */
export function takenBeside(
  steps: readonly AssessmentStep[],
  at: number,
): ReadonlyMap<string, number> {
  // Later entries of a map overwrite earlier ones. If steps 0 and 2 both hold question 7 and step
  // 1 is open, 7 leads to 2. A place of -1 leaves out no step.
  return new Map(
    steps.flatMap(({ questions }, step) =>
      step === at
        ? []
        : questions.questions.map(({ questionsID }) => [String(questionsID), step] as const),
    ),
  );
}

/** A section's state in the editor, which is stored with its criteria. */
function sectionState(
  { categories, levels, slots }: SelectionSection,
  offer: ReturnType<typeof offerOf>,
) {
  // A slot for complexity lists one member per level with its count; any other slot, even an unset
  // one, gets a single empty member.
  const slotOf = (type: (typeof slots)[number]) => ({
    type,
    members:
      type === 'COMPLEX'
        ? levels.map(({ count, id }) => ({ typeID: Number(id), noQuestion: Number(count) }))
        : [{}],
  });
  // The number is the slot's place from 1. A type that isn't used gives -1 + 1, so 0.
  const checkOf = (type: 'CATEGORY' | 'COMPLEX') => ({
    value: slots.includes(type),
    typeNo: slots.indexOf(type) + 1,
  });
  // All categories on offer are listed, but only the chosen ones carry a count of questions.
  return {
    categoryData: [...offer.categories].map(([id, one]) => ({
      ...one,
      children: [],
      isSelect: categories.has(id),
      ...(categories.has(id) && { noQuestion: Number(categories.get(id)) }),
    })),
    complexityData: [...offer.complexities.values()],
    complexityCheck: checkOf('COMPLEX'),
    categoryCheck: checkOf('CATEGORY'),
    type1: slotOf(slots[0]),
    type2: slotOf(slots[1]),
  };
}

/**
 * What a record needs besides the form. For an existing path, the stored one is the version
 * fetched just before saving.
 */
interface RecordContext {
  readonly banks: readonly QuestionBankRow[];
  readonly domainID: number;
  readonly stored: StoredAssessmentPath | undefined;
}

/**
 * Builds one step of the record. Settings of the whole path, such as the topic and whether it may
 * be repeated, are written into each step as well.
 */
function stepRecord(
  step: AssessmentStep,
  path: AssessmentPathForm,
  { banks, domainID }: RecordContext,
): LearningPathAssessmentStep {
  const { questions: set } = step;
  // Of several topics the last one added counts. Without a topic 0 is sent, which reading takes as
  // none.
  const topicID = [...path.topics].at(-1) ?? '0';
  const offer = offerOf(banks, set.banks);
  // Drawn questions come either from a total over the banks or from sections. With a total of 20
  // the bank names are sent with the step; with 0 that text stays empty.
  const byTotal = path.isDrawn && set.total > 0;
  const hasCriteria = set.sections.some(({ slots }) => slots.some(Boolean));
  const hasBanner = step.banner !== '';
  // The stored step comes first, so the form's values overwrite it. The assessID of a drawn step
  // comes last, so it is 0 even if the stored step has another.
  return {
    ...(step.stored as Partial<LearningPathAssessmentStep>),
    questionBankData: banks.map((bank) => ({
      ...bank,
      isSelect: set.banks.has(bank.QuestionBank),
    })),
    selectAllQB: banks.length > 0 && banks.every((bank) => set.banks.has(bank.QuestionBank)),
    noOfQuestions: set.total,
    questionBankName: byTotal ? bankText(set.banks, banks) : '',
    isNoOfQuestionsVisible: set.total > 0 || !hasCriteria,
    isSectionVisible: set.total === 0,
    assessmentConfig: writeSections(set, banks).map((row, i) => {
      // Rows and sections are matched by place. The row overwrites the stored section, and the
      // editor's state overwrites both; a row without a section goes out alone.
      const section = set.sections[i];
      return { ...section?.stored, ...row, ...(section && sectionState(section, offer)) };
    }),
    questions: set.questions,
    questionListAllData: [],
    passignScore: Number(step.passignScore),
    noOfAttempt: Number(step.noOfAttempt),
    duration: Number(step.duration),
    scoreDisplayType: String(step.scoreDisplayType),
    defaultScoreDisplayType: scoreDisplays,
    isShowReport: step.isShowReport,
    passFeedback: step.passFeedback,
    failFeedback: step.failFeedback,
    report: encodeURI(step.report),
    closureCondtionArr: closureConditions.map((value) => ({
      isSelect: step.conditions.includes(value),
      value,
    })),
    selectAllCondition: step.conditions.length === closureConditions.length,
    selectedClosureLength: step.conditions.length,
    condition: step.conditions.join(),
    description: step.description,
    isRepeatAllowed: path.isRepeatAllowed,
    imagePath: typeof step.banner === 'string' ? step.banner : '',
    imageName: hasBanner ? step.bannerName : '',
    imageHeight: hasBanner ? 173 : 0,
    imageWight: hasBanner ? 309 : 0,
    isValiImageFile: true,
    isValiImageSize: true,
    isValidResolution: true,
    noOfSteps: path.steps.length,
    topicID: Number(topicID),
    ...(path.isDrawn && { assessID: 0, domainID }),
  };
}

/** The path as the server takes it. Fields that the form doesn't have go back unchanged. */
export function assessmentPathRecord(
  path: AssessmentPathForm,
  context: RecordContext,
): LearningPathRecord {
  const topicID = [...path.topics].at(-1) ?? '0';
  // The order of the spread decides: the first values are defaults for a new path, the stored
  // record replaces them and the form's values replace both. The fixed questions go out twice,
  // within their steps and in one flat list, where assessNo counts the steps from 0.
  return {
    learningPathType: 'ASSESSMENT',
    imagePath: '',
    isValidResolution: true,
    isValiImageFile: true,
    isValiImageSize: true,
    expiryDate: 'NA',
    isCertificate: false,
    ...(context.stored as Partial<LearningPathRecord>),
    creationStrategy: path.isDrawn ? 'RANDOM' : 'STATIC',
    lpCreationStrategy: path.isStepwise ? 'STEPWISE' : 'GLOBAL',
    name: path.name,
    description: path.description,
    domainID: context.domainID,
    isRepeatAllowed: path.isRepeatAllowed,
    noOfSteps: path.steps.length,
    questionsAllSelected: path.steps.flatMap(({ questions }, assessNo): SelectedQuestion[] =>
      questions.questions.map((one) => ({ ...one, assessNo })),
    ),
    topicID: Number(topicID),
    isAssign: path.isAssign,
    action: '',
    keywords: [...path.keywords].join(),
    assessment: path.steps.map((step) => stepRecord(step, path, context)),
  };
}
