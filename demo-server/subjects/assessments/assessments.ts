/*
 * Serves assessments to learners: lists, the catalogue's offer, the questions of an attempt, and
 * its result. An attempt runs in order: quizOf gives the questions while availability says Launch,
 * the attempts call raises started, and takeResult stores the score. They share the object from
 * attemptsAt, which is changed in place. Calls about a single attempt or comment find their
 * assessment through asked, which refuses one that isn't assigned to the caller, while recordOf
 * shapes the entries of the lists.
 */
import { slashDay } from '#demo-server/days';
import { endsOf } from '#demo-server/subjects/assignment/ends';
import {
  assessmentStatus,
  attemptsAt,
  attemptsTaken,
  shownScore,
} from '#demo-server/subjects/assessments/attempts';
import type { DemoAssessment } from '#demo-server/subjects/assessments/demo-assessments';
import { recordFor } from '#demo-server/subjects/assessments/editor';
import { marksFor } from '#demo-server/subjects/assessments/judging';
import { assessmentsFor, isAssigned } from '#demo-server/subjects/assessments/published';
import { unwrapped } from '#demo-server/subjects/files/uploads';
import { pathIDs } from '#demo-server/subjects/learning-paths/path-store';
import { exact } from '#demo-server/manners';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import type {
  AssessmentListData,
  AssessmentRecord,
  ExpiryCommentRecord,
} from '#protocol/assessments/assessments';
import { assessModule } from '#protocol/assessments/paths';
import type {
  AssessmentStatusRecord,
  QuestionRecord,
  QuizConfigRecord,
  QuizRecord,
} from '#protocol/assessments/quiz';
import { dayText, yearFirst } from '#protocol/dates';
import type { RecentAssessmentRow } from '#protocol/home/home-boxes';
import { isOn } from '#protocol/is-on';

/**
 * Defaults for an assessment whose config leaves these out. The pass mark here also serves
 * recordOf and takeResult.
 */
const usual: QuizConfigRecord = {
  pageSize: 1,
  passingScore: '60',
  scoreDisplayType: 'Highest Score',
  assessmentPassFeedBack: 'Well done. The quay is safer with you on it.',
  assessmentFailFeedBack: 'Not yet. Read it up, and come back.',
};

/**
 * assessmentsFor can also contain what is merely offered, so this keeps only the assigned ones.
 */
export function ownAssessments(call: Call): readonly DemoAssessment[] {
  return assessmentsFor(call).assessments.filter((one) => isAssigned(call, one));
}

/**
 * When an assessment closes for everybody; undefined for never, which is stored as a very early
 * day.
 */
function endOf({ tenant }: Call, assessment: DemoAssessment): Date | undefined {
  const end = yearFirst(recordFor(tenant, assessment).endDateTime);
  // A year up to and including 1970 counts as never.
  return end && end.getFullYear() > 1970 ? end : undefined;
}

function closingDay(call: Call, assessment: DemoAssessment): string {
  const end = endOf(call, assessment);
  // The end in the record goes before expires; with neither, the day is an empty text.
  return end ? slashDay(end) : (assessment.expires ?? '');
}

/**
 * Expired is checked first and so wins over Locked. Without a number of attempts there is no
 * limit. With a limit of 2, two attempts without a pass give Locked, but a learner who has passed
 * can still launch it.
 */
export function availability(call: Call, assessment: DemoAssessment): string {
  const { attempts = Infinity, isExpired } = assessment;
  const own = attemptsAt(call, assessment);
  const end = endOf(call, assessment);
  if (isExpired || (end && end < new Date())) return 'Expired';
  return attemptsTaken(own) >= attempts && !own.hasPassed ? 'Locked' : 'Launch';
}

