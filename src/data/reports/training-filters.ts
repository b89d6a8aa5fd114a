/*
 * Turns the lists loaded by `asyncTrainingApi` into two groups of filter fields, one for trainings
 * and one for people's records of them. The filter rows are first split by `rowsFor`, then
 * `dynamicFieldsCreate` joins each part with the lists its fields may offer. Most lists come from
 * the server's replies, but two are read from the filter rows themselves by `keysIn`.
 */
import {
  entriesIn,
  type FieldList,
  type FieldOptions,
  type ReportFilters,
  rowsFor,
} from './report-fields';
import { ReportFilterUtil } from './report-filter-util';
import type { ReportService } from './report.service';

type TrainingLists = Awaited<ReturnType<ReportService['asyncTrainingApi']>>;

/**
 * Used both as the list's name and to find its row, so the two can't drift apart.
 */
const acceptance = 'Training Acceptance Status';
const ofTrainings: FieldOptions = { others: 'empty' };
const ofRecords: FieldOptions = { others: 'none' };

/** By what trainings, and what people have done of them, can be narrowed. */
export function filtersOfTrainings(lists: TrainingLists): ReportFilters | undefined {
  // Without filter rows the result is undefined rather than two empty groups, and callers must
  // allow for that.
  const rows = lists.reportFilter;
  if (!rows.length) return undefined;
  const own = rowsFor('LI', rows);
  const records = rowsFor('TRANSACTION', rows);
  return {
    learning: ReportFilterUtil.dynamicFieldsCreate(own, trainingLists(lists, own), ofTrainings),
    records: ReportFilterUtil.dynamicFieldsCreate(
      records,
      { [acceptance]: keysIn(records, acceptance) },
      ofRecords,
    ),
  };
}

/** The entries that the filter row of this name itself offers, by their keys. */
function keysIn(rows: ReturnType<typeof rowsFor>, name: string): FieldList {
  // A missing row leaves the text undefined, which `entriesIn` is given as it is.
  const text = rows.find(({ FilterName }) => FilterName === name)?.FilterValue;
  return { entries: entriesIn(text), text: 'key', id: 'key' };
}

function trainingLists(
  lists: TrainingLists,
  rows: ReturnType<typeof rowsFor>,
): Readonly<Record<string, FieldList>> {
  // The type must match to the letter; feedback of any other type appears in none of the three
  // lists.
  const feedback = (type: string): FieldList => ({
    entries: lists.feedbackList.filter(({ typeName }) => typeName === type),
    text: 'name',
    id: 'feedbackID',
  });
  // A venue comes once for each booked session.
  const known = new Set<number>();
  // `add` returns the set, which is truthy, so an id passes at first sight only: 4, 7, 4 leaves
  // the venues 4 and 7.
  const venues = lists.venueListDetails.filter(
    ({ venueDetailID: id }) => !known.has(id) && known.add(id),
  );
  return {
    'Training Name': { entries: lists.trainingListData, text: 'name', id: 'trainingID' },
    'Training Category': { entries: lists.categoryListData, text: 'name', id: 'categoryID' },
    Language: { entries: lists.languageListData, text: 'name', id: 'languageID' },
    'Venue Details': { entries: venues, text: 'name', id: 'venueDetailID' },
    Library_Doc: { entries: lists.documentList, text: 'Document_Name', id: 'Ref_Document_ID' },
    'Training Status': keysIn(rows, 'Training Status'),
    'User Feedback': feedback('User Feedback On Training'),
    'Manager Feedback': feedback('Manager Feedback On User For Training'),
    'Trainer Feedback': feedback('Trainer Feedback On Trainee'),
    'Select Assessment': { entries: lists.assessmentList, text: 'name', id: 'assessmentID' },
  };
}
