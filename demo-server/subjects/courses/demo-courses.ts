/*
 * Holds the fixed topics and courses of the demo, and hands a user one of two sets through
 * coursesOf. Most users get the short list written out here; one user code gets a long archive,
 * which is computed from that list when the module loads. The list must therefore stand before the
 * archive. Results, enrolments and ratings are not kept here; courses.ts adds them for each
 * learner.
 */
import { inDays, slashDay } from '#demo-server/days';
import type { CourseRecord, TopicRecord } from '#protocol/courses/paths';

/**
 * A topic holds either topics or courses, and the last argument sets both flags so that they can't
 * contradict each other. For topic 11 under topic 1 with 'courses', ParentID is '1', IsParent 0
 * and IsContentAvailable 1. A topic at the top has the parent 0.
 */
const topic = (
  Topic_ID: number,
  ParentID: number,
  Topic_Name: string,
  Topic_Description: string,
  has: 'topics' | 'courses',
): TopicRecord => ({
  Topic_ID,
  Topic_Name,
  Topic_Description,
  ParentID: String(ParentID),
  IsParent: has === 'topics' ? 1 : 0,
  IsContentAvailable: has === 'courses' ? 1 : 0,
});

/**
 * The tree goes three levels deep: 1 holds 11 and 12, and 12 holds 121. The courses below lie in
 * topics that are marked 'courses', and a new one should too, or its topic would claim to have no
 * content.
 */
const demoTopics: readonly TopicRecord[] = [
  topic(
    1,
    0,
    'Terminal safety',
    'What keeps people and cargo whole between quay and gate.',
    'topics',
  ),
  topic(11, 1, 'Loads', 'Trucks, straps, and what moves when it shouldn’t.', 'courses'),
  topic(12, 1, 'Emergencies', 'Fires, spills, and whom to call.', 'topics'),
  topic(121, 12, 'Fire', 'Small fires, and when to run from them.', 'courses'),
  topic(2, 0, 'Office', 'Mails, passwords and papers.', 'courses'),
  topic(3, 0, 'Radio and signals', 'How people hear and see one another on the quay.', 'courses'),
];

/** A course without its learner's results. "{host}" stands for the tenant's host. */
export type DemoCourse = Omit<CourseRecord, 'courseStatus' | 'Score'> & {
  /** Whether the catalogue offers it, so that nobody has it at first. */
  readonly isOffered?: boolean;
  /** Codes of the users who have it at first; everybody by default. */
  readonly learners?: readonly string[];
  /** How many more people may enrol. */
  readonly enrolmentsLeft?: number;
};

const picture = (name: string) => `/assets/demo/${name}.svg`;
/**
 * Fields that most courses share. An entry spreads them first, so whatever it states afterwards
 * wins, such as courseMandatory: 1 for course 101.
 */
const usual = {
  IsCourseExpired: 'No',
  courseStartDate: '05/01/2026',
  courseCreateDate: '02/01/2026',
  courseLevel: 'Beginner',
  courseMandatory: 0,
  IsCertificate: 1,
  LearningPathIDs: '',
  FF_ID: 0,
  RatingOption: 1,
  isLaunchInNewWindow: 0,
  CourseOrientations: '',
};
/**
 * A course that runs from a folder with a start page. The downloadURL is null because recordOf
 * puts in the package's address if there is one. Several courses may share a folder, as 101 and
 * 104 do, and an entry may give another type after the spread, as 102 does.
 */
const packageAt = (folder: string) => ({
  type: 'SCORM Course',
  launchURL: `Courses/${folder}`,
  courseStartFile: 'index.html',
  downloadURL: null,
});
/**
 * A course that is one media file. It has nothing to launch, and its address keeps '{host}' until
 * recordOf knows the host of the request.
 */
const file = (type: string, name: string) => ({
  type,
  launchURL: null,
  courseStartFile: null,
  downloadURL: `{host}/media/${name}`,
});

/**
 * The ids are used elsewhere: 103 is the course that demo attempts begin with, and its
 * administration record gets a manager's feedback, while 101 gets a training there. The order
 * counts too, since the archive and the staff's attempts pick courses by their place. Days that
 * must stay near today are computed at loading, such as the end of 101 in six days and that of 104
 * forty days ago; the others are fixed. LearningPathIDs is one text with commas, empty for a
 * course on no path.
 */
