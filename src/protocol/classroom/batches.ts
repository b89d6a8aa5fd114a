import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
/** Batches as administrators save them. Days are written 2026-03-09, times 09:00:00. */

type Id = number | null;

/** A trainer's priority and his answer, as the server stores them. */
export type TrainerPriority = '1' | '2' | '3';
export type TrainerAnswer = 'ACCEPT' | 'CANCEL' | 'No Response' | 'REJECT';

export const priorities = { primary: '1', secondary: '2', none: '3' } as const;

/** A trainer of one session. */
export interface BatchTrainer {
  readonly trainer_ID: number;
  readonly trainerName: string | null;
  readonly trainerType: string | null;
  readonly trainerStatus: string | null;
  readonly rejectionReason: string | null;
  readonly noTrainerAccept: number | null;
  readonly isAutoAccept: boolean;
  readonly isTrainerHide: boolean;
}

/** The trainer in a session that has none yet. */
export const noTrainer: BatchTrainer = {
  trainer_ID: 0,
  trainerName: null,
  trainerType: null,
  trainerStatus: null,
  rejectionReason: null,
  noTrainerAccept: null,
  isAutoAccept: false,
  isTrainerHide: false,
};

export interface BatchTiming {
  /** 0 for a session that isn't stored yet. */
  readonly timing_ID: number;
  readonly sessionName: string | null;
  readonly sessionStartDate: string | null;
  readonly sessionStartTime: string | null;
  readonly sessionEndDate: string | null;
  readonly sessionEndTime: string | null;
  /** Hours before the start and after the end in which attendance counts. */
  readonly attendanceBeforeHours: number | null;
  readonly attendanceAfterHours: number | null;
  /** Joined by ",". */
  readonly pre_Assessment_ID: string | null;
  readonly post_Assessment_ID: string | null;
  readonly isPreAssessment: boolean;
  readonly isPostAssessment: boolean;
  /** Ids of deleted sessions, joined by ",", which only the first session carries. */
  readonly deletedTiming_IDs?: string;
  readonly preAssessmentData: readonly { readonly selectedPreAssessId: number }[];
  readonly postAssessmentData: readonly { readonly selectedPostAssessId: number }[];
  readonly batchTrainer: readonly BatchTrainer[];
}

/** An uploaded document. Its type decides which field has its address. */
export interface UploadedDocument {
  readonly documentName: string | null;
  readonly pre_TrainingDoc: string | null;
  readonly post_TrainingDoc: string | null;
  readonly docType?: string | null;
  readonly userOrTrainer: string | null;
  /** Megabytes, as 1.50. */
  readonly fileSize?: string | null;
}

const noDocument = {
  documentName: null,
  pre_TrainingDoc: null,
  post_TrainingDoc: null,
  filesize: null,
  userOrTrainer: null,
};

/** A document of the library. */
export interface LinkedDocument {
  readonly trainingDocumentID: number | null;
  readonly userOrTrainer: string | null;
}

export interface Organiser {
  readonly orgName: string;
  readonly orgEmail: string;
  readonly orgPhone: string;
}

export const noOrganiser: Organiser = { orgName: '', orgEmail: '', orgPhone: '' };

const nothing = { isSelected: false, selected: [] as readonly unknown[] };

/** The codes for online and classroom trainings. */
export const trainingTypes = { online: '1', classroom: '2' } as const;

