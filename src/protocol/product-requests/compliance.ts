import type { Note, Several } from '#protocol/product-requests/strategy-tree';

export interface TaskCountReply {
  readonly Open_Task?: number | string;
  readonly Close_Task?: number | string;
}

export interface StrategyTreeRequest {
  readonly SwitchUserId: string;
  readonly SubsidiaryName: string;
  readonly Year: string;
  readonly PhLevelId: string;
}

export interface BarometerRequest {
  readonly REF_USER_ID: string;
  readonly REF_SUBSIDIARY_ID: string;
  readonly PG_LEVEL: string;
  readonly Year: string;
}

/** The status of one area of compliance. */
export interface Barometer {
  readonly Name: string;
  /** "RED", "YELLOW/GREEN" and the like, or "NOT FOUND". */
  readonly Status: string;
}

export interface BarometerReply {
  readonly Barometers?: { readonly Barometer?: Several<Barometer> } | '' | null;
}

/** A task as it is saved. */
export interface TaskRecord {
  readonly ActionPlanID: number | string;
  readonly Year: string;
  readonly Subsidiary: string;
  readonly RefUserId: number;
  readonly pglevel: string;
  readonly AP_name: string;
  /** The task's id; "" for a new one. */
  readonly taskid: number | string;
  readonly taskname: string;
  readonly rspPerson: string;
  readonly isActive: number | string;
  readonly schedular: number | string;
  /** The day as midnight in UTC, so that it stays the same: 2026-03-09T00:00:00.000Z. */
  readonly duedate: string;
  /** Missing for a new task without a status. */
  readonly status?: string;
  readonly loggedUserDateFormat: 'dd/MM/yyyy';
  readonly STUserID: string;
}

export interface NoteQuery extends StrategyTreeRequest {
  readonly Ref_Area_ID: number | string;
}

export interface NoteRecord extends NoteQuery {
  readonly Comments: string;
  readonly CommentedBy: string;
}

export interface NotesReply {
  readonly Notes?: { readonly Note?: Several<Note> } | '' | null;
}
