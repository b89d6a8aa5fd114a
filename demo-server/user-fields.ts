/*
 * Holds the fields of a user's record in one list and derives from it the rows that describe them
 * to the client. A field without read is still configured by fieldRows, but has no way to tell its
 * value.
 */
import type { Person } from '#demo-server/world';
import type { UserFieldConfigRow } from '#protocol/registration-fields';

interface Field {
  readonly id: string;
  readonly name: string;
  /** What it holds; passwords and codes are told to nobody. */
  readonly read?: (person: Person) => string;
}

export const userFields: readonly Field[] = [
  { id: 'F0001', name: 'Full Name', read: ({ full_name }) => full_name },
  { id: 'F0002', name: 'Email ID', read: ({ Email }) => Email },
  { id: 'F0003', name: 'Mobile Number', read: ({ MobileNumber }) => MobileNumber },
  { id: 'F0004', name: 'Password' },
];

/** The fields as administrators have configured them. */
export function fieldRows(): UserFieldConfigRow[] {
  // The order of userFields decides Sequence, which counts from 1, so Mobile Number gets 3. Moving
  // an entry renumbers those after it.
  return userFields.map(({ id, name }, i) => ({
    UserMasterAndFieldName: name,
    Description: name,
    Label: name,
    ControlName: 'Textbox',
    SpecialCharacters: '',
    IsCompulsory: true,
    ControlIconClass: '',
    UserMasterOrField: 'UserField',
    VisibleAfterBtnClick: false,
    Sequence: i + 1,
    MinLength: 0,
    MaxLength: 0,
    Allow_Numeric: name === 'Mobile Number',
    Allow_Special_Characters: false,
    TextboxRows: 0,
    ParentUserFieldCode: null,
    Ref_UserMaster_Or_Field_ID: id,
    IsDuplicateAllowed: false,
  }));
}
