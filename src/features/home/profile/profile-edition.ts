import type { Edition } from '#data/edition';

interface ProfileDifferences {
  /**
   * Whether the users are customers, who have a single name, and request changes of their address
   * or number.
   */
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
