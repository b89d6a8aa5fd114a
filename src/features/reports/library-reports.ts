/*
 * Describes the two library reports, by individual and by organisation, as plans that spread one
 * shared base and add a title and a report name. When a plan loads its filters, that name goes to
 * the server with the module code. The rows that come back are split into a block of learning
 * filters and a block of record filters.
 */
import { inCapitals, rowsFor, withoutTypes } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import type { ReportPlan } from '#ui/report-frame/report-plan';
import { unseen } from './user-columns';

/**
 * Spread first in both plans, so a key written after it would win. `Partial` lets the title and
 * report name be absent here.
 */
const onDocuments = {
  moduleCode: 'LIBRARY',
  api: 'LibraryReports',
  deleteColumn: [
    ...unseen,
    'learningPathIndividualReport',
    'learningPathSummaryReport',
    'learningPathOrganizationReport',
  ],
  isPlain: true,
  users: 'USERFILTERS',
  learning: { title: 'LIBRARYLIDETAILS' },
  records: { title: 'LIBRARYTRANSACTIONALDETAILS' },
  action: { gives: 'mail', button: 'SENDREPORT', keys: () => ({ ReportType: 'Document' }) },
  load: async (service, domainID, { moduleCode, reportName }) => {
    const lists = await service.libraryreport(domainID, moduleCode, reportName);
    const rows = withoutTypes(inCapitals(lists.reportFilter), 'multiselect');
    const known = {
      Topic: { entries: lists.topicListData, text: 'name', id: 'topicID', parent: 'parentID' },
      Language: { entries: lists.languageListData, text: 'name', id: 'languageID' },
      Format: { entries: lists.docformat, text: 'Doc_Type', id: 'Ref_DocType_ID' },
    };
    // Only the learning block gets the three lists; the record block is built from its rows alone.
    return {
      learning: ReportFilterUtil.dynamicFieldsCreate(rowsFor('LI', rows), known, {
        others: 'none',
      }),
      records: ReportFilterUtil.dynamicFieldsCreate(
        rowsFor('TRANSACTION', rows),
        {},
        { others: 'none' },
      ),
    };
  },
} as const satisfies Partial<ReportPlan>;

export const individual: ReportPlan = {
  ...onDocuments,
  title: 'LIBRARYINDIVIDUALREPORT',
  reportName: 'LIBRARYINDIVIDUALREPORT',
};

export const organisation: ReportPlan = {
  ...onDocuments,
  title: 'LIBRARYORGANIZATIONREPORT',
  reportName: 'LIBRARYORGANIZATIONREPORT',
};
