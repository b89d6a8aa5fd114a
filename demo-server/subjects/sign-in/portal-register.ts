import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import type { Account, Tenant } from '#demo-server/world';

interface Distributor {
  readonly ArnNumber: string;
  readonly ArnName: string;
  readonly EuinNumber: string;
  readonly name: readonly [first: string, last: string];
  readonly email: string;
  readonly mobile: string;
  /** In links that the company mails to him. */
  readonly reference: string;
}

/** Distributors whom the portal may know before they register. */
export const register: readonly Distributor[] = [
  {
    ArnNumber: 'ARN-0777',
    ArnName: 'Meyer Advice',
    EuinNumber: 'E777001',
    name: ['Olga', 'Meyer'],
    email: 'olga@meyer-advice.example',
    mobile: '9876500777',
    reference: '',
  },
  {
    ArnNumber: 'ARN-0888',
    ArnName: 'Quay Partners',
    EuinNumber: 'E888001',
    name: ['Paolo', 'Conti'],
    email: 'paolo@quay-partners.example',
    mobile: '9876500888',
    reference: '42',
  },
];

/** Known by his EUIN, his e-mail address or his mobile number. */
export function distributorBy(tenant: Tenant, arn: string, known: string): Account | undefined {
  return tenant.accounts.find(
    ({ distributor, person }) =>
      distributor?.ArnNumber === arn &&
      [distributor.EuinNumber, person.Email, person.MobileNumber].includes(known),
  );
}

/** For somebody in the register; it stays closed until he has shown a code. */
export function openAccount(tenant: Tenant, email: string): Account | undefined {
  const found = register.find((one) => one.email === email.trim().toLowerCase());
  if (tenant.kind !== 'b2c' || !found || accountNamed(tenant, email)) return undefined;
  const { ArnName, ArnNumber, EuinNumber, mobile, name } = found;
  const [FirstName, LastName] = name;
  const person = { FirstName, LastName, full_name: name.join(' '), MobileNumber: mobile };
  return putAccount(
    tenant,
    { ...person, Email: found.email, UserType: 'User' },
    {
      password: '',
      isUnconfirmed: tenant.settings['rbtLoadMaintenanceMode'] !== 'ON',
      distributor: { ArnNumber, ArnName, EuinNumber },
      authorityIDs: [],
    },
  );
}
