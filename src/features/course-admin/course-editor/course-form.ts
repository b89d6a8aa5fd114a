/*
 * Translates a course between the server's loosely typed record and the strict values of the
 * editor's form, in both directions. On the way in, a blank course fills the gaps of the stored
 * one, and flags, numbers and lists become booleans, texts and sets. Before a save, the user's
 * values, those first opened and the latest stored ones are merged as three forms of the same
 * shape. On the way out, the result is laid over the stored record, so that known fields without a
 * place in the form survive.
 */
import { storedDay } from '#protocol/dates';
import type {
  AdminCourseRecord,
  ManagerFeedbackRow,
  ModuleCompetency,
  StoredCourse,
} from '#protocol/course-admin/courses';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { managersOverLatest } from '#ui/manager-feedback/manager-feedback';
import { scorm, youTube } from './course-files';
import { newCourse } from './new-course';

/** The values of the editor's form. Days are written "2026-03-09". */
export interface CourseForm {
  courseName: string;
  courseID: string;
  shortDescription: string;
  courseDescription: string;
  courseTypeID: number;
  /** Whether a stored course keeps its package, file or address. */
  keepsFile: boolean;
  /** Whether the user has chosen that. */
  isDecided: boolean;
  /**
   * A File that was just chosen, or the path of the stored one. It is "" if there is none, and for
   * films, whose address has its own field.
   */
  file: File | string;
  /** The address of a film at the video service. */
  address: string;
  thumbnail: File | string;
  categoryID: number;
  languageID: number;
  ref_Author_ID: number;
  trainingID: number;
  /**
   * Ids as texts. A stored course brings at most one, but the form can hold more; a save sends the
   * one added last.
   */
  topics: ReadonlySet<string>;
  keywords: ReadonlySet<string>;
  /**
   * Read from the stored courseTime, but sent under this spelling.
   */
  CourseTime: string;
  courseStartDate: string;
  courseEndDate: string;
  /**
   * Sizes and prices stay as typed until courseRecord turns them into numbers, where "" becomes 0.
   */
  courseWidth: string;
  courseHeight: string;
  isLaunchInNewWindow: boolean;
  isMobile: boolean;
  isOffline: boolean;
  courseActive: boolean;
  courseMandatory: boolean;
  isCatalogue: boolean;
  workPlace: boolean;
  forumToUser: number;
  isCertificate: boolean;
  isRating: boolean;
  isRatingMandatory: boolean;
  ratingAppearInPopUp: boolean;
  preAssessmentID: number;
  postAssessmentID: number;
  isFeedback: boolean;
  ref_FF_ID: number;
  isFeedBackInPopUp: boolean;
  isFeedBackMandatory: boolean;
  hasManagerFeedback: boolean;
  /**
   * If the course has no chosen form, readCourse puts the blank course's rows here, so
   * hasManagerFeedback has to tell whether they count.
   */
  managerFeedback: { form: number; period: string }[];
  competencies: readonly ModuleCompetency[];
  coursePrice: string;
  discountInAmount: string;
  discountInPercentage: string;
  courseExpireDays: string;
}

/**
 * The stored flag decides, not the type's number, since packages exist under several types.
 */
const isPackage = ({ isScorm }: StoredCourse) => isOn(isScorm);

/** The path or address of the stored course; "" for none. */
export function storedFile(course: StoredCourse): string {
  // A package is stored with 0 as its single file path, so 0 has to read as "" just like a missing
  // value.
  return String((isPackage(course) ? course.coursePath : course.singleCourseFilePath) || '');
}

/** The competency row with all fields, since stored ones may lack some. */
const [noCompetency] = newCourse(0).ModuleCompetency;
/**
 * Rows whose id is 0 or missing are placeholders without a form.
 */
const isChosen = ({ ManagerFeedBackID }: ManagerFeedbackRow) => Number(ManagerFeedBackID) > 0;
/**
 * Null and undefined become "", but 0 stays visible as "0".
 */
const textOf = (value: number | string | undefined) => String(value ?? '');

