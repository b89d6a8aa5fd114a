/*
 * Tests the search for courses from the ticked filters to the request that the result page sends,
 * and calls the functions behind the criteria directly. Tests that open the page make a client of
 * their own. Those that need a failing or empty reply push a fault before opening the page, since
 * the filters are loaded at that point.
 */
import type { ReportField } from '#data/reports/report-fields';
import { AdminCourse } from '#protocol/course-admin/paths';
import { AdminReport } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { courseCriteria, narrowsCourses } from './course-criteria';

/**
 * Takes the last matching request, so earlier searches by the same client don't count. Without any
 * it gives undefined, despite the cast.
 */
const criteriaSent = ({ requests }: TestClient) =>
  requests.filter(({ url }) => url.endsWith(AdminCourse.searchCourse)).at(-1)?.body as object;

it('finds the courses that the filters leave, and tells them with every filter in its place', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('searchcourse');
  expect(client.text()).toContain('They don’t narrow the search for courses');
  expect(client.text()).not.toContain('Words in the course name');
  await client.tick('Course Topic');
  await client.tick('Office');
  await client.click('View Report');

  expect(location.pathname).toContain('/modifycoursestatus/');
  expect(client.text()).toContain('Phishing: look before you click');
  expect(client.text()).not.toContain('Radio discipline');
  // Compared as text because toEqual ignores the order of keys, and the order is part of what is
  // tested. Filters left alone are sent as '' or 'All', while those missing from the tenant's
  // filters, such as Mandatory and Rating, don't appear at all.
  expect(JSON.stringify(criteriaSent(client))).toBe(
    JSON.stringify({
      DomainID: 20184,
      TopicIDs: '2',
      CategoryIDs: '',
      CourseType: '',
      CompetencyType: '',
      Competency: '',
      Proficiency: '',
      LearningInterventionGroupIDs: '',
      Level: 'All',
      Catalogue: 'All',
      CourseStatus: 'All',
      RefCourseIDs: '',
      LanguageIDs: '',
      Keywords: '',
      StartDate: '',
      EndDate: '',
      DurationFrom: '',
      DurationTo: '',
    }),
  );
});

it('offers another try when the filters can’t be loaded', async () => {
  const client = new TestClient({ user: 'admin' });
  // The fault is used up by one request, so the first load fails and the second try goes through.
  client.world.faults.push({
    path: AdminCourse.courseCategory,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.openEntry('searchcourse');
  expect(client.text()).not.toContain('Course Topic');
  await client.click('Try again');
  expect(client.text()).toContain('Course Topic');
  expect(client.requests.some(({ url }) => url.includes(AdminReport.ReportFilter))).toBe(true);
});

it('offers its filters though the tenant has no topics and no forms yet', async () => {
  const client = new TestClient({ user: 'admin' });
  const paths = [AdminCourse.topicListDetails, AdminCourse.feedbackListDetails];
  // Status 204 has no content, so these two lists arrive as nothing at all and not as empty
  // arrays.
  client.world.faults.push(...paths.map((path) => ({ path, times: 1, status: 204, delay: 0 })));
  await client.openEntry('searchcourse');
  expect(client.text()).toContain('Course Topic');
});

it('never narrows by words and days, whatever the filters say', () => {
  // Level passes unchanged and Other is dropped, as it isn't a field of the request. The words and
  // the start date are overwritten with '', and EndDate is added as '' though the filters lack it.
  const filters = { Keywords: 'crane', StartDate: '2026/01/01', Level: 'Beginner', Other: 'x' };
  expect(courseCriteria(7, filters)).toEqual({
    DomainID: 7,
    Level: 'Beginner',
    Keywords: '',
    StartDate: '',
    EndDate: '',
  });
  const field = (name: string): ReportField => ({ type: 'text', name, label: name, data: [] });
  expect(['Keywords', 'Other', 'Level'].map((name) => narrowsCourses(field(name)))).toEqual([
    false,
    false,
    true,
  ]);
});
