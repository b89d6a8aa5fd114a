/** Modules of these types have nothing that can be assigned by rule or coupon. */
export const unassignedTypes: readonly string[] = ['Authentication', 'Forum', 'Classroom_Training'];

/** What rules can assign, and what can happen with it. */
export interface ModuleTypeRow {
  readonly Module_Type: string;
}

export interface AssignmentModuleRow {
  readonly AssignmentModule_Code: string;
  readonly Module_Name: string;
}

/** Something that can happen in a module. */
export interface ActivityRow {
  readonly Activity_Code: string;
  readonly Activity_Name: string;
}

/** Something to learn, or whatever else the module has. */
export interface ModuleObjectRow {
  readonly ID: number | string;
  readonly Name?: string;
  /** Set for one that has expired. */
  readonly Expiry?: unknown;
}

/** Whether a domain has a module type. */
export interface PurchasedModuleType extends ModuleTypeRow {
  readonly IsChecked?: boolean | number | string;
}

/** Whether a domain has an activity of a module. */
export interface PurchasedActivity {
  readonly ActivityPurchase_Code: string;
  readonly ActivityPurchase_Name: string;
  readonly IsChecked?: boolean | number | string;
}

/** Somebody who waits in the server's temporary user table; only this member is certain. */
export type TempUserRow = Readonly<Record<string, unknown>> & { readonly ARN_No?: string };
