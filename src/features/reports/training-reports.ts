/*
 * Holds the plans for the individual and feedback reports on trainings. Both spread `onTrainings`,
 * which has the shared actions and the loading of filters, and add their title, report name and
 * operation. `byType` offers them under the word in the address, in capitals, because the route
 * converts that word before it looks it up.
 */
import { inCapitals, withoutTypes } from '#data/reports/report-fields';
import { filtersOfTrainings } from '#data/reports/training-filters';
import type { ReportAction, ReportPlan } from '#ui/report-frame/report-plan';
import { unseen } from './user-columns';

const wholeReport: ReportAction = {
  gives: 'mail',
  hint: 'REPORT_MAILS_ALL',
  // Called with the domain's id, which is sent under the parameter's own name.
  keys: (Ref_Domain_ID) => ({
    Ref_Domain_ID,
    feedbackType: 'User',
    AudienceIDs: '',
    ReportType: 'Normal',
  }),
};

const place = ['TMSIndividualReportModule', 'TMSIndividualReportComponent'] as const;

const onTrainings = {
  moduleCode: 'TRAINING',
  deleteColumn: [...unseen, 'IndividualReport', 'TMSFeedbackReport'],
  logged: { filters: [...place, 'getLIFilters'], request: [...place, 'getGridData'] },
  offers: ['clear', 'save'],
  isPlain: true,
  isUserLast: true,
  learning: { title: 'REPORT_TRAININGS', actions: [wholeReport] },
  records: { title: 'REPORT_RECORDS', actions: [wholeReport] },
  load: async (service, domainID, { moduleCode, reportName }) => {
    const lists = await service.asyncTrainingApi(domainID, moduleCode, reportName);
    const rows = inCapitals(lists.reportFilter);
    // Trees and multi-selects are removed before the filters are built.
    const reportFilter = withoutTypes(rows, 'treeview', 'multiselect');
    // `reportFilter` stands after the spread so that the reduced rows replace those in `lists`;
    // the other lists pass through unchanged.
    return filtersOfTrainings({ ...lists, reportFilter });
  },
} as const satisfies Partial<ReportPlan>;

/**
 * Exported by itself because the route also uses it as the default for unknown words.
 */
export const individual: ReportPlan = {
  ...onTrainings,
  title: 'REPORT_TRAINING_INDIVIDUAL',
  reportName: 'CLASSROOMTRAININGINDIVIDUALREPORT',
  api: 'TMSIndividualReport',
};

const feedback: ReportPlan = {
  ...onTrainings,
  title: 'REPORT_TRAINING_FEEDBACK',
  reportName: 'CLASSROOMTRAININGFEEDBACKREPORT',
  api: 'TMSFeedbackReport',
};

/** The reports by the word in their address. */
export const byType: Readonly<Record<string, ReportPlan>> = {
  TMSINDIVIDUAL: individual,
  TMSFEEDBACK: feedback,
};
