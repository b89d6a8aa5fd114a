/*
 * Answers the administrators' requests for reports on assessments, documents, classroom trainings,
 * learning paths, sign-ins, tickets and job forms. Most reports are made with `once`: an outer
 * step takes the tenant and the request, and an inner step gives the rows of one account. `report`
 * turns such a function into a handler. Training requests and job forms build replies of their
 * own, because their rows stand beside the users. Where reports share a function, the request's
 * `ReportName` decides which rows or columns come out.
 */
import { assessmentFilter } from '#demo-server/subjects/assessments/assessment-facts';
import { attemptsBy } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { batchesOf, isFeedbackOpen } from '#demo-server/subjects/classroom/batches';
import { wantedBatches } from '#demo-server/subjects/classroom/find-batches';
import { wantedTrainings } from '#demo-server/subjects/classroom/new-requests';
import { fitsPath } from '#demo-server/subjects/learning-paths/find-paths';
import { isOwn } from '#demo-server/subjects/learning-paths/launched-paths';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { shareOf } from '#demo-server/subjects/learning-paths/shares';
import { viewsOf } from '#demo-server/subjects/library/library';
import { activeDocuments, formatOf } from '#demo-server/subjects/library/store';
import {
  assignedJobFormsOf,
  jobFormStatus,
} from '#demo-server/subjects/competencies/on-the-job/assignments';
import {
  mastersOf,
  type Records,
  report,
  type Row,
  userOf,
} from '#demo-server/subjects/reports/reports';
import { signInsOf } from '#demo-server/subjects/sign-in/sign-in';
import { ticketsOf } from '#demo-server/subjects/support/tickets';
import { feedbackOf } from '#demo-server/subjects/surveys/feedback';
import { findUsers, isLike, isWithin } from '#demo-server/subjects/users/find-users';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { AdminReport } from '#protocol/reports/paths';

/** Records whose preparation runs only once for each request, not for each user. */
function once(prepare: (tenant: Tenant, request: Row) => (account: Account) => Row[]): Records {
  // Keyed by the request object itself, not by its content, so two equal requests are prepared
  // separately and no result outlives its request. Callers must pass the same object for every
  // user; a copy for each would run the preparation again each time.
  const known = new WeakMap<Row, (account: Account) => Row[]>();
  return (tenant, account, request) => {
    // The tenant is not part of the key, so a request object must not be used for a second tenant:
    // it would get the rows prepared for the first.
    const rowsOf = known.get(request) ?? prepare(tenant, request);
    known.set(request, rowsOf);
    return rowsOf(account);
  };
}

/**
 * A missing filter, a null and the choice "All" all become "", which `wants` and `isOn` take as no
 * restriction.
 */
const textOf = (request: Row, name: string) => {
  const text = String(request[name] ?? '');
  return text === 'All' ? '' : text;
};

/** Whether the value passes the request's filter, which may have several joined by ",". */
function wants(request: Row, name: string, value: number | string): boolean {
  // Whole entries are compared as text and nothing is trimmed: "3,12" lets the number 12 pass but
  // not 1, and "3, 12" would not match 12.
  const text = textOf(request, name);
  return !text || text.split(',').includes(String(value));
}

const says = (request: Row, name: string, value: string) => isLike(value, textOf(request, name));
/**
 * Every hyphen becomes "#", together with the spaces round it, so "01/03/2026 - 09/03/2026" turns
 * into "01/03/2026#09/03/2026". The two days must therefore have no hyphens of their own.
 */
const isOn = (request: Row, name: string, day: string) =>
  !textOf(request, name) || isWithin(day, textOf(request, name).replaceAll(/\s*-\s*/g, '#'));
/** The time as the service writes it. */
const moment = (time: Date) => time.toISOString().slice(0, 19);

/**
 * Assessments. The report on the history has a row for each attempt, that on questions one for each
 * question.
 */
const assessments = once((tenant, request) => {
  // In this request `AssessmentStatus` means passed or failed, while the assessments' own filter
  // of that name means active or inactive, so it is blanked here and checked below for each
  // person. The copy leaves the request as it is for that check.
  const fits = assessmentFilter(tenant, { ...request, AssessmentStatus: '' });
  const all = publishedAssessments(tenant).all.filter(fits);
  return ({ person }) => {
    const attempts = attemptsBy(tenant, person.id);
    return all.flatMap(({ id, name, questions }): Row[] => {
      const own = attempts.get(id);
      const AssessmentStatus = own?.hasPassed ? 'Passed' : 'Failed';
      // Somebody without scores gets no row at all. Without this test a person who never tried
      // would be listed as "Failed", since a missing `own` also gives that status above.
      if (!own?.scores.length || !wants(request, 'AssessmentStatus', AssessmentStatus)) return [];
      const row = { AssessmentName: name, AssessmentStatus };
      // The rows follow the assessment's questions, not the attempts: five questions give five
      // rows, whether the person tried once or three times.
      if (request['ReportName'] === 'ASSESSMENTQUESTIONATTEMPTREPORT')
        return questions.map(({ name: question = '' }) => ({ ...row, Question: question }));
      // With the scores 40 and 75, the history gives two rows and the other view only the 75. The
      // status belongs to the assessment as a whole, so the row for 40 also says "Passed" if the
      // person has passed.
      const scores = request['ViewMode'] === 'History' ? own.scores : own.scores.slice(-1);
      return scores.map((Score) => ({ ...row, Score }));
    });
  };
});

