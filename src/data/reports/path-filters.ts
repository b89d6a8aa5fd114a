/*
 * Turns the filter rows and lists of a learning path report into the two groups of fields that its
 * form shows. Rows for what is learnt are matched by name with a table built from the same reply,
 * while rows for records get no table and offer their own entries by key.
 */
import {
  entriesIn,
  type FieldList,
  type FieldOptions,
  recordRows,
  type ReportFilters,
  rowsFor,
  withoutTypes,
} from './report-fields';
import { ReportFilterUtil } from './report-filter-util';
import type { ReportService } from './report.service';

type PathLists = Awaited<ReturnType<ReportService['asyncLPApi']>>;

const included = 'LI INCLUDED IN LEARNING PATH';

/**
 * By what learning paths, and what people have done of them, can be narrowed. Requests tell the keys
 * of what drop-downs on paths offer unless they want the labels.
 */
export function filtersOfPaths(
  lists: PathLists,
  { choices = 'key' }: Pick<FieldOptions, 'choices'> = {},
): ReportFilters | undefined {
  const rows = lists.LPReportFilter;
  if (!rows.length) return undefined;
  // Multiselect rows go before the table is consulted, so a list there can't bring them back.
  const own = withoutTypes(rowsFor('LI', rows), 'multiselect');
  return {
    learning: ReportFilterUtil.dynamicFieldsCreate(own, pathLists(lists), { choices }),
    records: ReportFilterUtil.dynamicFieldsCreate(recordRows(rows), {}, { others: 'key' }),
  };
}

function pathLists(lists: PathLists): Readonly<Record<string, FieldList>> {
  // These kinds have no list beside the rows, so the table reads them from the row's own JSON; a
  // missing row gives no entries.
  const kinds = lists.LPReportFilter.find(
    ({ FilterName }) => FilterName?.toUpperCase() === included,
  );
  return {
    'LEARNING PATH TOPIC': {
      entries: lists.LPTopic,
      text: 'name',
      id: 'topicID',
      parent: 'parentID',
      isLeftOut: true,
    },
    [included]: {
      entries: entriesIn(kinds?.FilterValue),
      text: 'label',
      id: 'key',
    },
    'LI GROUP': {
      entries: lists.LPInterventionGroup,
      text: 'name',
      id: 'learningInterventionGroupID',
      isLeftOut: true,
    },
    'USER FEEDBACK': {
      entries: lists.Feedback.filter(
        ({ typeName }) => typeName?.toUpperCase() === 'USER FEEDBACK ON LEARNINGPATH',
      ),
      text: 'name',
      id: 'feedbackID',
    },
  };
}