export const demoCourses: readonly DemoCourse[] = [
  {
    ...usual,
    ...packageAt('securing-loads'),
    id: 101,
    topicId: 11,
    name: 'Securing loads on trucks',
    description:
      'A load that moves makes a truck tip. Learn to close gaps, choose straps and check them on the way.',
    thumbImage: picture('truck'),
    Course_Time: 12,
    courseMandatory: 1,
    CourseExpiredOn: slashDay(inDays(6)),
    LearningPathIDs: '501, 502, 511',
    post_assessmentLaunchURL: '{host}/assessments/61',
    FF_ID: 1,
  },
  {
    ...usual,
    ...packageAt('lifting'),
    type: 'Microlearning Course',
    id: 102,
    topicId: 11,
    name: 'Lift with your legs',
    description: 'One page, one question, and a back that says "thank you".',
    thumbImage: picture('lifting'),
    Course_Time: 2,
    LearningPathIDs: '501, 503',
    courseCreateDate: '11/06/2026',
    courseStartDate: '11/06/2026',
  },
  {
    ...usual,
    ...packageAt('forklift'),
    id: 103,
    topicId: 11,
    name: 'Forklift: the daily check',
    description: 'Opens in a window of its own, in landscape on phones.',
    thumbImage: picture('forklift'),
    Course_Time: 12,
    courseLevel: 'Intermediate',
    isLaunchInNewWindow: 1,
    Course_Width: 960,
    Course_Height: 640,
    CourseOrientations: 'Landscape',
  },
  {
    ...usual,
    ...packageAt('securing-loads'),
    id: 104,
    topicId: 11,
    name: 'Lashing, old rules',
    description: 'This course has ended.',
    thumbImage: picture('crane'),
    Course_Time: 12,
    IsCourseExpired: 'Yes',
    CourseExpiredOn: slashDay(inDays(-40)),
    LearningPathIDs: '505, 506',
  },
  {
    ...usual,
    ...file('Video Course', 'extinguishers.mp4'),
    id: 105,
    topicId: 121,
    name: 'Fire extinguishers in the yard',
    description: 'Pull, aim, press, sweep: a film of a minute.',
    thumbImage: picture('extinguisher'),
    Course_Time: 1,
    courseMandatory: 1,
    LearningPathIDs: '505, 510, 511',
  },
  {
    ...usual,
    ...packageAt('phishing'),
    id: 106,
    topicId: 2,
    name: 'Phishing: look before you click',
    description: 'Three looks that every mail deserves.',
    thumbImage: picture('letter'),
    Course_Time: 5,
    courseMandatory: 1,
    LearningPathIDs: '504, 510, 514',
    PreAssessmentName: 'What do you know of mails?',
    PreAssessmentstatus: '',
  },
  {
    ...usual,
    ...file('Single File Course', 'crane-signals.pdf'),
    id: 107,
    topicId: 3,
    name: 'Crane signals',
    description: 'Four signals on one sheet.',
    thumbImage: picture('crane'),
    Course_Time: 3,
    LearningPathIDs: '509',
  },
  {
    ...usual,
    ...file('Audio Course', 'radio-discipline.mp3'),
    id: 108,
    topicId: 3,
    name: 'Radio discipline',
    description: 'Listen before you speak: a talk of half a minute.',
    thumbImage: picture('talk'),
    Course_Time: 1,
    courseLevel: 'Advanced',
    LearningPathIDs: '507',
  },
  {
    ...usual,
    id: 109,
    topicId: 3,
    name: 'Hand signals at night',
    description: 'A film at the video service.',
    thumbImage: picture('cone'),
    type: 'You Tube Course',
    launchURL: null,
    courseStartFile: null,
    downloadURL: '{host}/outside/video/watch?list=quay&v=demo-night',
    Course_Time: 4,
  },
  {
    ...usual,
    ...file('Single File Course', 'shift-handover.docx'),
    id: 113,
    topicId: 3,
    name: 'Shift handover',
    description: 'What to say before you leave: a page to keep.',
    thumbImage: picture('talk'),
    Course_Time: 2,
  },
  {
    ...usual,
    ...file('Single File Course', 'call-signs.xlsx'),
    id: 116,
    topicId: 3,
    name: 'Call signs',
    description: 'Who answers to what, in a table.',
    thumbImage: picture('talk'),
    Course_Time: 1,
  },
  {
    ...usual,
    ...file('Single File Course', 'ways-out.pptx'),
    id: 117,
    topicId: 121,
    name: 'Ways off the quay',
    description: 'Three ways out on one slide.',
    thumbImage: picture('cone'),
    Course_Time: 1,
  },
  {
    ...usual,
    id: 114,
    topicId: 3,
    name: 'A quay in motion',
    description: 'Lies at another site, and opens there.',
    thumbImage: picture('crane'),
    type: 'Direct Linked Course',
    launchURL: 'http://{host}/outside/video/quay',
    courseStartFile: null,
    downloadURL: null,
    Course_Time: 1,
  },
  {
    ...usual,
    ...packageAt('phishing'),
    id: 110,
    topicId: 2,
    name: 'Not yet dated',
    description: 'Nobody sees a course without a start date.',
    courseStartDate: null,
  },
  {
    ...usual,
    ...packageAt('phishing'),
    id: 111,
    topicId: 2,
    name: 'Passwords that last',
    description: 'In the catalogue: enrol if you like.',
    thumbImage: picture('cabinet'),
    Course_Time: 5,
    isOffered: true,
    enrolmentsLeft: 2,
  },
  {
    ...usual,
    ...packageAt('lifting'),
    id: 112,
    topicId: 11,
    name: 'Lifting for trainers',
    description: 'In the catalogue, but nobody may enrol any more.',
    thumbImage: picture('lifting'),
    Course_Time: 2,
    isOffered: true,
    enrolmentsLeft: 0,
  },
  {
    ...usual,
    ...packageAt('lifting'),
    id: 115,
    topicId: 3,
    name: 'Whistles and what they mean',
    description: 'It has no level, so it shows once no level is chosen.',
    thumbImage: picture('talk'),
    Course_Time: 2,
    courseLevel: '',
    learners: ['lower'], // his home page counts one course more than his list has
  },
];