const documents = once((tenant, request) => {
  // Each entry of `viewsOf` stands for one opening, and equal entries are counted together. The
  // text has the form "person document", which the lookup below must build in the same way.
  const views = new Map<string, number>();
  for (const view of viewsOf(tenant)) views.set(view, (views.get(view) ?? 0) + 1);
  // The language is compared with a fixed 1, so a request that names only other languages finds no
  // documents.
  const all = activeDocuments(tenant).filter(
    ({ name, path, Topic_ID }) =>
      wants(request, 'TopicIDs', Topic_ID) &&
      wants(request, 'LanguageIDs', 1) &&
      wants(request, 'DocTypeIDs', formatOf(path)) &&
      says(request, 'DocumentName', name),
  );
  // A missing end gives NaN and an empty one 0. Both are falsy, so the defaults below replace
  // them.
  const [least, most] = [Number(request['ViewsFrom']), Number(request['ViewsTo'])];
  return ({ person }) =>
    all.flatMap(({ id, name }) => {
      const count = views.get(`${person.id} ${id}`) ?? 0;
      // The lower end is at least 1 by default, even if the request says 0, so documents that the
      // person never opened stay out. An upper end of 0 or none means no limit: from "2" to ""
      // keeps a count of 3.
      const isWanted = count >= (least || 1) && count <= (most || Infinity);
      return isWanted ? [{ DocumentName: name, ViewOrDownloadCount: count }] : [];
    });
});

const trainings = once((tenant, request) => {
  // `wantedBatches` does the filtering but gives rows for display. They are joined by id with the
  // stored batches, which hold the participants and their attendance.
  const found = new Map(wantedBatches(tenant, request).map((row) => [row.TrainingBatchID, row]));
  const batches = batchesOf(tenant).flatMap((batch) => {
    const row = found.get(batch.id);
    return row ? [{ batch, row }] : [];
  });
  return ({ person }) =>
    batches.flatMap(({ batch, row }): Row[] => {
      const part = batch.participants.get(person.id);
      // The stored "NoResponse" gets its space before the filter is checked, because the filter
      // and the reply use the text with the space.
      const answer = part?.user === 'NoResponse' ? 'No Response' : part?.user;
      if (!part || !answer || !wants(request, 'TrainingAcceptanceStatus', answer)) return [];
      const training = { TrainingName: batch.name, BatchStatus: String(row.BatchStatus) };
      if (request['ReportName'] !== 'CLASSROOMTRAININGFEEDBACKREPORT') {
        // Counts recorded sessions only. With three sessions, of which one has no entry and one
        // says "Absent", the result is 1.
        const attended = [...part.attendance.values()].filter((one) => one !== 'Absent').length;
        return [{ ...training, TrainingAcceptanceStatus: answer, SessionsAttended: attended }];
      }
      if (!batch.formID || !isFeedbackOpen(batch, person.id)) return [];
      // The type is compared as well as the number, so feedback on another kind of module with the
      // same number does not count.
      const isGiven = feedbackOf(tenant).some(
        ({ moduleID, moduleType, userID }) =>
          userID === person.id && moduleType === 'TRAINING' && moduleID === batch.id,
      );
      return [{ ...training, FeedbackGiven: isGiven ? 'Yes' : 'No' }];
    });
});

const statusAt = (share: number) =>
  share >= 100 ? 'Completed' : share > 0 ? 'In Progress' : 'Not Started';

/** The values for texts of drop-downs. This report sends the texts, others the values. */
const flags: Readonly<Record<string, string>> = { Active: '1', Inactive: '0', Yes: '1', No: '0' };

const paths = once((tenant, request) => {
  // Works on a copy in which "All" is "" and "Active" is "1", the form that `fitsPath` gets. The
  // translation looks at the text alone, not at the filter's name, so any field that says just
  // "Yes" becomes "1". The status and report name are read from the original request later.
  const filters = Object.fromEntries(
    Object.keys(request).map((name) => [
      name,
      flags[textOf(request, name)] ?? textOf(request, name),
    ]),
  );
  const all = [...pathsOf(tenant).values()].filter((path) => fitsPath(tenant, path, filters));
  return (account) =>
    all.flatMap((path): Row[] => {
      const share = shareOf({ account, tenant }, path.id);
      const status = statusAt(share);
      const isWanted = wants(request, 'LearningPathStatus', status);
      if (!isWanted || !isOwn({ account, tenant }, path)) return [];
      const row = { LearningPathName: path.name, LearningPathStatus: status };
      return [
        request['ReportName'] === 'LEARNINGPATHSUMMARYREPORT' ? row : { ...row, Done: share },
      ];
    });
});

/** The first path has a linked document from the start. */
const firstReferences: Readonly<Record<number, number>> = { 501: 501 };

