import { hyphenDay } from '#protocol/dates';

/** A condition of rules that assign something by themselves, such as a sign-in. */
export interface RuleCondition {
  readonly Rule_Condition_Code: string;
  readonly Rule_Condition_Name: string;
  readonly Rule_Condition_Description?: string;
}

/** Assigns an object to an audience. Days are texts such as 2026-03-09. */
export interface AudienceMappingRow {
  /** The audience's name, from which the server makes the rule's. */
  readonly Rule_Name: string;
  readonly Audience_Code: string;
  readonly TriggerCode: string;
  readonly IsCatalog: boolean;
  readonly ExpiresIn: string;
  readonly ExpiresOn: string;
  readonly Valid_From: string;
  readonly Valid_UpTo: string;
  readonly No_Of_Assignments: string;
  readonly One_Time_Assignment: boolean;
}

/** The rows as the server reads them: fields joined by "~", rows by "|". */
export function ruleDetails(
  rows: readonly AudienceMappingRow[],
  conditions: readonly RuleCondition[],
  elementName: string,
): string {
  return rows
    .map((row) => {
      const trigger = conditions.find((one) => one.Rule_Condition_Code === row.TriggerCode);
      const name = trigger
        ? [row.Rule_Name, trigger.Rule_Condition_Name, elementName].join('__')
        : row.Rule_Name;
      return [
        name.replace(/[|~]/g, '-'),
        row.Audience_Code,
        row.TriggerCode,
        Number(row.IsCatalog),
        row.ExpiresIn.trim(),
        hyphenDay(row.ExpiresOn),
        hyphenDay(row.Valid_From),
        hyphenDay(row.Valid_UpTo),
        row.No_Of_Assignments.trim(),
        Number(row.One_Time_Assignment),
      ]
        .map((value) => (value === '' ? 'null' : value))
        .join('~');
    })
    .join('|');
}
