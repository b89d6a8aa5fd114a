import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
/** Batches as they are planned: what is stored of them. Days go as 2026-03-09, times as 09:00:00. */

type Id = number | null;

/** What the server gets as a trainer's priority, and as his answer. */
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

/** Stands in a session that nobody trains yet. */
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
  /** Only the first session tells which ones are gone, joined by ",". */
  readonly deletedTiming_IDs?: string;
  readonly preAssessmentData: readonly { readonly selectedPreAssessId: number }[];
  readonly postAssessmentData: readonly { readonly selectedPostAssessId: number }[];
  readonly batchTrainer: readonly BatchTrainer[];
}

/** An uploaded document; its address stands on the side of its type. */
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

/** The codes of how a training is given. */
export const trainingTypes = { online: '1', classroom: '2' } as const;

/** A batch before anybody has planned it. Its members go in this order. */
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
  /** 0 for a new one, and for a copy. */
  trainingBatchID: 0,
  trainingType: trainingTypes.classroom as string,
  /** The name under which it is given. */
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
  /** "Partial" opens the feedback after one attended session, "Full" after all. */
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
  /** The forms for managers, each with its period. */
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

/** What is kept of a batch may lack fields, and holds numbers and truths in any form. */
export type StoredBatch = Readonly<Partial<Record<keyof TrainingBatchData, unknown>>>;

/** What becomes of a batch that was sent. */
export interface BatchReply {
  readonly message?: string;
  /** 0 when it was refused. */
  readonly trainingBatchID?: number | string;
}

/** A batch as a search finds it. What else it holds is the server's choice; lists show it as it comes. */
export interface TrainingBatchSearchRow {
  readonly [column: string]: unknown;
  /** Its key. */
  readonly TrainingBatchID: number | string;
  /** What people know it by. */
  readonly BatchID?: number | string;
  readonly CategoryName?: string;
  readonly batchTiming?: readonly Partial<
    Pick<
      BatchTiming,
      'sessionName' | 'sessionStartDate' | 'sessionStartTime' | 'sessionEndDate' | 'sessionEndTime'
    >
  >[];
}
