/*
 * Builds the filter fields of course reports from lists that the report service has loaded, and
 * holds two settings for others to use. The rows of ReportFilter are taken apart into LI and
 * TRANSACTION, and some field types are left out of each before the fields are created. Learning
 * fields draw their entries from a table by label; fields on records get an empty table and only
 * their first choices.
 */
import type { FeedbackEntry } from '#protocol/reports/filter-lists';
import {
  entriesIn,
  type FieldList,
  type FieldOptions,
  type ReportFilters,
  rowsFor,
  withoutTypes,
} from './report-fields';
import { ReportFilterUtil } from './report-filter-util';
import type { ReportService } from './report.service';

type CourseLists = Awaited<ReturnType<ReportService['asyncApi']>>;

/** What lists show of users that somebody else sees in other columns, or not at all. */
export const unseenOfCourses = [
  'Ref_User_ID',
  'FirstName',
  'LastName',
  'MiddleName',
  'Salutation',
  'courseOrganizationReport',
  'Ref_Course_ID',
  'CourseID',
  'courseIndividualReport',
  'userMasters',
  'courseMandatoryReport',
  'courseFeedbackReport',
];

/** Drop-downs on records begin with these. */
export const ofRecords: FieldOptions = { first: { '*': 'All', 'View Mode': 'Normal' } };

/** By what courses, and what people have done of them, can be narrowed. */
export function filtersOfCourses(lists: CourseLists): ReportFilters | undefined {
  // Without filter rows there are no groups at all, and callers get undefined.
  if (!lists.ReportFilter.length) return undefined;
  const ranges = ['Course Duration'];
  return {
    learning: ReportFilterUtil.dynamicFieldsCreate(
      withoutTypes(rowsFor('LI', lists.ReportFilter), 'multiselect'),
      courseLists(lists),
      { ranges },
    ),
    records: ReportFilterUtil.dynamicFieldsCreate(
      withoutTypes(rowsFor('TRANSACTION', lists.ReportFilter), 'treeview', 'multiselect'),
      {},
      ofRecords,
    ),
  };
}

/**
 * Only reads the lists: filtering and flattening make new arrays, so the loaded ones stay as they
 * came.
 */
function courseLists({
  Topic,
  Course,
  Feedback,
  CourseCategory,
  Competency,
  SwitchOptions,
  LIGroup,
}: CourseLists): Readonly<Record<string, FieldList>> {
  // A competency without a proficiency list adds nothing to Proficiency below, and one with two
  // adds two entries. Each carries the code and name of its competency, which the nested entry is
  // not required to have itself.
  const { competency, competencyType } = Competency;
  // Both feedback fields share one mixed list that is parted here by typeName; an entry of another
  // type shows up in neither.
  const feedback = (kind: FeedbackEntry['typeName']): FieldList => ({
    entries: Feedback.filter(({ typeName }) => typeName === kind),
    text: 'name',
    id: 'feedbackID',
  });
  // Languages are read from the first element of SwitchOptions alone. If that list is empty,
  // entriesIn is given undefined, so it has to go on accepting that.
  return {
    'Course Topic': {
      entries: Topic,
      text: 'name',
      id: 'topicID',
      parent: 'parentID',
      narrows: 'RefCourseIDs',
    },
    'Course Name': { entries: Course, text: 'courseName', id: 'ref_CourseID' },
    Category: { entries: CourseCategory, text: 'name', id: 'categoryID' },
    'LI Group': { entries: LIGroup, text: 'name', id: 'learningInterventionGroupID' },
    'Competency Type': {
      entries: competencyType,
      text: 'competencyTypeName',
      id: 'competencyTypeCode',
      narrows: 'Competency',
    },
    'Competency Name': {
      entries: competency,
      text: 'competencyName',
      id: 'competencyCode',
      narrows: 'Proficiency',
    },
    Proficiency: {
      entries: competency.flatMap(({ proficiency = [], competencyCode, competencyName }) =>
        proficiency.map((one) => ({ ...one, competencyCode, competencyName })),
      ),
      text: 'proficiencyName',
      id: 'proficiencyCode',
    },
    'Course Language': {
      entries: entriesIn(SwitchOptions[0]?.LanguageOptions),
      text: 'Language_Name',
      id: 'Ref_Language_ID',
    },
    'User Feedback': feedback('User Feedback On Course'),
    'Manager Feedback': feedback('Manager Feedback On User For Course'),
  };
}
