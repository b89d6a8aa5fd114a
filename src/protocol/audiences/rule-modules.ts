/** Types of modules whose objects can't be assigned by rules or coupons. */
export const unassignedTypes: readonly string[] = ['Authentication', 'Forum', 'Classroom_Training'];

/**
 * A type of module. Its modules have objects that rules assign, and events that conditions wait
 * for.
 */
export interface ModuleTypeRow {
  readonly Module_Type: string;
}

export interface AssignmentModuleRow {
  readonly AssignmentModule_Code: string;
  readonly Module_Name: string;
}

/** An event that can happen in a module. */
export interface ActivityRow {
  readonly Activity_Code: string;
  readonly Activity_Name: string;
}

/** An object in a module, such as a course. */
export interface ModuleObjectRow {
  readonly ID: number | string;
  readonly Name?: string;
  /** The day on which it expired; missing if it hasn't. */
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

/** A user who waits in the server's temporary table. Only `ARN_No` is known of its members. */
export type TempUserRow = Readonly<Record<string, unknown>> & { readonly ARN_No?: string };
