import { isOn } from '#protocol/is-on';
import {
  type ControlTypeRow,
  type DefinitionWire,
  type WireRecord,
} from '#protocol/users/definitions';

/**
 * The values of the form. Except for name and control, they have the names of the record's members.
 */
export interface DefinitionForm {
  readonly name: string;
  /** The code of the control, also where the record has its name. */
  readonly control: string;
  readonly description: string;
  readonly masterCategoryCode: string;
  readonly masterTypeCode: string;
  readonly sequence: string;
  readonly isCompulsory: boolean;
  readonly hasParent: boolean;
  readonly active_Flag: boolean;
  readonly viewOnRegisterPage: boolean;
  readonly allowSearch: boolean;
  readonly minLength: string;
  readonly maxLength: string;
  readonly allow_Numeric: boolean;
  readonly allow_Characters: boolean;
  readonly allow_Special_Characters: boolean;
  readonly specialCharacters: string;
  readonly allow_Negative_Numbers: boolean;
  readonly isRange: boolean;
  readonly isLoginBy: boolean;
  readonly isDuplicateAllowed: boolean;
  readonly isEncrypted: boolean;
  readonly isReference: boolean;
  readonly validationMessage: string;
  readonly iconClassName: string;
}

export const newDefinition: DefinitionForm = {
  name: '',
  control: '',
  description: '',
  masterCategoryCode: '',
  masterTypeCode: '',
  sequence: '',
  isCompulsory: false,
  hasParent: false,
  active_Flag: true,
  viewOnRegisterPage: false,
  allowSearch: false,
  minLength: '',
  maxLength: '',
  allow_Numeric: false,
  allow_Characters: false,
  allow_Special_Characters: false,
  specialCharacters: '',
  allow_Negative_Numbers: false,
  isRange: false,
  isLoginBy: false,
  isDuplicateAllowed: false,
  isEncrypted: false,
  isReference: false,
  validationMessage: '',
  iconClassName: '',
};

/**
 * Members that only masters have. Next come those that only companies have, and those of masters
 * and fields alike.
 */
const ofMasters = ['sequence', 'hasParent'];
const ofCompanies = ['masterTypeCode', 'isReference'];
const ofBoth = [
  'description',
  'masterCategoryCode',
  'masterTypeCode',
  'isCompulsory',
  'active_Flag',
  'viewOnRegisterPage',
  'allowSearch',
];

/** The ids of the masters that a definition depends on. */
export interface Parents {
  readonly mandatory: ReadonlySet<string>;
  readonly others: ReadonlySet<string>;
}

export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
}

/** The text key of a row's state; "" if the server hasn't sent it. */
export function stateOf({ active_Flag }: WireRecord): string {
  if ((active_Flag ?? '') === '') return '';
  return isOn(active_Flag) ? 'ACTIVE' : 'INACTIVE';
}

/**
 * The ids in a record, which may be a list of records or a text joined by ",". They are returned as
 * the list on the page writes them.
 */
export function readIDs(list: unknown, member: string, shown: readonly string[]): string[] {
  const rows: readonly unknown[] = Array.isArray(list) ? list : textOf(list).split(',');
  const known = new Map(shown.map((id) => [id.toLowerCase(), id]));
  const ids = rows.map((row) => textOf((Object(row) as WireRecord)[member] ?? row)).filter(Boolean);
  return ids.map((id) => known.get(id.toLowerCase()) ?? id);
}

/** The ticked ids, joined in the order of the list. Those that it no longer offers come last. */
export function writeIDs(ticked: ReadonlySet<string>, shown: readonly string[]): string {
  const offered = shown.filter((id) => ticked.has(id));
  const gone = [...ticked].filter((id) => !shown.includes(id));
  return [...offered, ...gone].join();
}

export function readParents(
  details: WireRecord,
  { parentIDs }: DefinitionWire,
  masters: readonly string[],
): Parents {
  const { mandatoryMaster, nonMandatoryMaster } = details;
  return {
    mandatory: new Set(readIDs(mandatoryMaster, parentIDs.mandatory, masters)),
    others: new Set(readIDs(nonMandatoryMaster, parentIDs.others, masters)),
  };
}

