/** The lists from which trainings are made: names, categories, venues and trainers. */

/** The result of a save, which the first row of the returned list carries. */
export interface Outcome {
  readonly response?: string;
}

export interface TrainingNameRecord {
  /** 0 for a new name. */
  readonly trainingID: number;
  readonly topicID: number;
  readonly domainID: number;
  readonly name: string;
  readonly description: string;
  readonly categoryID: number | null;
  readonly competencyIDs: string;
  readonly categoryName: string;
  readonly trainingStatus: string;
  readonly response: string;
  readonly competencyTypeCode: string;
  readonly isActive: boolean;
}

export const newTrainingName: TrainingNameRecord = {
  trainingID: 0,
  topicID: 0,
  domainID: 0,
  name: '',
  description: '',
  categoryID: null,
  competencyIDs: '',
  categoryName: '',
  trainingStatus: '',
  response: '',
  competencyTypeCode: '',
  isActive: true,
};

/** A training name as a row of its list. */
export interface TrainingNameRow {
  readonly trainingID: number;
  readonly trainingName: string;
  readonly categoryID?: number;
  readonly categoryName?: string;
  readonly topicID: number;
}

/** A training name for drop-downs. */
export interface TrainingNameEntry extends Outcome {
  readonly trainingID: number;
  readonly name: string;
}

/** Deletes a training name. */
export interface TrainingNameAction {
  readonly domainID: number;
  readonly Action: 'DELETE';
  readonly response: '';
  readonly trainingIDs: number | string;
}

export interface CategoryRecord {
  /** 0 or null for a new category. */
  readonly categoryID: number | null;
  readonly domainID: number;
  readonly name: string;
  readonly abbrivation: string;
  /** HTML. */
  readonly description: string;
  readonly response: string;
}

export const newCategory: CategoryRecord = {
  categoryID: 0,
  domainID: 0,
  name: '',
  abbrivation: '',
  description: '',
  response: '',
};

export interface CategoryRow extends Outcome {
  readonly categoryID: number;
  readonly name: string;
  readonly abbrivation?: string;
  readonly description?: string;
  readonly activeFlag?: boolean;
}

/** The actions on templates, categories and venues, in the server's words. */
export type MasterAction = 'ACTIVE' | 'DEACTIVE' | 'DELETE';

export interface CategoryActionRecord {
  readonly domainID: number;
  /** Joined by ",". */
  readonly categoryIDs: string;
  readonly Action: MasterAction;
  readonly response: '';
}

export type VenueType = 'Internal' | 'External';

/** A room with its venue. The server calls rooms "venue details". */
export interface VenueRecord {
  readonly venueID: number;
  /** "0" for a new room. */
  readonly venueDetailID: number | string;
  readonly domainID: number;
  readonly name: string;
  readonly detailName: string;
  /** Seats. */
  readonly capacity: string;
  readonly detailType: string;
  readonly contactPerson: string;
  readonly company: string;
  readonly email: string;
  readonly phone: string;
  readonly address: string;
  /** The place's name on the map. */
  readonly googleaddress: string;
  readonly description: string;
  /** Metres around the venue within which attendance counts. */
  readonly meters: number;
  readonly latitude: string;
  readonly longitude: string;
  readonly venueType: VenueType | '';
  readonly trainingLinked: string;
  readonly activeFlag: boolean;
  readonly response: string;
}

export const newVenue: VenueRecord = {
  venueID: 0,
  venueDetailID: '0',
  domainID: 0,
  name: '',
  detailName: '',
  capacity: '',
  detailType: '',
  contactPerson: '',
  company: '',
  email: '',
  phone: '',
  address: '',
  googleaddress: '',
  description: '',
  meters: 50,
  latitude: '',
  longitude: '',
  venueType: '',
  trainingLinked: '',
  activeFlag: true,
  response: '',
};

/** A venue from a spreadsheet. */
export type ImportedVenue = Pick<
  VenueRecord,
  | 'name'
  | 'detailName'
  | 'capacity'
  | 'contactPerson'
  | 'phone'
  | 'email'
  | 'address'
  | 'company'
  | 'domainID'
>;

type StoredAsSent =
  | 'name'
  | 'detailName'
  | 'contactPerson'
  | 'company'
  | 'phone'
  | 'email'
  | 'venueID'
  | 'venueType'
  | 'googleaddress'
  | 'address';

/** Fields that no form has, so that they stay as they were stored. */
type KeptAsStored = 'detailType' | 'description' | 'trainingLinked';

/** A stored room. */
export interface VenueDetails
  extends Pick<VenueRecord, StoredAsSent>, Partial<Pick<VenueRecord, KeptAsStored>> {
  readonly activeFlag?: boolean | number | string;
  readonly capacity: number | string;
  readonly meters: number | string;
  readonly latitude: number | string;
  readonly longitude: number | string;
}

/** A room as a row of the list. */
export interface VenueRow {
  readonly venueID: number;
  readonly venueDetailID: number;
  readonly name: string;
  readonly detailName: string;
  readonly capacity?: number | string;
  readonly venueType?: string;
  readonly activeFlag?: boolean;
}

export interface VenueActionRecord {
  readonly domainID: number;
  readonly Action: MasterAction;
  readonly response: '';
  /** Joined by ",". */
  readonly venueDetailIDs: string;
}

/** A session for which a venue or trainer is booked. */
export interface BookedSession {
  readonly batchID?: number;
  readonly sessionName?: string;
  /** As 2026-03-09. */
  readonly sessionStartDate?: string;
  /** As 09:00:00. */
  readonly sessionStartTime?: string;
  readonly sessionEndDate?: string;
  readonly sessionEndTime?: string;
}

/** A room with one of its bookings. A room without any has a single row. */
export interface VenueBookingRow extends BookedSession, Outcome {
  readonly venueDetailID: number;
  /** The venue with its room. */
  readonly name: string;
}

/** A trainer with one of his bookings. A trainer without any has a single row. */
export interface TrainerBookingRow extends BookedSession {
  readonly trainer_ID: number;
  readonly user_Code?: string;
  readonly userName?: string;
  readonly company?: string;
  readonly isActive: boolean;
  readonly autoAcceptStatus?: boolean;
  readonly trainerType?: string;
  readonly timing_ID?: number;
  readonly trainingBatch_ID?: number;
  /** The number by which people know the batch. */
  readonly batch_ID?: string;
}

export interface CertificateEntry {
  readonly certificateID: number;
  readonly name: string;
}

export interface TrainerImportRequest {
  /** Pairs such as "E00001|Trainers", joined by ",". */
  readonly TrainerAndAuthority: string;
  readonly Ref_Domain_ID: number;
}