/** A new batch, with its fields in the order in which they are sent. */
export const newBatch = {
  isLinkedWithPrevious: false,
  prev_Training_ID: null as Id,
  template_ID: 0,
  categoryID: null as Id,
  isTrainingMandatory: false,
  /** "Internal" or "External". */
  trainingBatchType: 'Internal',
  isLinkAssessment: false,
  isLinkBatchAssess: false,
  isBatchPreAssess: true,
  isBatchPostAssess: true,
  isCertAvailable: false,
  trainerFeedbackFormID: 0,
  userFeedbackFormID: 0,
  isManagerFeedbackMend: false,
  shoppingFacilities: '',
  siteToVisit: '',
  manDay: '',
  /** The batch's id; 0 for a new one or a copy. */
  trainingBatchID: 0,
  trainingType: trainingTypes.classroom as string,
  /** The id of the training's name. */
  training_ID: null as Id,
  venueDetail_ID: null as Id,
  objective: '',
  agenda: '',
  pre_requisistes: '',
  travel: '',
  hotel: '',
  other: '',
  orgName: '',
  orgEmail: '',
  orgPhone: '',
  trainingEquipment: '',
  domain_ID: 0,
  level_ID: 1,
  /** When the feedback opens: "Partial" after one attended session, "Full" after all. */
  feedBackAvailableOn: 'Partial',
  initiateFeedbackOn: 'Trainer',
  language_ID: 0,
  mailSent: false,
  showTrainer: false,
  certificate_ID: 0,
  tainerFF_ID: null as Id,
  taineeFF_ID: null as Id,
  currency_ID: 0,
  trainingAcceptStartDate: '',
  trainingAcceptStartTime: '',
  trainingAcceptEndDate: '',
  trainingAcceptEndTime: '',
  selfNomination: false,
  selfNominationStartDate: '',
  selfNominationStartTime: '',
  selfNominationEndDate: '',
  selfNominationEndTime: '',
  sendNomination: false,
  sendNominationStartDate: '',
  sendNominationStartTime: '',
  sendNominationEndDate: '',
  sendNominationEndTime: '',
  trainingClosureDate: '',
  trainingClosureTime: '',
  cost: '',
  /** Seats. */
  capacity: '',
  waitingCapacity: '',
  waitingList_Rejection_Date: '',
  waitingList_Rejection_Time: '',
  trainingConductedBy: '',
  trainingConductedByCC: '',
  batchPreAssessmentData: [{ selectedPreAssessId: 0 }] as BatchTiming['preAssessmentData'],
  batchPostAssessmentData: [{ selectedPostAssessId: 0 }] as BatchTiming['postAssessmentData'],
  pre_AssessmentIDs: '',
  post_AssessmentIDs: '',
  /** Joined by ",". */
  sendReportToEmail: '',
  sendReportCCEmail: '',
  orgDetails: [noOrganiser] as readonly Organiser[],
  batchTiming: [] as readonly BatchTiming[],
  generalDocuments: [noDocument] as readonly UploadedDocument[],
  trainingDocuments: [
    { trainingDocumentID: null, userOrTrainer: null },
  ] as readonly LinkedDocument[],
  /** The feedback forms for managers, with the period after which each is due. */
  managerFeedback: [{ Ref_ff_ID: 0, Period: '' }] as readonly {
    readonly Ref_ff_ID: number;
    readonly Period: string;
  }[],
  equivalence: [
    { moduleCode: '', equivalentModuleID: 0, equivalentModuleCode: '', equivalenceapproch: '' },
  ] as readonly EquivalenceRow[],
  equivalentTo: {
    elearn: nothing,
    assessment: nothing,
    training: nothing,
    learningpath: nothing,
    documents: nothing,
  } as object,
};

export type TrainingBatchData = typeof newBatch;

/** A stored batch. Fields may be missing, and numbers and flags may have any form. */
export type StoredBatch = Readonly<Partial<Record<keyof TrainingBatchData, unknown>>>;

/** The reply to a save. */
export interface BatchReply {
  readonly message?: string;
  /** The batch's id; 0 if the server has refused it. */
  readonly trainingBatchID?: number | string;
}

/** A batch that a search has found. The server decides which further columns it has. */
export interface TrainingBatchSearchRow {
  readonly [column: string]: unknown;
  /** Its key. */
  readonly TrainingBatchID: number | string;
  /** The number by which people know the batch. */
  readonly BatchID?: number | string;
  readonly CategoryName?: string;
  readonly batchTiming?: readonly Partial<
    Pick<
      BatchTiming,
      'sessionName' | 'sessionStartDate' | 'sessionStartTime' | 'sessionEndDate' | 'sessionEndTime'
    >
  >[];
}
