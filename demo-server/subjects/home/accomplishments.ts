/*
 * Gathers what a learner has achieved in courses, assessments and learning paths, with older
 * results, into one list of rows. journey gives that list the shape which the kind of tenant
 * expects, and certificatesOf makes a certificate for each row. The list is worked out again on
 * each request, and its order matters, because certificates are named by position.
 */
import { slashDay } from '#demo-server/days';
import { perTenant } from '#demo-server/memory';
import { seenAssessments } from '#demo-server/subjects/assessments/assessments';
import { attemptsBy } from '#demo-server/subjects/assessments/attempts';
import { earnedBadges } from '#demo-server/subjects/community/badge-awards';
import { keepCertificate } from '#demo-server/subjects/courses/certificates';
import { attemptAt } from '#demo-server/subjects/courses/courses';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { pathRows } from '#demo-server/subjects/learning-paths/learning-paths';
import { achievedBefore } from '#demo-server/subjects/home/achieved-before';
import type { Call, Subject } from '#demo-server/world';
import type { CertificateRow, JourneyReply, JourneyRow } from '#protocol/home/accomplishments';
import { ShowCertificateList } from '#protocol/home/paths';

/** Ids of assessments that learners have passed elsewhere. */
export const pastAssessmentsOf = perTenant(
  () =>
    new Map<
      number,
      readonly { readonly name: string; readonly score: string; readonly date: string }[]
    >(),
);

const attemptsIn = ({ account, tenant }: Call, id: number) =>
  attemptsBy(tenant, account?.person.id ?? 0).get(id);

function journeyOf(call: Call): JourneyRow[] {
  const courses = [...publishedOf(call.tenant).courses.values()];
  const completed = courses.flatMap(({ seen: { id, name, thumbImage } }) => {
    // A course without an attempt gives an empty object and is left out. Completed alone isn't
    // enough: the date is needed too, as the year is cut from it below.
    const { completed: date, score, status } = attemptAt(call, id) ?? {};
    return status === 'Completed' && date
      ? [{ name, type: 'LMS', date, score: String(score ?? '-'), picture: thumbImage ?? '' }]
      : [];
  });
  const old = achievedBefore(call).map(([name, type, date, score]) => {
    return { name, type, date, score, picture: 'assets/demo/letter.svg' };
  });
  const past = (pastAssessmentsOf(call.tenant).get(call.account?.person.id ?? 0) ?? []).map(
    (one) => ({ ...one, type: 'Assessment', picture: 'assets/demo/letter.svg' }),
  );
  // Besides the status Passed, this needs a latest attempt by the same user.
  const passed = seenAssessments(call)
    .filter((one) => one.status === 'Passed' && attemptsIn(call, Number(one.id))?.latest)
    .map((one) => ({
      name: one.name,
      type: 'Assessment',
      date: one.Date ?? '',
      score: String(one.percentage),
      picture: one.thumbnailURL ?? '',
    }));
  // No day of completion is read here, so a finished path carries the day of the request.
  const paths = pathRows(call)
    .filter(({ percentage }) => percentage === 100)
    .map(({ LearningPath_Name: name = '' }) => {
      return { name, type: 'LearningPath', date: slashDay(new Date()), score: '-', picture: '' };
    });
  // The year is the last four characters, so a date must end in it: 05/03/2021 gives 2021, and an
  // empty date gives an empty year.
  return [...old, ...past, ...completed, ...passed, ...paths].map((one) => ({
    ModuleName: one.name,
    ModuleScore: one.score,
    CompletionDate: one.date,
    ModuleType: one.type,
    Year: one.date.slice(-4),
    Image: one.picture,
  }));
}

/** The portal's words for kinds of achievements. */
const portalTypes: Readonly<Record<string, string>> = { Assessment: 'AMS', LearningPath: 'LP' };

function journey(call: Call): JourneyReply[] {
  const isPortal = call.tenant.kind === 'b2c';
  const rows = journeyOf(call).map((row) => {
    const { ModuleType = '' } = row;
    // Types without a portal word, such as LMS, stay as they are. The change comes before the
    // counting, so that counts and rows use the same words.
    return isPortal ? { ...row, ModuleType: portalTypes[ModuleType] ?? ModuleType } : row;
  });
  // A learner without achievements gets a list with one empty object, not an empty list.
  if (!rows.length) return [{}];
  // Two assessments and one learning path give the counts 2 and 1, in the order in which the types
  // first appear.
  const counts = Object.entries(Object.groupBy(rows, ({ ModuleType = '' }) => ModuleType)).map(
    ([ModuleType, own = []]) => ({ ModuleType, Count: own.length }),
  );
  if (!isPortal) return [{ Journey: rows, CertificateCount: counts }];
  const JourneyData = rows.map((row) => ({
    Name: row.ModuleName,
    RawScore: row.ModuleScore,
    courseCompletionDate: row.CompletionDate,
    moduleType: row.ModuleType,
    year: row.Year,
  }));
  return [{ JourneyData, OverallData: counts }];
}

/**
 * Turns the rows of journeyOf into certificates. Without an account, the id is 0 and the name is
 * empty.
 */
export function certificatesOf(call: Call): CertificateRow[] {
  const { id = 0, full_name: name = '' } = call.account?.person ?? {};
  return journeyOf(call).map(
    ({ CompletionDate = '', ModuleName = '', ModuleScore, ModuleType }, i) => {
      const score = String(ModuleScore ?? '');
      const certificate = { name, module: ModuleName, date: CompletionDate, score };
      // The third row of user 7 becomes 7-2.svg. A new row further up shifts the numbers after it,
      // so a file name doesn't belong to one achievement for good.
      const Image = keepCertificate(call.tenant, `${id}-${i}.svg`, certificate);
      // The portal's words are used here for every kind of tenant, unlike in journey.
      const moduleType = portalTypes[ModuleType ?? ''] ?? ModuleType ?? '';
      return { moduleType, ModuleName, CompletionDate, ModuleScore: score, Image };
    },
  );
}

export const accomplishments: Subject = {
  users: {
    [`GET ${ShowCertificateList.getMyJourey}`]: journey,
    [`GET ${ShowCertificateList.getBadgeData}`]: ({ account, tenant }) =>
      account ? earnedBadges(tenant, account) : [],
    [`GET ${ShowCertificateList.showAllCertificateListData}`]: certificatesOf,
  },
};