/** The form's values for a stored course. */
export function readCourse(stored: StoredCourse): CourseForm {
  // Fields that the stored course lacks take the blank course's values. A field that is present
  // wins, even if it holds null.
  const course = { ...newCourse(numberOf(stored.domainID)), ...stored };
  const typeID = numberOf(course.courseTypeID);
  const file = storedFile(course);
  const managers = course.ManagerFeedBack.filter(isChosen);
  // A negative id counts as no feedback form, and without a form the pop-up switch below reads as
  // off.
  const feedbackID = Math.max(0, numberOf(course.ref_FF_ID));
  // The one stored path goes either to the address, for films, or to the file; the other is "". A
  // topic of 0 gives an empty set, and the keywords "a,,b" give "a" and "b". Competency rows
  // without code and name are dropped; the others are filled up with the blank row's fields.
  return {
    courseName: course.courseName,
    courseID: course.courseID,
    shortDescription: course.shortDescription,
    courseDescription: course.courseDescription,
    courseTypeID: typeID,
    keepsFile: file !== '',
    isDecided: false,
    file: typeID === youTube ? '' : file,
    address: typeID === youTube ? file : '',
    thumbnail: course.thumbImage,
    categoryID: numberOf(course.categoryID),
    languageID: numberOf(course.languageID),
    ref_Author_ID: numberOf(course.ref_Author_ID),
    trainingID: numberOf(course.trainingID),
    topics: new Set(numberOf(course.topicID) ? [String(course.topicID)] : []),
    keywords: new Set(course.courseKeyword.split(',').filter(Boolean)),
    CourseTime: textOf(stored.courseTime),
    courseStartDate: storedDay(course.courseStartDate),
    courseEndDate: storedDay(course.courseEndDate),
    courseWidth: textOf(course.courseWidth),
    courseHeight: textOf(course.courseHeight),
    isLaunchInNewWindow: isOn(course.isLaunchInNewWindow),
    isMobile: isOn(course.isMobile),
    isOffline: isOn(course.isOffline),
    courseActive: isOn(course.courseActive),
    courseMandatory: isOn(course.courseMandatory),
    isCatalogue: isOn(course.isCatalogue),
    workPlace: isOn(course.workPlace),
    forumToUser: numberOf(course.forumToUser),
    isCertificate: isOn(course.isCertificate),
    isRating: isOn(course.isRating),
    isRatingMandatory: isOn(course.isRatingMandatory),
    ratingAppearInPopUp: isOn(course.ratingAppearInPopUp),
    preAssessmentID: numberOf(course.preAssessmentID),
    postAssessmentID: numberOf(course.postAssessmentID),
    isFeedback: isOn(course.isFeedback),
    ref_FF_ID: feedbackID,
    isFeedBackInPopUp: feedbackID > 0 && isOn(course.isFeedBackInPopUp),
    isFeedBackMandatory: isOn(course.isFeedBackMandatory),
    hasManagerFeedback: managers.length > 0,
    managerFeedback: (managers.length ? managers : newCourse(0).ManagerFeedBack).map((row) => ({
      form: numberOf(row.ManagerFeedBackID),
      period: textOf(row.ManagerFeedBackPeriod),
    })),
    competencies: course.ModuleCompetency.filter(
      ({ CompetencyCode, CompetencyName }) => CompetencyCode || CompetencyName,
    ).map((row) => ({ ...noCompetency, ...row })),
    coursePrice: textOf(course.coursePrice),
    discountInAmount: textOf(course.discountInAmount),
    discountInPercentage: textOf(course.discountInPercentage),
    courseExpireDays: textOf(course.courseExpireDays),
  };
}

/** Members that have to fit one another: a file belongs to its type. */
const together = [
  ['address', 'courseTypeID', 'file', 'isDecided', 'keepsFile'],
  ['courseStartDate', 'courseEndDate'],
  ['hasManagerFeedback', 'managerFeedback'],
] as const;

/** What a save sends of a course that colleagues may have changed since it was opened. */
export const courseOverLatest = (
  entered: CourseForm,
  opened: CourseForm,
  latest: CourseForm,
): CourseForm => ({
  ...overLatest(entered, opened, latest, ...together),
  managerFeedback: managersOverLatest(
    entered.managerFeedback,
    opened.managerFeedback,
    latest.managerFeedback,
  ),
  competencies: rowsOverLatest(
    entered.competencies,
    opened.competencies,
    latest.competencies,
    ({ CompetencyName, CompetencyType }) => `${CompetencyType} ${CompetencyName}`,
  ),
});

/** The paths of the uploaded files. */
export interface SavedFiles {
  /** The course's file; undefined if it keeps the present one. */
  readonly file?: { readonly path: string } | { coursePath: string; scormItemID: number };
  /**
   * Goes into the record as it is, so an unchanged thumbnail has to bring its present path along.
   */
  readonly thumbImage: string;
}

/**
 * The day "2026-03-09" as it is sent. For changed courses that is noon, which is the same day
 * everywhere.
 */
function sentDay(day: string, isNew: boolean): string {
  // An open day stays empty; splitting it would send a text with "undefined" in it.
  if (!day) return '';
  const [year, month, date] = day.split('-');
  // "2024-03-31" becomes "03-31-2024 11:59 PM" for a new course and "2024-03-31T12:00:00.000Z" for
  // a stored one.
  return isNew ? `${month}-${date}-${year} 11:59 PM` : `${day}T12:00:00.000Z`;
}

