export const domainSwitch = {
  getCategory: 'Admin/DomainSettings/Category',
  addModifyDomainSwitch: 'Admin/DomainSettings/DomainSwitch',
} as const;

/** A group of settings, to whose id new ones belong. */
export interface SwitchCategory {
  readonly ID: number | string;
  readonly Name: string;
  readonly Sequence: number | string;
}

/** Adds a setting for a tenant, with the control by which it is edited. */
export interface DomainSwitchRecord {
  readonly Ref_Category_ID: number;
  readonly Ref_Label_ID: 0;
  readonly LabelName: string;
  readonly Description: string;
  readonly Sequence: number;
  readonly ControlType: string;
  /** The options' names, joined by "#". */
  readonly ControlsOptions: string;
  readonly DefaultValue: string;
  readonly TextType: string;
  readonly Instruction: string;
  readonly FileLocation: string;
  readonly ActiveFlag: boolean;
}