/** The documents that administrators have linked to paths. */
const references = once((tenant, request) => {
  // The ids become numbers here and at the lookup, so it doesn't matter whether a path's record
  // holds the document's number as text.
  const names = new Map(activeDocuments(tenant).map(({ id, name }) => [Number(id), name]));
  const all = [...pathsOf(tenant).values()].filter(({ name }) => says(request, 'LPName', name));
  return (account) =>
    all.flatMap((path): Row[] => {
      // The default applies only if the record has no `documentID`; path 501 then gets document
      // 501.
      const { documentID = firstReferences[path.id], referenceUrl = '' } = path.record ?? {};
      // If no active document has that number, the link takes its place. If that is empty too, the
      // path gives no row.
      const document = names.get(Number(documentID)) ?? referenceUrl;
      const isFound = document && isOwn({ account, tenant }, path);
      return isFound ? [{ LearningPathName: path.name, DocumentName: document }] : [];
    });
});

/** The users' last sign-ins, or all of them for the report on the history. */
const signIns = once((tenant, request) => ({ person }) => {
  const own = signInsOf(tenant)
    .filter(({ userID }) => userID === person.id)
    .map(({ time }) => ({ LastAccessedDate: moment(time) }))
    .filter(({ LastAccessedDate }) => isOn(request, 'AccessDate', LastAccessedDate));
  // The last one is taken after the date filter, so with a period given this is the last sign-in
  // within it, not the last of all. It relies on the store keeping sign-ins in order of time.
  return request['ViewMode'] === 'History' ? own : own.slice(-1);
});

/**
 * The status is turned into its text first, so that the last filter can compare it with the
 * choices "Open" and "Closed".
 */
const tickets = once(
  (tenant, request) =>
    ({ person }) =>
      ticketsOf(tenant)
        .filter(({ subject, userID }) => userID === person.id && says(request, 'Subject', subject))
        .map(({ department, id, isClosed, subject }) => ({
          TicketNo: `T-${id}`,
          Subject: subject,
          Department: department,
          TicketStatus: isClosed ? 'Closed' : 'Open',
        }))
        .filter(({ TicketStatus }) => wants(request, 'TicketStatus', TicketStatus)),
);

/** The training requests, which stand beside the users in the reply, not within them. */
function trainingRequests({ body, tenant }: Call) {
  // The filters for users narrow only the two lists of users. The training requests are chosen by
  // message and date alone, so the reply may hold requests of people who are not among its users.
  const request = body as Row;
  const users = findUsers(tenant, request);
  return {
    users: users.map(userOf),
    userMasters: users.flatMap(mastersOf),
    trainingRequestReport: wantedTrainings(tenant).filter(
      ({ RequestDate, RequestMessage }) =>
        says(request, 'RequestMessage', RequestMessage) &&
        isOn(request, 'RequestDate', RequestDate),
    ),
  };
}

/**
 * A task group counts as submitted once its rating is above 0, whatever the status of the whole
 * form.
 */
const jobForms = once(
  (tenant, request) =>
    ({ person }) =>
      assignedJobFormsOf(tenant)
        .filter(
          ({ formCode, userID }) => userID === person.id && wants(request, 'FormCodes', formCode),
        )
        .map((form) => ({
          FormName: form.name,
          FormStatus: jobFormStatus(form),
          TaskGroupsSubmitted: form.groups.filter(({ rating }) => rating > 0).length,
        })),
);

/** Results of learning at work. The rows stand beside the users in the reply. */
function workOnTheJob(call: Call) {
  const request = call.body as Row;
  // The preview takes the shape that `report` gives the other reports. Otherwise each row repeats
  // the user's fields, so a person with two forms appears twice and one without forms not at all.
  if (request['ReportType'] === 'PREVIEW') return report(jobForms)(call);
  const OJTIndivisualReport = findUsers(call.tenant, request).flatMap((account) =>
    jobForms(call.tenant, account, request).map((row) => ({
      ...userOf(account),
      UserName: account.person.full_name,
      ...row,
    })),
  );
  return { OJTIndivisualReport };
}

/**
 * Both TMS addresses lead to the same function, which doesn't see the address: it tells attendance
 * from feedback by the `ReportName` in the body.
 */
export const moduleReports: Subject = {
  administrators: {
    [`POST ${AdminReport.AssessmentReports}`]: report(assessments),
    [`POST ${AdminReport.LibraryReports}`]: report(documents),
    [`POST ${AdminReport.TMSIndividualReport}`]: report(trainings),
    [`POST ${AdminReport.TMSFeedbackReport}`]: report(trainings),
    [`POST ${AdminReport.LearningPathReports}`]: report(paths),
    [`POST ${AdminReport.LPReferenceReport}`]: report(references),
    [`POST ${AdminReport.LoginHistoryReports}`]: report(signIns),
    [`POST ${AdminReport.IMSGeneralReport}`]: report(tickets),
    [`POST ${AdminReport.TrainingNewRequest}`]: trainingRequests,
    [`POST ${AdminReport.OJTIndivisualReport}`]: workOnTheJob,
  },
};
