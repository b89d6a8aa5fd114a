/** What rules can assign, and what can happen with it. */
export interface ModuleTypeRow {
  readonly Module_Type: string;
}

export interface AssignmentModuleRow {
  readonly AssignmentModule_Code: string;
  readonly Module_Name: string;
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
