import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';

/** The kinds of templates: mails that events send, or texts without recipients. */
export type TemplateKind = 'STANDARDTEMPLATE' | 'CUSTOMTEMPLATE';

/** A template of either kind as a row of the list. */
export interface TemplateEntry {
  readonly code: string;
  readonly identifier: string;
  readonly isGlobal: boolean;
  readonly events: number;
}

export function templateEntry(row: MasterRow): TemplateEntry {
  const code = row['templateCode'] ?? row['CustomTemplate_Code'];
  const events = String(row['event_Codes'] ?? row['Event_Code'] ?? '');
  return {
    code: String(code ?? '').toUpperCase(),
    identifier: String(row['identifier'] ?? row['Template_Identifier'] ?? ''),
    isGlobal: isOn(row['isGlobal'] ?? row['IsGlobal']),
    events: events.split(',').filter(Boolean).length,
  };
}
