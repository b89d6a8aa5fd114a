/*
 * Stores results that learners earned elsewhere, read from an uploaded sheet. The column lists
 * serve both directions: the templates print them as their header, and the upload finds its cells
 * by the same texts, so a changed column name changes both. An upload goes through readSheet, has
 * every row matched to an account and a course or assessment name, and is checked as a whole
 * before the first write. Course results then go to takeResult, assessments into the tenant's map
 * of past assessments.
 */
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { takeResult } from '#demo-server/subjects/courses/courses';
import { demoCourses } from '#demo-server/subjects/courses/demo-courses';
import { pastAssessmentsOf } from '#demo-server/subjects/home/accomplishments';
import { readSheet } from '#demo-server/subjects/users/read-sheet';
import type { Call, Subject } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import { dayText, yearFirst } from '#protocol/dates';
import { historicalDataImport } from '#protocol/users/paths';
import { historyTemplates } from '#protocol/users/user-import';

const pages = [page('users/historicaldata', 'People', 'Import learning history')];

const columns = {
  Elearn: ['User code', 'Course name', 'Score', 'Completed on'],
  Assessment: ['User code', 'Assessment name', 'Score', 'Completed on'],
} as const;

/** Imports all rows of a sheet or none, since the reply can't say which one is wrong. */
function take({ tenant, query, file }: Call) {
  const refusal = { key: 0, Value: 'Input file is not proper!!' };
  // Anything but "Assessment", a missing parameter as well, is taken as a course import.
  const type = query.get('ModuleType') === 'Assessment' ? 'Assessment' : 'Elearn';
  const [codeColumn, nameColumn, scoreColumn, dayColumn] = columns[type];
  // A file that is no workbook becomes an empty list here and is refused below. A missing score
  // counts as 0, whereas a text such as "80%" gives NaN and fails the check. A day of 2026-03-09
  // is turned round to 09/03/2026.
  const results = (readSheet(file) ?? []).map((row) => {
    const day = yearFirst(row[dayColumn]);
    const name = row[nameColumn]?.trim() ?? '';
    return {
      account: tenant.accounts.find(({ person }) => person.UserCode === row[codeColumn]?.trim()),
      name,
      course: demoCourses.find((course) => course.name === name),
      score: Number(row[scoreColumn] ?? 0),
      date: day ? dayText(day).split('-').reverse().join('/') : '',
    };
  });
  const isWhole = results.every(
    ({ account, name, course, score, date }) =>
      account && date && !isNaN(score) && (type === 'Assessment' ? name : course),
  );
  // The length needs its own test, because every() is true for an empty list.
  if (!results.length || !isWhole) return refusal;
  for (const { account, name, course, score, date } of results) {
    if (!account) continue;
    if (type === 'Elearn' && course) takeResult(tenant, account, course.id, { score, date });
    if (type === 'Assessment') {
      const past = pastAssessmentsOf(tenant);
      const own = past.get(account.person.id) ?? [];
      // The list is read again for each row, so two rows for the same person are both kept.
      past.set(account.person.id, [...own, { name, score: String(score), date }]);
    }
  }
  return { key: 1, Value: 'SUCCESS' };
}

const template = (type: keyof typeof columns) => () => ({
  type: workbookType,
  bytes: workbook(type, [columns[type]]),
});

/** The import of results that learners have from elsewhere. */
export const historyImport: Subject = {
  pages,
  administrators: {
    [`POST ${historicalDataImport.uploadUserCourseHistoricalData}`]: onPages('edit', pages, take),
  },
  beside: {
    [`GET ${historyTemplates.Elearn}`]: template('Elearn'),
    [`GET ${historyTemplates.Assessment}`]: template('Assessment'),
  },
};
