/*
 * Holds the editor's form and carries an assessment between it and the server. readAssessment
 * turns a stored assessment into a form, assessmentOverLatest joins the edited form with what is
 * stored by now, and assessmentRecord writes a form back as a record. Merging compares three
 * forms: the one entered, the one first opened and the latest. Reading and writing mirror each
 * other, so a change to how one side treats a member, such as the escaping of the report, needs
 * its counterpart on the other.
 */
import {
  bankText,
  isRandom,
  newSet,
  type QuestionSet,
  readSet,
  writeSections,
} from '#data/assessments/question-set';
import type {
  AssessmentConfigRecord,
  ProficiencySelection,
  StoredAssessment,
} from '#protocol/assessments/editor';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import { isOff, isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { idsOverLatest, overLatest, rowsOverLatest } from '../edit-form/over-latest';
import { firstMinute, lastMinute, momentText, readMoment } from './moments';
import { keyOf } from './proficiency-rows';

/** What the editor asks for. Days are texts such as "2026-05-01", numbers stand as typed. */
export interface AssessmentForm {
  /**
   * Names must match between the form, the merge groups below and the faults, which point to a
   * field by its key.
   */
  name: string;
  description: string;
  /**
   * Several can be held, but a stored assessment has only one: reading yields at most one and
   * writing sends the last.
   */
  topics: ReadonlySet<string>;
  /** The path of the stored picture. */
  banner: File | string;
  bannerName: string;
  categoryID: number;
  trainingID: number;
  level: string;
  isMandatory: boolean;
  /** Codes of the competencies whose levels are on offer. */
  measured: ReadonlySet<string>;
  /**
   * The chosen levels themselves, which are what is saved; the ticked codes above are not sent.
   */
  proficiencies: readonly ProficiencySelection[];
  /**
   * Empty means not filled in, while a typed "0" stands for no time limit.
   */
  duration: string;
  manDays: string;
  startDay: string;
  /**
   * May stay empty beside a day, which then starts at its first minute; the end likewise takes its
   * last.
   */
  startTime: string;
  endDay: string;
  endTime: string;
  isActive: boolean;
  isVisible: boolean;
  isVisibleInCatalogue: boolean;
  /**
   * Ids joined by ","; an empty text means everybody, not nobody.
   */
  userMasterDataIDs: string;
  /**
   * True when questions are picked at random from the set's sections, false when the set lists
   * fixed questions.
   */
  isDrawn: boolean;
  questions: QuestionSet;
  passignScore: string;
  /**
   * A typed "0" means that attempts never lock.
   */
  noOfAttempt: string;
  /**
   * Empty rather than "0" when nothing is chosen, because "0" would count as filled in when faults
   * are looked for.
   */
  scoreDisplayType: string;
  scoreCalculationType: number;
  isPreview: boolean;
  isQuestionRandomize: boolean;
  isOptionsRandomize: boolean;
  isShowReport: boolean;
  report: string;
  passFeedback: string;
  failFeedback: string;
  isCertificate: boolean;
}

/** What an assessment is before anybody has described it. */
export const newAssessment: AssessmentForm = {
  name: '',
  description: '',
  topics: new Set(),
  banner: '',
  bannerName: '',
  categoryID: 0,
  trainingID: 0,
  level: 'beginner',
  isMandatory: false,
  measured: new Set(),
  proficiencies: [],
  duration: '',
  manDays: '',
  startDay: '',
  startTime: '',
  endDay: '',
  endTime: '',
  isActive: true,
  isVisible: true,
  isVisibleInCatalogue: false,
  userMasterDataIDs: '',
  isDrawn: true,
  questions: newSet,
  passignScore: '',
  noOfAttempt: '',
  scoreDisplayType: '',
  scoreCalculationType: 0,
  isPreview: false,
  isQuestionRandomize: true,
  isOptionsRandomize: true,
  isShowReport: true,
  report: '',
  passFeedback: '',
  failFeedback: '',
  isCertificate: false,
};

/**
 * Keeps a stored 0 as "0"; only null and undefined become empty.
 */
const textOf = (value: number | string | undefined) => String(value ?? '');

/** Turns back exactly what was escaped as a whole address; other texts stay as they are. */
export function plainReport(text: string): string {
  try {
    // "50%25" becomes "50%", while "50% off" is no valid escape, makes decodeURI throw and is
    // returned unchanged.
    return decodeURI(text);
  } catch {
    return text;
  }
}

/** What a stored assessment puts into the form. */
export function readAssessment(
  stored: StoredAssessment,
  banks: readonly QuestionBankRow[],
): AssessmentForm {
  const [start, end] = [readMoment(stored.startDateTime), readMoment(stored.endDateTime)];
  // An id of 0 means no topic, so the set stays empty and the missing topic is noticed.
  const topicID = numberOf(stored.topicID);
  const proficiencies = stored.assessmentCompetency ?? [];
  return {
    name: stored.name ?? '',
    description: stored.description ?? '',
    topics: new Set(topicID ? [String(topicID)] : []),
    banner: stored.imagePath ?? '',
    bannerName: stored.imageName ?? '',
    categoryID: numberOf(stored.categoryID),
    trainingID: numberOf(stored.trainingID),
    level: stored.level?.toLowerCase() || 'beginner',
    isMandatory: isOn(stored.isMandatory),
    measured: new Set(proficiencies.map(({ competencyCode }) => competencyCode)),
    proficiencies,
    duration: textOf(stored.duration),
    manDays: textOf(stored.manDays),
    startDay: start.day,
    startTime: start.time,
    endDay: end.day,
    endTime: end.time,
    isActive: !isOff(stored.isActive),
    isVisible: isOn(stored.isVisible),
    isVisibleInCatalogue: isOn(stored.isVisibleInCatalogue),
    userMasterDataIDs: stored.userMasterDataIDs ?? '',
    isDrawn: isRandom(stored.questionSelectionStrategy),
    questions: readSet(stored, banks),
    passignScore: textOf(stored.passignScore),
    noOfAttempt: textOf(stored.noOfAttempt),
    scoreDisplayType: String(numberOf(stored.scoreDisplayType) || ''),
    scoreCalculationType: numberOf(stored.scoreCalculationType),
    isPreview: isOn(stored.isPreview),
    isQuestionRandomize: isOn(stored.isQuestionRandomize),
    isOptionsRandomize: isOn(stored.isOptionsRandomize),
    isShowReport: isOn(stored.isShowReport),
    report: plainReport(stored.report ?? ''),
    passFeedback: stored.passFeedback ?? '',
    failFeedback: stored.failFeedback ?? '',
    isCertificate: isOn(stored.isCertificate),
  };
}

/** Members that fit only one another: if two people have changed them, all come from one. */
const together = [
  ['banner', 'bannerName'],
  ['isDrawn', 'questions'],
  ['startDay', 'startTime', 'endDay', 'endTime'],
] as const;

/** Joins the questions chosen here with those that colleagues have chosen since. */
export const questionsOverLatest = (
  entered: QuestionSet,
  opened: QuestionSet,
  latest: QuestionSet,
): QuestionSet => ({
  ...overLatest(entered, opened, latest),
  questions: rowsOverLatest(entered.questions, opened.questions, latest.questions, (one) =>
    String(one.questionsID),
  ),
});

/** What a save sends of an assessment that colleagues may have changed since it was opened. */
export function assessmentOverLatest(
  entered: AssessmentForm,
  opened: AssessmentForm,
  latest: AssessmentForm,
): AssessmentForm {
  // One drawn version among the three is enough to rule out joining question by question, since
  // fixed lists and drawing rules can't be mixed.
  const isDrawn = [entered, opened, latest].some((one) => one.isDrawn);
  // The opened levels are left out: a type that both sides have since dropped must not prevent
  // joining.
  const levels = [...entered.proficiencies, ...latest.proficiencies];
  // Levels without a type add nothing to the set, so they never count as a second type.
  const types = new Set(levels.flatMap(({ competencyType }) => competencyType || []));
  // The general merge comes first and the later spreads replace single members of it. A condition
  // that fails spreads nothing, which leaves the general result: for two types of levels, the list
  // comes whole from one side.
  return {
    ...overLatest(entered, opened, latest, ...together),
    // No ticks mean everybody, who can't be joined with some.
    ...(entered.userMasterDataIDs &&
      latest.userMasterDataIDs && {
        userMasterDataIDs: idsOverLatest('userMasterDataIDs', entered, opened, latest),
      }),
    ...(!isDrawn && {
      questions: questionsOverLatest(entered.questions, opened.questions, latest.questions),
    }),
    // Levels of several people go together only while they are of one type.
    ...(types.size < 2 && {
      proficiencies: rowsOverLatest(
        entered.proficiencies,
        opened.proficiencies,
        latest.proficiencies,
        keyOf,
      ),
    }),
  };
}

/**
 * Also supplies the members that a stored row lacks.
 */
const noEquivalence = {
  equivalentModuleID: 0,
  moduleCode: '',
  equivalentModuleCode: '',
  equivalenceapproch: '',
};

/** The form as the server takes it. */
export function assessmentRecord(
  form: AssessmentForm,
  stored: StoredAssessment | undefined,
  {
    assessID,
    banks,
    domainID,
  }: {
    /**
     * Passed on as it is; it isn't taken from the stored assessment.
     */
    readonly assessID: string | 0;
    /**
     * Needed to write the banks of the set and its sections.
     */
    readonly banks: readonly QuestionBankRow[];
    readonly domainID: number;
  },
): AssessmentConfigRecord {
  const { questions: set } = form;
  // A picture still held as a File has no path, so it is sent as an empty one; its path must be in
  // the form before the record is built.
  const imagePath = typeof form.banner === 'string' ? form.banner : '';
  // No name goes out without a path.
  const imageName = imagePath && form.bannerName;
  // A set keeps the order of insertion, so this is the topic added last, or "0" for none.
  const topicID = [...form.topics].at(-1) ?? '0';
  // Members without a field in the form, such as isRepeatAllowed and the equivalences, come from
  // the stored assessment, so that saving doesn't lose them. An empty image name is sent only if
  // one was stored as a member before, which lets a removed picture clear it. The number of
  // questions is the set's total when drawn, otherwise the length of the fixed list. Emptied
  // numbers become 0.
  return {
    domainID,
    assessID,
    topicID: Number(topicID),
    trainingID: form.trainingID,
    categoryID: form.categoryID,
    name: form.name,
    description: form.description,
    imagePath,
    ...((imageName || stored?.imageName !== undefined) && { imageName }),
    scoreDisplayType: Number(form.scoreDisplayType),
    scoreCalculationType: form.scoreCalculationType,
    passignScore: Number(form.passignScore),
    duration: Number(form.duration),
    manDays: Number(form.manDays),
    startDateTime: momentText({ day: form.startDay, time: form.startTime }, firstMinute),
    endDateTime: momentText({ day: form.endDay, time: form.endTime }, lastMinute),
    noOfQuestions: form.isDrawn ? set.total : set.questions.length,
    noOfAttempt: Number(form.noOfAttempt),
    isShowReport: form.isShowReport,
    report: encodeURI(form.report),
    passFeedback: form.passFeedback,
    failFeedback: form.failFeedback,
    isPreview: form.isPreview,
    isRepeatAllowed: isOn(stored?.isRepeatAllowed),
    isQuestionRandomize: form.isQuestionRandomize,
    isOptionsRandomize: form.isOptionsRandomize,
    isMandatory: form.isMandatory,
    isVisibleInCatalogue: form.isVisibleInCatalogue,
    isCertificate: form.isCertificate,
    isActive: form.isActive,
    isVisible: form.isVisible,
    questionBankName: bankText(set.banks, banks),
    userMasterDataIDs: form.userMasterDataIDs,
    assessmentCompetency: form.proficiencies,
    questions: set.questions,
    questionsConfig: writeSections(set, banks),
    questionSelectionStrategy: form.isDrawn ? 'random' : 'static',
    level: form.level,
    equivalence: (stored?.equivalence ?? [noEquivalence]).map((row) => ({
      ...noEquivalence,
      ...row,
    })),
    response: '',
  };
}
