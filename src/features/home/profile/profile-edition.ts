import type { Edition } from '#data/edition';

interface ProfileDifferences {
  /** Customers have one name, and ask for changes of their address or number. */
  readonly isCustomer: boolean;
  readonly module: 'MYPROFILE' | 'MYACCOUNT';
  readonly saved: string;
}

const business: ProfileDifferences = {
  isCustomer: false,
  module: 'MYPROFILE',
  saved: 'UPDATESUCCESS',
};

export const profileDifferences: Readonly<Record<Edition, ProfileDifferences>> = {
  business,
  calculator: business,
  b2c: { isCustomer: true, module: 'MYACCOUNT', saved: 'PROFILEUPDATESUCCESS' },
};
