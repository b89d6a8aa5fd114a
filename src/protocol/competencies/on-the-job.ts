/** A task in an imported workbook. The server links it to its groups by their name. */
export interface OjtTask {
  readonly Name: string;
  readonly GroupName: string;
  readonly TaskOptions: string;
  readonly Owner?: string;
  readonly Sequence: string;
}

export interface OjtTaskGroup {
  readonly Name: string;
  readonly Objectives: string;
  readonly FormName: string;
  readonly Sequence: string;
  /** All tasks of the workbook. */
  readonly tasks: readonly OjtTask[];
}

export interface OjtForm {
  readonly Name: string;
  readonly Description?: string;
  /** All task groups of the workbook. */
  readonly taskGroups: readonly OjtTaskGroup[];
  readonly DomainID: number;
}

/** The day from which a user works on a task group. */
export interface OjtTaskGroupAssignment {
  readonly UserCode: string;
  readonly FormCode: string;
  readonly DateOfAssignment: string;
  readonly TaskGroup: string;
  readonly DomainID: number;
}

/** A form that is assigned to a user. */
export interface AssignedFormRow {
  readonly UFA_Code: string;
  readonly FormName: string;
  /** "Completed" in any case; everything else means that it isn't done yet. */
  readonly Status?: string;
}

/** A number for each kind of thing, which may be a text. */
export type CountRow = Readonly<Record<string, number | string>>;

export interface AssignedTaskGroup {
  readonly UTGA_Code: string;
  readonly TaskGroupName: string;
  readonly Objectives?: string;
  readonly DateOfAssignment?: string;
  /** The manager's rating; 0 until the group was submitted. */
  readonly Rating?: number | string;
  /** HTML. */
  readonly Comment?: string;
  readonly lstTasks?: readonly AssignedTask[];
}

export interface AssignedTask {
  readonly UTS_Code: string;
  readonly TaskName: string;
  readonly Owner?: string;
  readonly lstOpions?: readonly TaskOption[];
}

export interface TaskOption {
  readonly TaskOptionCode: number | string;
  readonly TaskOption: string;
  /** 1 if the user has chosen this option. */
  readonly Selected?: boolean | number | string;
}

interface StatusSender {
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: number | string;
}

export interface TaskChoice extends StatusSender {
  readonly UTS_Code: string;
  readonly taskOption_Code: number | string;
  readonly Is_Submit: false;
}

export interface TaskGroupSubmission extends StatusSender {
  readonly UTGA_Code: string;
  readonly Is_Submit: true;
  readonly Comment: string;
  readonly Rating: number;
}
