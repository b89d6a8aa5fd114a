/*
 * Three report plans on assessments are built here from one shared object, and differ in the
 * columns they drop, the blocks they offer and the options for their filters. Each spreads the
 * shared object first, so a field written after the spread replaces the shared one. Their `load`
 * functions ask the given service for the lists and turn the reply into filters.
 */
import { filtersOfAssessments } from '#data/reports/assessment-filters';
import type { ReportAction, ReportPlan } from '#ui/report-frame/report-plan';
import { unseen } from './user-columns';

const wholeReport: ReportAction = { gives: 'mail', hint: 'REPORT_MAILS_ALL' };

const onAssessments = {
  moduleCode: 'ASSESSMENT',
  api: 'AssessmentReports',
  deleteColumn: [
    ...unseen,
    'assessmentIndividualReport',
    'assessmentQuestionAttemptReport',
    'assessmentOrganizationReport',
  ],
  learning: { title: 'REPORT_ASSESSMENTS', actions: [wholeReport] },
  records: { title: 'REPORT_RECORDS', actions: [wholeReport] },
  action: { gives: 'mail' },
} as const satisfies Partial<ReportPlan>;

export const individual: ReportPlan = {
  ...onAssessments,
  title: 'REPORT_ASSESSMENT_INDIVIDUAL',
  reportName: 'ASSESSMENTINDIVIDUALREPORT',
  // Of the three plans, this one alone sets `topicsNarrow` and leaves out `others: 'key'`.
  load: async (service, domainID, { moduleCode, reportName }) =>
    filtersOfAssessments(await service.asyncAssessmentApi(domainID, moduleCode, reportName), {
      topicsNarrow: true,
    }),
};

/**
 * A `deleteColumn` set after the spread replaces the shared list, so the shared columns are spread
 * into it again. `records: undefined` takes the shared block away.
 */
export const organisation: ReportPlan = {
  ...onAssessments,
  title: 'REPORT_ASSESSMENT_ORGANISATION',
  reportName: 'ASSESSMENTORGANIZATIONREPORT',
  deleteColumn: [...onAssessments.deleteColumn, 'AssessmentMandatory'],
  load: withAllAssessments,
  learning: { title: 'REPORT_ASSESSMENTS', actions: [{ gives: 'mail' }] },
  records: undefined,
};

export const questionWise: ReportPlan = {
  ...onAssessments,
  title: 'REPORT_QUESTIONS',
  reportName: 'ASSESSMENTQUESTIONATTEMPTREPORT',
  load: withAllAssessments,
};

/**
 * The filters of reports that offer all assessments, whichever topics are ticked, and send the keys
 * of ticked records.
 */
async function withAllAssessments(
  ...[service, domainID, { moduleCode, reportName }]: Parameters<ReportPlan['load']>
): ReturnType<ReportPlan['load']> {
  const lists = await service.asyncAssessmentApi(domainID, moduleCode, reportName);
  return filtersOfAssessments(lists, { others: 'key' });
}