/** An assessment as its learner sees it. */
function recordOf(call: Call, assessment: DemoAssessment): AssessmentRecord {
  // Unlimited attempts go out as 0, because JSON can't carry the Infinity that availability works
  // with.
  const { attempts = 0, config = {}, id, name, topicId } = assessment;
  const own = attemptsAt(call, assessment);
  const { comment, scores } = own;
  const status = assessmentStatus(call, id);
  const { host } = new URL(call.origin);
  const { imagePath = '', isCertificate, startDateTime = '' } = recordFor(call.tenant, assessment);
  // If yearFirst reads no start from the record, today stands in for it.
  const opened = dayText(yearFirst(startDateTime) ?? new Date());
  // A start from endsOf goes before the one in the record.
  const { expiry, start = opened } = endsOf(call, 'AssessmentIDs', id);
  return {
    id,
    name,
    Topic_ID: String(topicId),
    status: status === 'Not Attempted' ? 'Not Started' : status,
    availability: availability(call, assessment),
    isMandatory: assessment.isMandatory ?? false,
    startDate: `${start}T00:00:00`,
    assessmentCompletionTime: config.duration ?? 0,
    downloadURL: `${host}/media/crane-signals.pdf`,
    thumbnailURL: imagePath && new URL(unwrapped(imagePath), call.origin).pathname,
    type: assessment.type ?? 'Blended',
    LearningPathIDs: pathIDs(call, 'ASSESSMENT', id, assessment.paths),
    Date: own.latest ? slashDay(new Date()) : scores.length ? '28/05/2026' : '',
    percentage: shownScore(assessment, scores),
    expiry_Comment: comment ?? '-',
    description: assessment.description,
    expiryDate: expiry ? slashDay(new Date(`${expiry}T00:00`)) : closingDay(call, assessment),
    duration: config.duration ?? 0,
    noOfQuestions: assessment.count ?? assessment.questions.length,
    passingScore: config.passingScore ?? usual.passingScore ?? 0,
    noOfAttempts: attempts,
    attemptsTaken: attemptsTaken(own),
    allowBack: Boolean(config.allowBack) && !config.autoMove,
    showClock: config.showClock ?? false,
    // Some services leave these out.
    ...(!call.world.isRough && {
      IsCertificate: Number(isOn(isCertificate)),
      IsEnrolled: isAssigned(call, assessment) ? 'YES' : 'NO',
    }),
  };
}

/** The assessments that the caller has, or may choose in the catalogue. */
export function seenAssessments(call: Call): AssessmentRecord[] {
  const { assessments } = assessmentsFor(call);
  return assessments.map((one) => recordOf(call, one));
}

/** The catalogue's offer. */
export function offeredAssessments(call: Call): AssessmentListData {
  const { assessments, topics } = assessmentsFor(call);
  const offered = assessments.filter(({ isOffered }) => isOffered);
  return { topics, assessmentList: offered.map((one) => recordOf(call, one)) };
}

/**
 * Gives each entry one random number and sorts by it. Random answers from the comparison itself
 * would contradict one another and favour some orders. The list passed in stays unchanged.
 */
function mixed<Entry>(entries: readonly Entry[]): Entry[] {
  return entries
    .map((entry) => ({ entry, at: Math.random() }))
    .toSorted((one, other) => one.at - other.at)
    .map(({ entry }) => entry);
}

/** Draws the questions for an attempt, in a new order each time. */
function draw(call: Call, { drawn, id, questions }: DemoAssessment): QuestionRecord[] {
  const { host } = new URL(call.origin);
  // drawn, where there is one, chooses the questions; otherwise all are used. Only questions of
  // type 3 get their options mixed. An odd assessment keeps the ids of its questions as they are
  // and an even one sends them as text, so a client meets both kinds.
  return mixed(drawn?.() ?? questions).map((question) => ({
    ...question,
    id: id % 2 ? question.id : String(question.id),
    options:
      question.questionTypeId === 3 ? mixed(question.options ?? []) : (question.options ?? []),
    ...(question.attachment && { attachment: question.attachment.replace('{host}', host) }),
  }));
}

/** An assessment with its questions; null unless the learner may take it now. */
function quizOf(call: Call): QuizRecord | null {
  const assessment = asked(call);
  // asked has already refused an assessment that the caller doesn't have, so null means that he
  // has it but that it is locked or expired.
  if (availability(call, assessment) !== 'Launch') return null;
  const { scores } = attemptsAt(call, assessment);
  const questions = draw(call, assessment);
  // Past attempts are numbered by their place: the second gets attemptId 8001 and attempt 2.
  const attemptHistory = scores.map((score, i) => {
    return { attemptId: 8000 + i, score, Lock: false, attempt: i + 1, status: '' };
  });
  // Number keeps a score that is written as text from being joined to the sum instead of added.
  const totalScore = questions.reduce((sum, { score }) => sum + Number(score), 0);
  const history = scores.length ? { attemptHistory } : {};
  // Later parts win: the assessment's own config replaces the defaults and may even set another
  // totalScore, and the history comes last.
  const config = { ...usual, totalScore, ...assessment.config, ...history };
  return exact({ id: assessment.id, name: assessment.name, config, questions });
}

