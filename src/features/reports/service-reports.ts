/*
 * Describes the reports on sign-ins, support and on-the-job forms as plans for the report frame.
 * Each plan's `load` asks the service for filter definitions and turns the "LI" rows into fields
 * for the learning block, leaving the records block empty. Sign-ins and support share their
 * loading and are mailed, whereas the on-the-job report gives rows, which `rowsOf` takes out of
 * the reply.
 */
import { inCapitals, rowsFor, withoutTypes } from '#data/reports/report-fields';
import { type ReportRow, ReportFilterUtil } from '#data/reports/report-filter-util';
import type { ReportPlan } from '#ui/report-frame/report-plan';
import { unseen } from './user-columns';

/**
 * The options for filters of these reports: drop-downs are empty at first, and lists are left out.
 */
const simple = { first: {}, others: 'none' } as const;

/**
 * Plans spread this first, so a key that a plan sets itself wins over the shared one.
 */
const onService = {
  action: { gives: 'mail' },
  load: async (service, domainID, { moduleCode, reportName }) => {
    const { reportFilter } = await service.asyncIMSApi(domainID, moduleCode, reportName);
    // Without any filter definitions the result is undefined, not a block with no fields.
    if (!reportFilter.length) return undefined;
    return {
      learning: ReportFilterUtil.dynamicFieldsCreate(rowsFor('LI', reportFilter), {}, simple),
      records: [],
    };
  },
} as const satisfies Partial<ReportPlan>;

export const signIns: ReportPlan = {
  ...onService,
  title: 'REPORT_SIGN_INS',
  moduleCode: 'LOGIN',
  reportName: 'LOGINHISTORYREPORT',
  api: 'LoginHistoryReports',
  deleteColumn: [...unseen, 'Report-loginHistoryReports'],
  learning: { title: 'REPORT_OF_SIGN_INS' },
};

export const support: ReportPlan = {
  ...onService,
  title: 'REPORT_SUPPORT',
  moduleCode: 'IMSREPORT',
  reportName: 'IMSGENERALREPORT',
  api: 'IMSGeneralReport',
  deleteColumn: [...unseen, 'Report-IMSReport'],
  learning: { title: 'REPORT_OF_SUPPORT' },
};

export const onTheJob: ReportPlan = {
  title: 'REPORT_ON_THE_JOB',
  moduleCode: 'OJT',
  reportName: 'OJTINDIVIDUALREPORT',
  api: 'OJTIndivisualReport',
  deleteColumn: [
    ...unseen,
    'learningPathIndividualReport',
    'learningPathSummaryReport',
    'learningPathOrganizationReport',
  ],
  hiddenInRows: [
    ...unseen,
    ...['Active', 'DateOfJoining', 'UserCode', 'UserEmail', 'UserType', 'AssignmentType'],
    ...['DocumentFormat', 'DocumentID', 'Ref_Document_ID', 'ViewOrDownloadCount'],
    ...['libraryIndividualReport', 'libraryOrganizationReport'],
  ],
  xlsFileName: 'OJTIndividualReport',
  offers: ['choose', 'clear'],
  isPlain: true,
  learning: { title: 'REPORT_OF_FORMS' },
  action: { gives: 'rows', button: 'Preview', keys: () => ({ ReportType: 'Normal' }) },
  // A null reply, or one without this list, counts as no rows.
  rowsOf: (reply) =>
    (reply as { OJTIndivisualReport?: readonly ReportRow[] } | null)?.OJTIndivisualReport ?? [],
  load: async (service, domainID, { moduleCode, reportName }) => {
    const { ojtOBPF, reportFilter } = await service.ojtreport(domainID, moduleCode, reportName);
    // The choices for this filter come with the same reply as the definitions: `FormName` is the
    // text, `FormCode` the id.
    const forms = { 'OBPF Name': { entries: ojtOBPF, text: 'FormName', id: 'FormCode' } };
    // Trees and multi-selects are dropped before fields are made.
    const rows = withoutTypes(inCapitals(reportFilter), 'treeview', 'multiselect');
    return {
      learning: ReportFilterUtil.dynamicFieldsCreate(rowsFor('LI', rows), forms, simple),
      records: [],
    };
  },
};
