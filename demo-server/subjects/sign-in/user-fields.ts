import type { Account, Person, Tenant } from '#demo-server/world';
import type { UserFieldConfigRow } from '#protocol/sign-in/registration-fields';

interface Field {
  readonly id: string;
  readonly name: string;
  /** Reads its value. Missing for passwords and codes, which are never sent. */
  readonly read?: (person: Person) => string;
  readonly changes?: Partial<UserFieldConfigRow>;
}

const master = { ControlName: 'ListView', UserMasterOrField: 'UserMaster' };

/** The fields that every tenant has at first, in the order of the registration. */
export const userFields: readonly Field[] = [
  { id: 'F0001', name: 'Full Name', read: ({ full_name }) => full_name },
  {
    id: 'F0002',
    name: 'Email ID',
    read: ({ Email }) => Email,
    changes: { Allow_Special_Characters: true, SpecialCharacters: '^\\S+@\\S+\\.\\S+$' },
  },
  { id: 'M0001', name: 'CountryCode', changes: { ...master, Label: 'Country' } },
  {
    id: 'F0003',
    name: 'Mobile Number',
    read: ({ MobileNumber }) => MobileNumber,
    changes: {
      Allow_Numeric: true,
      MinLength: 8,
      MaxLength: 10,
      Allow_Special_Characters: true,
      SpecialCharacters: '^[0-9]+$',
      ValidationMessage: 'Write 8 to 10 digits, without the country’s code',
    },
  },
  { id: 'M0002', name: 'State', changes: master },
  { id: 'M0003', name: 'City', changes: master },
  {
    id: 'F0005',
    name: 'Email OTP',
    changes: {
      ParentUserFieldCode: 'F0002',
      VisibleAfterBtnClick: true,
      Label: 'Code from the mail',
    },
  },
  { id: 'F0004', name: 'Password', changes: { VisibleAfterBtnClick: true } },
];

/** The account that has the value in one of its fields. */
export function ownerOf({ accounts }: Tenant, value: string): Account | undefined {
  return accounts.find(({ person }) => userFields.some(({ read }) => read?.(person) === value));
}

/** Lists for the registration. Each value says to which one above it belongs. */
export const openMasters: Readonly<
  Record<string, readonly { Id: number; Name: string; PerentID: number }[]>
> = {
  countrycode: [
    { Id: 901, Name: '+31', PerentID: 0 },
    { Id: 902, Name: '+94', PerentID: 0 },
  ],
  state: [
    { Id: 911, Name: 'Western Province', PerentID: 0 },
    { Id: 912, Name: 'Southern Province', PerentID: 0 },
  ],
  city: [
    { Id: 921, Name: 'Colombo', PerentID: 911 },
    { Id: 922, Name: 'Galle', PerentID: 912 },
  ],
  occupation: [
    { Id: 931, Name: 'Crane operator', PerentID: 0 },
    { Id: 932, Name: 'Planner', PerentID: 0 },
  ],
};