/** The course as the server takes it. Fields that the form doesn't have go back unchanged. */
export function courseRecord(
  form: CourseForm,
  stored: StoredCourse | undefined,
  { file, thumbImage }: SavedFiles,
  domainID: number,
): AdminCourseRecord {
  // Serves twice: its values are the defaults, and its field names decide which stored fields may
  // go back. That is how courseTime drops out, while assignedUserCount needs its own exception.
  const base = newCourse(domainID);
  const known = Object.fromEntries(
    Object.entries(stored ?? {}).filter(
      ([field]) => field in base || field === 'assignedUserCount',
    ),
  ) as Partial<AdminCourseRecord>;
  /** Stored packages may have other types than the one on offer. */
  const isScorm = form.keepsFile ? isPackage(known) : form.courseTypeID === scorm;
  // Gives a new course, or a stored one without these fields, empty values to send.
  const kept = { coursePath: '', courseStartFile: '', scormItemID: 0, ...known };
  // Entering the stored address once more doesn't count as a new file, whereas an uploaded package
  // does in any case.
  const isNewFile = file !== undefined && !('path' in file && file.path === storedFile(known));
  // Switching the managers' feedback off empties the two joined lists below; the rows in
  // ManagerFeedBack are sent regardless.
  const managers = form.hasManagerFeedback ? form.managerFeedback : [];
  // A Set lists its members in the order they were added, so 11 followed by 12 sends 12. An empty
  // one sends 0.
  const topicID = [...form.topics].at(-1) ?? '0';
  /** Some numbers mean more than on and off, so they stay as long as they aren't switched on. */
  const flag = (field: 'courseMandatory' | 'isRating' | 'isRatingMandatory' | 'workPlace') =>
    form[field] ? 1 : isOn(known[field]) ? 0 : numberOf(known[field]);
  // Later members win: defaults, then stored fields, then the form. The spread of the file has to
  // follow coursePath and scormItemID, because a new package replaces both. For a package,
  // singleCourseFilePath is 0. isPackageUpdate is added for a stored course if the file is new or
  // the user has decided about it, and is true unless the present file is kept.
  return {
    ...base,
    ...known,
    domainID,
    courseName: form.courseName,
    courseID: form.courseID,
    shortDescription: form.shortDescription,
    courseDescription: form.courseDescription,
    courseTypeID: form.courseTypeID,
    isScorm: isScorm ? 1 : 0,
    coursePath: kept.coursePath,
    scormItemID: kept.scormItemID,
    courseStartFile: isNewFile ? '' : kept.courseStartFile,
    singleCourseFilePath: isScorm ? 0 : file && 'path' in file ? file.path : storedFile(known),
    ...(file && 'coursePath' in file && file),
    ...(stored && (isNewFile || form.isDecided) && { isPackageUpdate: !form.keepsFile }),
    thumbImage,
    categoryID: form.categoryID,
    languageID: form.languageID,
    ref_Author_ID: form.ref_Author_ID,
    trainingID: form.trainingID,
    topicID: Number(topicID),
    courseKeyword: [...form.keywords].join(),
    CourseTime: form.CourseTime,
    courseStartDate: sentDay(form.courseStartDate, !stored),
    courseEndDate: sentDay(form.courseEndDate, !stored),
    courseWidth: Number(form.courseWidth),
    courseHeight: Number(form.courseHeight),
    isLaunchInNewWindow: form.isLaunchInNewWindow,
    isMobile: form.isMobile,
    isOffline: form.isOffline,
    courseActive: form.courseActive,
    courseMandatory: flag('courseMandatory'),
    isCatalogue: form.isCatalogue,
    workPlace: flag('workPlace'),
    forumToUser: form.forumToUser,
    isCertificate: form.isCertificate,
    isRating: flag('isRating'),
    isRatingMandatory: flag('isRatingMandatory'),
    ratingAppearInPopUp: form.ratingAppearInPopUp,
    preAssessmentID: form.preAssessmentID,
    postAssessmentID: form.postAssessmentID,
    isFeedback: Number(form.isFeedback),
    ref_FF_ID: form.ref_FF_ID,
    isFeedBackInPopUp: form.isFeedBackInPopUp,
    isFeedBackMandatory: form.isFeedBackMandatory,
    ManagerFeedBack: form.managerFeedback.map((row) => ({
      ManagerFeedBackID: row.form,
      ManagerFeedBackPeriod: row.period,
    })),
    managerFeedBackIDs: managers.map((row) => row.form).join(),
    managerFeedBackPeriods: managers.map((row) => row.period).join(),
    ModuleCompetency: form.competencies.map((row) => ({
      ModuleCode: 'ELEARN',
      CompetencyType: row.CompetencyType,
      CompetencyCode: row.CompetencyCode,
      CompetencyName: row.CompetencyName,
      ProficiencyCode: row.ProficiencyCode,
      ProficiencyName: row.ProficiencyName,
    })),
    coursePrice: Number(form.coursePrice),
    discountInAmount: Number(form.discountInAmount),
    discountInPercentage: Number(form.discountInPercentage),
    courseExpireDays: Number(form.courseExpireDays),
  };
}