/** The courses of twenty years, for long lists: 2,000 in 300 topics of two levels. */
const archive = (() => {
  // The first 20 topics are the years 2006 to 2025, with ids 1000 to 1019. The other 280 are parts
  // of these years and hold the courses.
  const topics = Array.from({ length: 300 }, (_, i) => {
    const id = 1000 + i;
    // The remainder that gives the year also gives the parent's id below, so a part lands under
    // its own year. For i = 45 the id is 1045, the year 2011, the parent 1005 and the part 2.
    const year = 2006 + (i % 20);
    return i < 20
      ? topic(id, 0, `Year ${year}`, `What was taught in ${year}.`, 'topics')
      : topic(id, 1000 + (i % 20), `${year}, part ${Math.floor(i / 20)}`, '', 'courses');
  });
  // Leaves out course 110, which has no start date, and the catalogue courses 111 and 112. Of the
  // 17 demo courses 14 remain as patterns.
  const lessons = demoCourses.filter((one) => one.courseStartDate && !one.isOffered);
  // Copies the patterns in turn under new ids, names and topics. For i = 300 the pattern is number
  // 300 % 14 = 6, 'Crane signals', which becomes course 10300, 'Crane signals (301)', in topic
  // 1020 + 20 = 1040. The topics run from 1020 to 1299, so no course falls into a year itself. The
  // path ids are emptied, since the copies would otherwise claim a place on the demo's learning
  // paths.
  const courses = Array.from({ length: 2000 }, (_, i): DemoCourse | undefined => {
    // Undefined if there were no patterns, as i % 0 is NaN. The filter at the end removes such
    // gaps, and the type of the list then has none.
    const lesson = lessons[i % lessons.length];
    return (
      lesson && {
        ...lesson,
        id: 10_000 + i,
        topicId: 1020 + (i % 280),
        name: `${lesson.name} (${i + 1})`,
        LearningPathIDs: '',
      }
    );
  }).filter((course) => course !== undefined);
  return { topics, courses };
})();

/** The topics and courses for this user. */
export function coursesOf(userCode = ''): {
  readonly topics: readonly TopicRecord[];
  readonly courses: readonly DemoCourse[];
} {
  // Without a code the caller gets the short list, as all-attempts.ts does. These are the shared
  // arrays themselves and not copies, so callers must build new objects, as recordOf does, instead
  // of changing them.
  return userCode === 'veteran' ? archive : { topics: demoTopics, courses: demoCourses };
}
