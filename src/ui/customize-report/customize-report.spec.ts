/*
 * Checks the criteria from two sides. The first test works the component inside a host page and
 * follows what it emits as topics and courses are ticked. The second calls `courseCriteria`
 * directly, to compare the criteria for the report with the filter that is saved.
 */
import { Component } from '@angular/core';
import { TestClient } from '#testing/test-client';
import { courseCriteria, type CustomizeReportCriteria, newControls } from './course-criteria';
import { CustomizeReportComponent } from './customize-report.component';

@Component({
  template: '<app-customize-report (eventEmitterOfCustomizeReport)="heard.push($event)" />',
  imports: [CustomizeReportComponent],
})
class Host {
  /**
   * Keeps the emissions in order, so `heard.at(-1)` is the state after the last action.
   */
  readonly heard: CustomizeReportCriteria[] = [];
}

it('tells nothing at first, then what is chosen, with the courses of the ticked topic', async () => {
  const client = new TestClient({ user: 'admin' });
  const { heard } = await client.show(Host);
  expect(heard).toHaveLength(1);
  expect(heard[0]).toMatchObject({ TopicID: '', ReportType: '', ModuleStatus: '', Catalogue: '' });

  await client.tick('Terminal safety');
  expect(heard.at(-1)).toMatchObject({
    ReportType: 'Normal',
    ModuleStatus: 'All',
    CourseStatus: '',
  });
  const topicID = heard.at(-1)?.TopicID;
  expect(topicID).toBeGreaterThan(0);
  await client.choose('course-names', 'Safety rules of 2019');
  // Digits alone mean a single course; several ids would have commas between them.
  expect(heard.at(-1)?.ModuleIDs).toMatch(/^\d+$/);

  // A second tick takes the topic away. The count of requests must stay the same, because without
  // a topic the courses are answered by an empty list on the spot.
  const { length } = client.requests;
  await client.tick('Terminal safety');
  expect(heard.at(-1)).toMatchObject({ TopicID: 0, ModuleIDs: '' });
  expect(client.requests).toHaveLength(length);
});

it('sends a range of days with its blanks, and saves only what is filled in', () => {
  const controls = {
    ...newControls(),
    getCourseGroup: [3, 8],
    lastAccessDate: { from: '2021-03-05', to: '2021-03-19' },
    courseStatus: 'Yes',
  };
  const { userFilter, ...criteria } = courseCriteria(controls, 0);
  // The single days keep a blank on the side where the range's dash would stand: after the first,
  // before the last.
  expect(criteria).toMatchObject({
    LearningInterventionGroupID: '3,8',
    FromAccessDate: '05/03/2021 ',
    ToAccessDate: ' 19/03/2021',
    CourseStatus: 'Yes',
  });
  const saved = userFilter.userFilterFiled.map((one) => [one.filedName, one.filedValue]);
  // The groups are saved twice, as joined text and as a list of ids. Controls left empty, such as
  // the courses, don't appear at all.
  expect(saved).toEqual([
    ['CourseGroup', '3,8'],
    ['getCourseGroup', [3, 8]],
    ['lastAccessDate', '05/03/2021 - 19/03/2021'],
    ['history', 'Normal'],
    ['courseStatus', 'Yes'],
    ['userCompletiontatus', 'All'],
    ['catalogue', 'All'],
    ['courseLevel', 'All'],
    ['courseDetail', 'All'],
  ]);
});
