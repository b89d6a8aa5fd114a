/*
 * Searches everything on offer to the caller for one word. The word is decoded and put in small
 * letters, and a row is found if one of its chosen text fields contains it, so an empty word finds
 * all rows. The candidates come from the other subjects, which select them for the caller or his
 * tenant. Learning paths are searched step by step, and the portal's request for `LEARNINGPATH`
 * gets only those.
 */
import { seenAssessments } from '#demo-server/subjects/assessments/assessments';
import { upcoming } from '#demo-server/subjects/classroom/trainings';
import { listOf } from '#demo-server/subjects/courses/courses';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { answersFor } from '#demo-server/subjects/content/faq-topics';
import { offeredPaths, ownPaths } from '#demo-server/subjects/learning-paths/learning-paths';
import type { DemoStep } from '#demo-server/subjects/learning-paths/demo-paths';
import { ownLaunched } from '#demo-server/subjects/learning-paths/launched-paths';
import { documentsFor } from '#demo-server/subjects/library/store';
import { documentOf } from '#demo-server/subjects/library/library';
import type { Call, Subject } from '#demo-server/world';
import { GlobalSearchModuleKeys } from '#protocol/home/paths';
import type { FoundItem, FoundStep, GlobalSearchReply } from '#protocol/home/search';

/** A word for which the search finds very much. */
const widest = 'archive';
/**
 * Built once when the module loads: ids 9000 to 10999, for volumes 1 to 2000.
 */
const archive = Array.from({ length: 2000 }, (_, i): FoundItem => {
  return {
    id: 9000 + i,
    name: `Archive of the port, volume ${i + 1}`,
    topicId: 2,
    IsEnrolled: 'NO',
  };
});

/** Decodes the search word: as UTF-8 where it needs that, else a byte for each letter. */
function wordIn(keyword: string): string {
  const text = atob(keyword.replaceAll(' ', '+')); // a query turns "+" into blanks
  const bytes = Uint8Array.from(text, (letter) => letter.charCodeAt(0));
  // `fatal` makes the decoder throw on bytes that aren't UTF-8, where it would otherwise put in
  // replacement characters. The bytes C3 A9 decode to "é"; a lone E9 throws, and the fallback text
  // then holds "é" as well.
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return text;
  }
}

/**
 * The part that paths from all three sources have in common, so that they fit in one set.
 */
interface SearchedPath {
  readonly id: number;
  readonly name: string;
  readonly steps: readonly (readonly [kind: DemoStep[0], id: number, ...more: unknown[]])[];
}

/**
 * The steps of learning paths. Their JSON isn't valid where a description has quotes, as with the
 * real service.
 */
function stepsOf(call: Call, paths: Iterable<SearchedPath>): FoundStep[] {
  const assessments = seenAssessments(call);
  return [...paths].flatMap(({ id, name, steps }) =>
    steps.map(([kind, module], i) => {
      // The number is looked up among both courses and assessments, whatever the kind of step.
      // Only the entry for `kind` is then used, so a course and an assessment with the same id
      // don't get mixed up.
      const course = publishedOf(call.tenant).courses.get(module)?.seen;
      const assessment = assessments.find(({ id: known }) => known === module);
      const details = {
        ELEARNING: course && {
          CourseID: module,
          CourseName: course.name,
          Topic_ID: course.topicId,
          Description: '~',
          Course_Keyword: '',
        },
        ASSESSMENT: assessment && {
          Ref_Assestment_ID: module,
          AssessmentName: assessment.name,
          Topic_ID: assessment.Topic_ID,
        },
        TMS: undefined,
        LEARNINGPATH: undefined,
      }[kind];
      // The description replaces the placeholder after `JSON.stringify`, so its quotes aren't
      // escaped: a text such as `Use "red" hooks` ends the JSON string early. Setting it in the
      // object above would escape it and always give valid JSON.
      const text = JSON.stringify([details]).replace('~', course?.description ?? '');
      // Steps are numbered from 1 within their path. A step whose details weren't found, or whose
      // kind has none, gets '-'.
      const step = { Ref_Step_ID: i + 1, StepDetails: details ? text : '-' };
      return { REF_LP_ID: id, LearningPath_Name: name, Description: '', ...step };
    }),
  );
}

function find(call: Call): GlobalSearchReply {
  const word = wordIn(call.query.get('Keyword') ?? '').toLowerCase();
  // Missing fields count as empty text. `word` is already in small letters, so only the field
  // needs lowering here.
  const within = <Row extends object>(rows: readonly Row[], ...fields: readonly (keyof Row)[]) =>
    rows.filter((row) =>
      fields.some((field) =>
        String(row[field] ?? '')
          .toLowerCase()
          .includes(word),
      ),
    );
  const isPortal = call.query.get('ObjectsType') === 'LEARNINGPATH';
  // The set drops a path that several sources return as the same object. It compares objects, not
  // ids, so copies would stay.
  const paths = new Set<SearchedPath>([
    ...ownPaths(call),
    ...ownLaunched(call),
    ...(isPortal ? offeredPaths(call) : []),
  ]);
  const LearningPathObjects = within(stepsOf(call, paths), 'LearningPath_Name', 'StepDetails');
  if (isPortal) return { LearningPathObjects };
  const courses = listOf(call, () => true).courses;
  const documents = documentsFor(call).map((one) => documentOf(call, one));
  // Renames `SessionDate` to `SessionStartDate` for the reply and keeps the other fields.
  const trainings = upcoming(call).map(({ SessionDate: SessionStartDate, ...training }) => ({
    ...training,
    SessionStartDate,
  }));
  // Only the exact word 'archive' brings the big list, and only for courses; 'archives' is
  // searched for normally. Courses are cut down to five fields after matching.
  return {
    ElearnObjects:
      word === widest
        ? archive
        : within(courses, 'name', 'description').map(
            ({ description, id, IsEnrolled, name, topicId }) => ({
              id,
              name,
              topicId,
              description,
              IsEnrolled,
            }),
          ),
    AssessmentObjects: within(seenAssessments(call), 'name', 'description'),
    LibraryObjects: within(documents, 'name', 'description'),
    TrainingObjects: within(trainings, 'TrainingName', 'Venue'),
    FAQObjects: within(answersFor(call.tenant).FaqList ?? [], 'Question', 'Answer'),
    LearningPathObjects,
  };
}

export const search: Subject = {
  users: { [`GET ${GlobalSearchModuleKeys.getGlobalSearchResult}`]: find },
};
