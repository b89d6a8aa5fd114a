/*
 * Supplies register rows for two awkward cases: one address that matches several entries, and one
 * person without a first name.
 */
import type { ReferenceRow } from '#protocol/sign-in/jwt-sign-on';

/**
 * Shared defaults: each row spreads these first and then overrides them, so the order matters.
 */
const nobody: ReferenceRow = {
  EUIN: '',
  Distributor_ID: 'D-100',
  Distributor_Name: 'Quayside Funds',
  User_Email: '',
  User_FirstName: '',
  User_MiddleName: '',
  User_SurName: '',
  User_Salutation: '',
  User_Type: 'D',
  User_Code: '',
  User_Birthdate: '',
  Pincode: '3011',
  MobileNumber: '+31612345000',
  PhoneNumber: '',
};

/** The industry's register, with people whom partners send though they have no account yet. */
export function demoRegister(): ReferenceRow[] {
  // The first two rows differ only in `EUIN`, so the address alone can't choose between them.
  const [several, missing] = ['several@quayside.example', 'nameless@quayside.example'] as const;
  return [
    {
      ...nobody,
      User_Email: several,
      EUIN: 'E-1',
      User_FirstName: 'Ada',
      User_SurName: 'Berg',
    },
    {
      ...nobody,
      User_Email: several,
      EUIN: 'E-2',
      User_FirstName: 'Ada',
      User_SurName: 'Berg',
    },
    { ...nobody, User_Email: missing, EUIN: 'E-3', User_SurName: 'Stone' },
  ];
}