/** The form's values for a stored record. Missing ones are as in a new one. */
export function readDefinition(
  details: WireRecord,
  names: DefinitionWire['masters'],
  controls: readonly ControlTypeRow[],
): DefinitionForm {
  const control = textOf(details[names.control]);
  const type = controls.find(({ ControlType, ControlTypeCode }) =>
    [ControlType, ControlTypeCode].some((one) => isSame(one, control)),
  );
  const members = Object.entries(newDefinition).map(([member, empty]) => {
    const value = details[member];
    if ((value ?? '') === '') return [member, empty] as const;
    return [member, typeof empty === 'boolean' ? isOn(value) : textOf(value)] as const;
  });
  return {
    ...(Object.fromEntries(members) as unknown as DefinitionForm),
    name: textOf(details[names.name]),
    control: type?.ControlTypeCode ?? control,
  };
}

export interface WrittenDefinition {
  readonly form: DefinitionForm;
  readonly parents: Parents;
  /** The stored record; empty for a new one. */
  readonly stored: WireRecord;
  readonly domainID: number;
  /** The ids of the masters on offer. */
  readonly masters: readonly string[];
  readonly controls: readonly ControlTypeRow[];
}

/** The record to save: the stored one with the form's values. */
export function writeDefinition(
  { form, parents, stored, domainID, masters, controls }: WrittenDefinition,
  wire: DefinitionWire,
  kind: 'masters' | 'fields',
): WireRecord {
  const names = wire[kind];
  const { name, control, ...members } = form;
  const { mandatoryMaster: _, nonMandatoryMaster: __, ...kept } = stored;
  const isForCompanies = wire.masters.control === 'controlTypeCode';
  const own = Object.entries(members).filter(([member]) => {
    if (!isForCompanies && ofCompanies.includes(member)) return false;
    if (ofBoth.includes(member)) return true;
    return ofMasters.includes(member) === (kind === 'masters');
  });
  const type = controls.find(({ ControlTypeCode }) => isSame(ControlTypeCode, control));
  const hasParent = form.hasParent || parents.mandatory.size + parents.others.size > 0;
  const pattern = members.specialCharacters.trim();
  const isTickStored = (stored['allow_Special_Characters'] ?? '') !== ''; // be it on or off
  const keepsTick = isTickStored && pattern === textOf(stored['specialCharacters']);
  return {
    ...kept,
    ...Object.fromEntries(
      own.map(([member, value]) => [member, written(member, value, stored[member])]),
    ),
    // A pattern counts only with this tick. An unchanged one keeps it as it was stored.
    ...(kind === 'fields' && pattern && !keepsTick && { allow_Special_Characters: true }),
    ...(kind === 'masters' && { hasParent }),
    [names.id]: stored[names.id] ?? '',
    [names.name]: asStored(name, stored[names.name]),
    [names.control]: names.control === 'typeOfView' ? (type?.ControlType ?? control) : control,
    [names.mandatory]: writeIDs(parents.mandatory, masters),
    [names.others]: writeIDs(parents.others, masters),
    ref_Domain_ID: domainID,
  };
}

/**
 * The typed text, or the stored one if only the blanks around it differ: forms show it without
 * them.
 */
export function asStored(typed: string, stored: unknown): string {
  return typeof stored === 'string' && typed === textOf(stored) ? stored : typed.trim();
}

function written(
  member: string,
  value: string | boolean,
  stored: unknown,
): string | number | boolean {
  const isNumber = ['sequence', 'minLength', 'maxLength'].includes(member);
  if (typeof value !== 'string') return value;
  return isNumber && /^\d+$/.test(value) ? Number(value) : asStored(value, stored);
}

function isSame(one: string, other: string): boolean {
  return one.toLowerCase() === other.toLowerCase();
}