/**
 * Takes the id from the query unless one is passed, as for requests that carry it in their body.
 * An assessment that is only offered is refused like an unknown one.
 */
function asked(call: Call, id: unknown = call.query.get('AssestmentID')): DemoAssessment {
  const assessment = ownAssessments(call).find((one) => one.id === Number(id));
  if (!assessment) throw new Refusal();
  return assessment;
}

function takeResult(call: Call): string {
  const result = call.body as AssessmentStatusRecord;
  const assessment = asked(call, result.assessmentId);
  const attempts = attemptsAt(call, assessment);
  const { answers, outOfMark, score } = result;
  // The score must match what marksFor makes of the answers. This stands before any change, so a
  // refused result leaves the attempts untouched.
  if (marksFor(assessment.questions, answers) !== score) throw new Refusal(400);
  const text = JSON.stringify(result);
  // An attempt is open while a start has no score yet: two starts and one score mean open, two and
  // two mean closed.
  const isOpen = attempts.started > attempts.scores.length;
  // A second try, since the first reply got lost.
  if (!isOpen && text === attempts.latest) return 'SUCCESS';
  // A new result without an open attempt counts as a start of its own, which keeps started in step
  // with the scores.
  if (!isOpen) attempts.started++;
  // Kept so that the same result, sent again, can be recognised and isn't scored twice.
  attempts.latest = text;
  attempts.day = slashDay(new Date());
  // Scores are kept in per cent: 7 of 9 gives 78. If outOfMark is 0, the score is 0 and nothing is
  // divided by zero.
  attempts.scores.push(outOfMark ? Math.round((score / outOfMark) * 100) : 0);
  const least = Number(assessment.config?.passingScore ?? usual.passingScore);
  // A pass is never taken back here, even if a later score is worse. The mark is held against what
  // shownScore makes of all scores, not against the last one alone.
  attempts.hasPassed ||= shownScore(assessment, attempts.scores) >= least;
  return 'SUCCESS';
}

/** The learner's assessments, as his home shows them. */
export function recentAssessments(call: Call): readonly RecentAssessmentRow[] {
  // Locked assessments stay in this list; only expired ones are left out.
  return ownAssessments(call)
    .filter((one) => availability(call, one) !== 'Expired')
    .toSorted((one, other) => one.id - other.id)
    .map((one) => ({
      AssessmentID: one.id,
      TopicID: one.topicId,
      AssessmentName: one.name,
      AssessmentStatus: assessmentStatus(call, one.id),
      ExpiryDate: closingDay(call, one),
    }));
}

export const assessmentList: Subject = {
  users: {
    // The topics are those of everything that assessmentsFor gives, though the list holds just the
    // assigned assessments.
    [`GET ${assessModule.assessmentlistwithtopic}`]: (call): AssessmentListData => ({
      topics: assessmentsFor(call).topics,
      assessmentList: ownAssessments(call).map((one) => recordOf(call, one)),
    }),
    // An id that isn't among the caller's own gives an empty list, where asked would refuse the
    // call.
    [`GET ${assessModule.assessment}`]: (call) =>
      ownAssessments(call)
        .filter(({ id }) => id === Number(call.segment))
        .map((one) => recordOf(call, one)),
    // The page of a path asks here for the assessments of all its steps.
    [`GET ${assessModule.details}`]: quizOf,
    [`GET ${assessModule.learningPathAssessmentDetails}`]: quizOf,
    // From here on started is ahead of the scores, until takeResult adds the score that belongs to
    // this start.
    [`POST ${assessModule.attempts}`]: (call) => {
      const attempts = attemptsAt(call, asked(call));
      attempts.started++;
      attempts.day = slashDay(new Date());
      return 'SUCCESS';
    },
    [`POST ${assessModule.status}`]: takeResult,
    // An expired assessment takes one comment. A second one, or one on an assessment that isn't
    // marked as expired, gets Failure and changes nothing.
    [`POST ${assessModule.expiryComment}`]: (call) => {
      const { assessmentId, expiryComment } = call.body as ExpiryCommentRecord;
      const assessment = asked(call, assessmentId);
      const attempts = attemptsAt(call, assessment);
      if (!assessment.isExpired || attempts.comment) return { message: 'Failure' };
      attempts.comment = expiryComment;
      return { message: 'Success' };
    },
  },
};
