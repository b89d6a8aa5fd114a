/** The records of a batch as a user sees it in one of his roles. */

type Id = number | string;

/** Further texts for participants, by the names of their fields in the batch's record. */
export const agendaTexts = [
  'agenda',
  'pre_requisistes',
  'trainingEquipment',
  'other',
  'travel',
  'hotel',
  'siteToVisit',
  'shoppingFacilities',
] as const;

export type AgendaTexts = Readonly<Partial<Record<(typeof agendaTexts)[number], string>>>;

export interface AgendaHeaderRow extends AgendaTexts {
  readonly BatchID: Id;
  readonly TrainingName: string;
  readonly Description?: string;
  readonly Venue?: string;
  /** The answer of the user who asks, and his manager's. */
  readonly UserStatus?: string;
  readonly ManagerStatus?: string;
  /** Whether the feedback opens after "FULL" or "PARTIAL" attendance. */
  readonly FeedBackAvailableOn?: string;
  /** The feedback form; 0 for none. */
  readonly FF_ID?: Id;
  readonly Seats?: Id;
  readonly SeatsTaken?: Id;
}

export interface AgendaSession {
  readonly TimingID: Id;
  readonly SessionName?: string;
  /** "2026-03-09" */
  readonly StartDate?: string;
  /** The last day; missing for a session that ends on the day it starts. */
  readonly EndDate?: string;
  /** "09:00 – 16:00" */
  readonly SessionTime?: string;
  readonly Venue?: string;
  /** "Present", "EquivalentAttended" or another word. */
  readonly UserAttendance?: string;
}

export interface AgendaTrainer {
  readonly TrainerName?: string;
  readonly EmailID?: string;
}

export interface AgendaAssessment {
  /** The session's id; 0 for the whole batch. */
  readonly TimingID: Id;
  readonly TopicID: Id;
  readonly AssessmentID: Id;
  readonly AssessmentName?: string;
  readonly AssessmentStatus?: string;
}

export interface AgendaDocument {
  readonly DocumentName?: string;
  /** The address, which may lack "https:". */
  readonly DocumentPath?: string;
  /** Who gets it: "User" for learners, anything else for trainers. */
  readonly UserOrTrainer?: string;
}

export interface AgendaDetails {
  readonly TrainingBatchDetail?: readonly AgendaHeaderRow[] | null;
  readonly Session?: readonly AgendaSession[] | null;
  readonly Trainer?: readonly AgendaTrainer[] | null;
  readonly PreAssess?: readonly AgendaAssessment[] | null;
  readonly PostAssess?: readonly AgendaAssessment[] | null;
  readonly Document?: readonly AgendaDocument[] | null;
}
