/*
 * Turns the course form into eight short texts, one for each section, whose parts are joined by "
 * · ". Ids are looked up in the lists, flags and minutes are worded by say, and dates follow the
 * given order of day and month. It keeps no state and changes nothing in the form.
 */
import { fileName } from '#core/file-address';
import type { Say } from '#core/say';
import { courseTypes } from '#protocol/course-admin/courses';
import { readableDay } from '#protocol/dates';
import type { Choice } from '#ui/choice-field/choice-field';
import { youTube } from './course-files';
import type { CourseForm } from './course-form';
import type { CourseLists } from './course-lists';

/** The content of each section of the form, in one line. */
export function sectionLines(
  course: CourseForm,
  lists: CourseLists,
  say: Say,
  dayOrder: string,
): Readonly<
  Record<'name' | 'file' | 'topic' | 'time' | 'text' | 'after' | 'access' | 'taught', string>
> {
  // Gives undefined for an id that isn't in the list, and line then leaves that part out.
  const nameIn = (choices: readonly Choice[], id: number) =>
    choices.find((choice) => choice.id === id)?.text;
  // Drops every falsy part, so '', undefined, false and a duration of 0 leave no stray separator:
  // 'Safety', '' and 'English' give 'Safety · English'.
  const line = (...parts: readonly unknown[]) => parts.filter(Boolean).join(' · ');
  // Keeps the keys whose flag is on, in the order given, and translates them.
  const ticked = (...choices: readonly (readonly [isOn: boolean, key: string])[]) =>
    choices.filter(([isOn]) => isOn).map(([, key]) => say(key));
  // A File brings its own name; for any other value fileName works it out. Neither is used for a
  // YouTube course, which shows its address.
  const { file } = course;
  // Filtering the list and not the ticked ids gives the names in list order and skips ids that the
  // list doesn't have.
  const topics = lists.topics.value().filter(({ id }) => course.topics.has(id));
  return {
    name: line(
      course.courseName,
      course.courseID,
      nameIn(lists.categories.value(), course.categoryID),
      nameIn(lists.languages.value(), course.languageID),
    ),
    file: line(
      courseTypes.find(({ id }) => id === course.courseTypeID)?.name,
      course.courseTypeID === youTube
        ? course.address
        : file instanceof File
          ? file.name
          : fileName(file),
    ),
    topic: line(...topics.map(({ text }) => text)),
    time: line(
      course.CourseTime && say('COURSE_MINUTES', { count: course.CourseTime }),
      readableDay(course.courseStartDate, dayOrder),
      readableDay(course.courseEndDate, dayOrder),
    ),
    text: line(...course.keywords, course.shortDescription.slice(0, 60)),
    after: line(
      nameIn(lists.assessments.value(), course.preAssessmentID),
      nameIn(lists.assessments.value(), course.postAssessmentID),
      ...ticked(
        [course.isFeedback, 'COURSE_FEEDBACK'],
        [course.hasManagerFeedback, 'MANAGER_FEEDBACK'],
        [course.isRating, 'COURSE_RATING'],
        [course.isCertificate, 'COURSE_CERTIFICATE'],
      ),
    ),
    access: line(
      !course.courseActive && say('COURSE_INACTIVE'),
      ...ticked(
        [course.courseActive, 'COURSE_ACTIVE'],
        [course.courseMandatory, 'COURSE_MANDATORY'],
        [course.isCatalogue, 'COURSE_IN_CATALOGUE'],
        [course.isMobile, 'COURSE_ON_PHONES'],
        [course.isOffline, 'COURSE_OFFLINE'],
      ),
    ),
    taught: line(...course.competencies.map(({ CompetencyName }) => CompetencyName)),
  };
}
