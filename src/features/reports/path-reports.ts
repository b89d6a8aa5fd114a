/*
 * Plans for four reports on learning paths, all spread from one base. Three are found by the word
 * in their address, load their filters through the same request and carry the button for the whole
 * report in both filter blocks. The fourth, on reference documents, stands alone: it has its own
 * API and loader, and a single action for the plan instead of one in each block.
 */
import { filtersOfPaths } from '#data/reports/path-filters';
import { recordRows, rowsFor, withoutTypes } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import type { ReportAction, ReportPlan } from '#ui/report-frame/report-plan';
import { unseen } from './user-columns';

const wholeReport: ReportAction = {
  gives: 'mail',
  button: 'Preview',
  hint: 'REPORT_MAILS_ALL',
  // The server gets the audience and search keys as empty strings, not as missing keys.
  keys: (Ref_Domain_ID) => ({
    Ref_Domain_ID,
    ReportType: 'Normal',
    AudienceIDs: '',
    LPSearchBy: '',
    LPSearchValue: '',
  }),
};

const onPaths = {
  moduleCode: 'LEARNINGPATH',
  api: 'LearningPathReports',
  deleteColumn: [
    ...unseen,
    'learningPathIndividualReport',
    'learningPathSummaryReport',
    'learningPathOrganizationReport',
  ],
  offers: ['choose', 'clear', 'save'],
  isPlain: true,
  isUserLast: true,
  learning: { title: 'REPORT_PATHS', actions: [wholeReport] },
  records: { title: 'REPORT_RECORDS', actions: [wholeReport] },
  // The module code and report name are taken from the plan that is passed in, so this one loader
  // serves each report that spreads the base.
  load: async (service, domainID, { moduleCode, reportName }) => {
    const lists = await service.asyncLPApi(domainID, moduleCode, reportName);
    return filtersOfPaths(lists, { choices: 'label' });
  },
} as const satisfies Partial<ReportPlan>;

/** The reports by the word in their address. */
export const byName: Readonly<Record<string, ReportPlan>> = {
  LPINDIVIDUAL: {
    ...onPaths,
    title: 'REPORT_PATHS_INDIVIDUAL',
    reportName: 'LEARNINGPATHINDIVIDUALREPORT',
  },
  LPSUMMARY: {
    ...onPaths,
    title: 'REPORT_PATHS_SUMMARY',
    reportName: 'LEARNINGPATHSUMMARYREPORT',
  },
  LPORG: {
    ...onPaths,
    title: 'REPORT_PATHS_ORGANISATION',
    reportName: 'LEARNINGPATHORGREPORT',
  },
};

/**
 * Spreading doesn't merge nested objects: `learning` and `records` are replaced whole, and so lose
 * the base's button for the whole report. What isn't named here, such as the removed columns,
 * stays as in the base.
 */
export const referenceDocuments: ReportPlan = {
  ...onPaths,
  title: 'REPORT_REFERENCE_DOCUMENTS',
  reportName: 'LEARNINGPATHREFERENCEREPORT',
  api: 'LPReferenceReport',
  offers: ['choose', 'clear'],
  learning: { title: 'REPORT_PATHS' },
  records: { title: 'REPORT_RECORDS' },
  action: {
    gives: 'mail',
    button: 'Preview',
    keys: (Ref_Domain_ID) => ({
      Ref_Domain_ID,
      AudienceIDs: '',
      UserFieldCode: '',
      UserFieldValue: '',
      LearningPathIDs: '',
      DocumentIDs: '',
    }),
    isUntyped: true,
  },
  load: async (service, domainID, { moduleCode, reportName }) => {
    const { LPReportFilter: rows } = await service.asyncLPRefDocApi(
      domainID,
      moduleCode,
      reportName,
    );
    // Without rows there are no filters to build, and undefined says so instead of two empty
    // blocks.
    if (!rows.length) return undefined;
    return {
      learning: ReportFilterUtil.dynamicFieldsCreate(
        withoutTypes(rowsFor('LI', rows), 'multiselect'),
      ),
      records: ReportFilterUtil.dynamicFieldsCreate(recordRows(rows), {}, { others: 'key' }),
    };
  },
};
