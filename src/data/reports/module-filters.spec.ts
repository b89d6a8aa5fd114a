/*
 * Checks which fields the filter builders for assessments, learning paths and courses make of a
 * report's filter rows and the lists sent with them. Each test builds rows in the server's shape,
 * passes them with small or empty lists, and compares a short form of the learning fields and of
 * the record fields with what is expected. The helpers and the list of groups are only read, so
 * the order of the tests doesn't matter.
 */
import type { ReportFilterRow } from '#protocol/reports/paths';
import { filtersOfAssessments } from './assessment-filters';
import { filtersOfCourses } from './course-filters';
import { filtersOfPaths } from './path-filters';
import type { ReportField } from './report-fields';

/**
 * Without choices the value is "" rather than "[]". Each choice gets a key unlike its label, k0
 * for Pre and k1 for Post, so an expected id shows which of the two a request would tell.
 */
function row(
  FilterUseBy: string,
  FilterType: string,
  FilterName: string,
  choices: readonly string[] = [],
): ReportFilterRow {
  const items = choices.map((label, i) => ({ key: `k${i}`, label }));
  return {
    FilterUseBy,
    FilterType,
    FilterName,
    FilterKey: FilterName.replaceAll(' ', ''),
    FilterID: 0,
    FilterValue: items.length ? JSON.stringify(items) : '',
    Placeholder: null,
    Sequence: 0,
  };
}

/**
 * Shortens a field to its label, its ids and either the field it narrows or its first value. An
 * entry with a parent reads "2<1", which is 2 below 1.
 */
const shown = (fields: readonly ReportField[] = []) =>
  fields.map(({ data, label, narrows, value }) => [
    label,
    data.map(({ id, parent = '' }) => id + (parent && `<${parent}`)).join(),
    narrows?.field ?? value ?? '',
  ]);
const groups = [{ learningInterventionGroupID: 5, name: 'First week' }];

it('offers of assessments what their own lists hold, whatever case the names have', () => {
  const filters = filtersOfAssessments({
    AssessmentReportFilter: [
      row('li', 'treeview', 'Assessment Topic'),
      row('LI', 'inputlist', 'Assessment Name'),
      row('LI', 'treeview', 'Question Category'),
      row('LI', 'multiselect', 'LI Group'),
      row('LI', 'inputlist', 'Competency Type'),
      row('LI', 'inputlist', 'Proficiency'),
      row('LI', 'dropdown', 'Assessment Sequence', ['Pre', 'Post']),
      row('LI', 'inputlist', 'Shift', ['Day', 'Night']),
      row('TRANSACTION', 'dropdown', 'View Mode', ['Normal', 'History']),
      { ...row('TRANSACTION', 'text', 'Score'), FilterName: '' },
      row('USER', 'text', 'User code'),
    ],
    AssessmentTopic: [],
    AssessmentInterventionGroup: groups,
    Competency: {
      competencyType: [{ competencyTypeCode: 'T', competencyTypeName: 'Quay' }],
      competency: [
        {
          competencyCode: 'C',
          competencyName: 'Lifting',
          competencyTypeCode: 'T',
          proficiency: [{ proficiencyCode: 'P', proficiencyName: 'Knows' }],
        },
      ],
    },
    AssessmentName: [{ assessmentID: 61, name: 'Signals' }],
    QuestionCategory: [
      { categoryID: 1, name: 'Fire', parent_ID: 0 },
      { categoryID: 2, name: 'Foam', parent_ID: 1 },
    ],
    QuestionBankName: [],
    QuestionComplexityLevel: [],
  });
  // The topic row has an empty list and gives no field. Parent 0 counts as none, so category 1
  // stands at the top and 2 below it. "Both" isn't among the row's own choices and is put before
  // them.
  expect(shown(filters?.learning)).toEqual([
    ['Assessment Name', '61', ''],
    ['Question Category', '1,2<1', ''],
    ['LI Group', '5', ''],
    ['Competency Type', 'T', 'Competency'],
    ['Proficiency', 'P', ''],
    ['Assessment Sequence', 'Both,Pre,Post', 'Both'],
    ['Shift', 'Day,Night', ''],
  ]);
  // Normal is already a choice and isn't added twice. The row without a name and the one for users
  // give no record field.
  expect(shown(filters?.records)).toEqual([['View Mode', 'Normal,History', 'Normal']]);
});

it('lists groups of learning paths without any topic, and tells modules by their keys', () => {
  const filters = filtersOfPaths({
    LPReportFilter: [
      row('LI', 'inputlist', 'LI Included In Learning Path', ['Courses', 'Trainings']),
      row('LI', 'inputlist', 'LI Group'),
      row('LI', 'inputlist', 'User Feedback'),
      row('LI', 'inputlist', 'Shift', ['Day']),
      row('TRANSACTION', 'inputlist', 'Status', ['Completed']),
    ],
    LPTopic: [],
    LPInterventionGroup: groups,
    Feedback: [
      { feedbackID: 4, name: 'After it', typeName: 'User Feedback On LearningPath' },
      { feedbackID: 1, name: 'Course', typeName: 'User Feedback On Course' },
    ],
  });
  // Shift has no list in the table and falls back to the row's labels, hence Day rather than k0.
  // Feedback 1 is about courses and drops out.
  expect(shown(filters?.learning)).toEqual([
    ['LI Included In Learning Path', 'k0,k1', ''],
    ['LI Group', '5', ''],
    ['User Feedback', '4', ''],
    ['Shift', 'Day', ''],
  ]);
  // Lists among the records tell keys, so Completed appears as k0.
  expect(shown(filters?.records)).toEqual([['Status', 'k0', '']]);
});

it('draws only the kinds of lists that reports on courses know', () => {
  const filters = filtersOfCourses({
    ReportFilter: [
      row('LI', 'inputlist', 'Course Type', ['Video Course']),
      row('LI', 'multiselect', 'LI Group'),
      row('TRANSACTION', 'inputlist', 'Course Status', ['Completed']),
      row('TRANSACTION', 'treeview', 'Topic', ['Quay']),
      row('TRANSACTION', 'multiselect', 'Shift', ['Day']),
    ],
    Topic: [],
    Course: [],
    Feedback: [],
    CourseCategory: [],
    Competency: { competency: [], competencyType: [] },
    SwitchOptions: [],
    LIGroup: groups,
  });
  // The group list has an entry, yet its multiselect row gives no field here.
  expect(shown(filters?.learning)).toEqual([['Course Type', 'Video Course', '']]);
  expect(shown(filters?.records)).toEqual([['Course Status', 'Completed', '']]);
});
