import type { FlatReportFilter } from '#data/reports/report-filter-util';

/** How a filter's value is sent: as it is, as text, which may be empty, or as a whole number. */
type Rule = 'held' | 'text' | 'number';

/** The members of the request in their order. Those without a rule always have this value. */
const members = {
  TrainingRequestedDateTime: [''],
  TrainingName: 'held',
  PrePostAssessment: 'held',
  SelectAssessment: 'held',
  TrainingType: 'held',
  TrainingStartDate: 'held',
  TrainingEndDate: 'held',
  TrainingSessionFrom: 'number',
  TrainingSessionTo: 'number',
  maxSessionCount: [0],
  BatchName: 'text',
  BatchIds: 'held',
  TrainingCategory: 'held',
  BatchLevel: 'held',
  Language: 'held',
  TrainerName: 'text',
  VenueDetails: 'held',
  DocAssignedTo: 'held',
  LibraryDoc: 'held',
  GeneralDoc: [''],
  TrainingStatus: 'held',
  UserFeedback: 'held',
  ManagerFeedback: 'held',
  TrainerFeedback: 'held',
  UserAcceptanceRange: 'held',
  EnrolRange: 'held',
  NominationRange: 'held',
  Agenda: 'text',
  MDFrom: 'number',
  MDTo: 'number',
  IsMandatory: [''],
  TrainingBatchtype: [''],
  Assignedtouser: [''],
  TrainingAcceptanceStatus: [''],
  Feedbackgiven: [''],
  feedbackType: [''],
} as const satisfies Readonly<Record<string, Rule | readonly [number | string]>>;

/** Filters that aren't part of the request. */
export const unusedFilters = Object.entries(members).flatMap(([name, rule]) =>
  typeof rule === 'string' ? [] : name,
);

export type TrainingBatchFilterRequest = { readonly DomainID: number } & {
  readonly [Member in keyof typeof members]?: unknown;
};

/** The search request for the values of the filters. */
export function batchFilterRequest(
  DomainID: number,
  chosen: FlatReportFilter,
): TrainingBatchFilterRequest {
  const sent = Object.entries(members).map(([name, rule]) => {
    const value = chosen[name];
    if (typeof rule !== 'string') return [name, rule[0]];
    if (rule === 'number') return [name, value === '' ? 0 : parseInt(String(value))];
    return [name, rule === 'text' ? (value ?? '') : value];
  });
  return { DomainID, ...(Object.fromEntries(sent) as object) };
}
