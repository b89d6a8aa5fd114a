import { firstValueFrom } from 'rxjs';
import {
  type FieldList,
  type FieldOptions,
  reportFields,
  rowsFor,
} from '#data/reports/report-fields';
import type { ReportService } from '#data/reports/report.service';
import type { FeedbackEntry } from '#protocol/reports/filter-lists';
import type { ReportFilters, ReportPlan } from '#ui/report-frame/report-plan';

/** What lists show of users that somebody else sees in other columns, or not at all. */
const deleteColumn = [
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

const records: FieldOptions = { first: { '*': 'All', 'View Mode': 'Normal' } };

async function courseFilters(
  service: ReportService,
  domainID: number,
  { moduleCode, reportName }: ReportPlan,
): Promise<ReportFilters | undefined> {
  const lists = await service.asyncApi(domainID, moduleCode, reportName);
  if (!lists.ReportFilter.length) return undefined;
  return {
    learning: reportFields(rowsFor('LI', lists.ReportFilter), courseLists(lists), {
      ranges: ['Course Duration'],
    }),
    records: reportFields(rowsFor('TRANSACTION', lists.ReportFilter), {}, records),
  };
}

/** What the lists of a report on courses are made of. */
function courseLists({
  Topic,
  Course,
  Feedback,
  CourseCategory,
  Competency,
  SwitchOptions,
  LIGroup,
}: Awaited<ReturnType<ReportService['asyncApi']>>): Readonly<Record<string, FieldList>> {
  const { competency, competencyType } = Competency;
  const languages = SwitchOptions[0]?.LanguageOptions || '[]';
  const feedback = (kind: FeedbackEntry['typeName']): FieldList => ({
    entries: Feedback.filter(({ typeName }) => typeName === kind),
    text: 'name',
    id: 'feedbackID',
  });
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
      entries: competency.flatMap(({ proficiency = [], competencyCode }) =>
        proficiency.map((one) => ({ ...one, competencyCode })),
      ),
      text: 'proficiencyName',
      id: 'proficiencyCode',
    },
    'Course Language': {
      entries: JSON.parse(languages) as object[],
      text: 'Language_Name',
      id: 'Ref_Language_ID',
    },
    'User Feedback': feedback('User Feedback On Course'),
    'Manager Feedback': feedback('Manager Feedback On User For Course'),
  };
}

const onCourses = {
  moduleCode: 'ELEARN',
  api: 'ElearnReports',
  deleteColumn,
  hiddenInRows: deleteColumn.filter((name) => name !== 'CourseID'),
  xlsFileName: 'CourseIndividual',
  load: courseFilters,
  learning: { title: 'REPORT_COURSES', actions: [{ gives: 'rows' }] },
  records: { title: 'REPORT_RECORDS', actions: [{ gives: 'mail' }], hasPeriod: true },
} as const satisfies Partial<ReportPlan>;

export const individual: ReportPlan = {
  ...onCourses,
  title: 'REPORT_INDIVIDUAL',
  reportName: 'COURSEINDIVIDUALREPORT',
};

export const userFeedback: ReportPlan = {
  ...onCourses,
  title: 'REPORT_USER_FEEDBACK',
  reportName: 'COURSEFEEDBACKREPORT',
};

export const mandatory: ReportPlan = {
  ...onCourses,
  title: 'REPORT_MANDATORY',
  reportName: 'COURSEMANDATORYREPORT',
  hiddenInRows: deleteColumn,
  records: {
    ...onCourses.records,
    actions: [
      {
        gives: 'mail',
        keys: () => ({ ReportType: 'MANDATORY', ReportName: 'COURSEMANDATORYREPORT' }),
      },
      {
        gives: 'file',
        keys: () => ({ ReportType: 'DOWNLOAD', ReportName: 'COURSEMANDATORYREPORT' }),
      },
    ],
  },
};

export const organisation: ReportPlan = {
  ...onCourses,
  title: 'REPORT_ORGANISATION',
  reportName: 'COURSEORGANIZATIONREPORT',
  learning: {
    title: 'REPORT_COURSES',
    actions: [
      {
        gives: 'mail',
        keys: (DomainID) => ({
          DomainID,
          ReportName: 'COURSEORGANIZATIONREPORT',
          ReportType: 'COURSEORGANIZATIONREPORT',
        }),
      },
    ],
  },
  records: undefined,
};

export const couponCodes: ReportPlan = {
  ...onCourses,
  title: 'REPORT_COUPON_CODES',
  moduleCode: 'COUPONCODE',
  reportName: 'COUPONCODEDETAILREPORT',
  api: 'couponCodeReport',
  xlsFileName: 'CouponCodeDetailReport',
  load: async (service, domainID, { moduleCode, reportName }) => {
    const rows = await firstValueFrom(service.getReportFilter(domainID, moduleCode, reportName));
    if (!rows.length) return undefined;
    return {
      learning: reportFields(rowsFor('LI', rows), {}, { others: 'none' }),
      records: reportFields(rowsFor('TRANSACTION', rows), {}, records),
    };
  },
  learning: { title: 'REPORT_COUPONS', actions: [{ gives: 'rows' }] },
};
