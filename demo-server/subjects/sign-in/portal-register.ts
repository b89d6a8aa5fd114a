/*
 * Registers investors and distributors at the portal and answers its questions about who somebody
 * is. Investors send their own data; distributors are looked up in a fixed register, from which an
 * account is opened when they first need one. Both ways end in putAccount, with the new account
 * marked as unconfirmed unless the tenant accepts people without a code. The lookups read the
 * register and the tenant's accounts together, so a distributor can be recognised before he has an
 * account.
 */
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { registerForPartner } from '#demo-server/outside/partner-tokens';
import { mailCode } from '#demo-server/subjects/sign-in/portal-codes';
import { b2cRegister, loginModule } from '#protocol/sign-in/paths';
import type {
  B2cInvestorRegistration,
  DistributorTempRecord,
  SpeakUpRequest,
} from '#protocol/sign-in/portal-registration';

/**
 * An entry is only a source of data: openAccount copies it into a new account, and the reference
 * stays behind. Addresses must be in small letters here, since openAccount lowers the address it
 * is given before comparing.
 */
interface Distributor {
  readonly ArnNumber: string;
  readonly ArnName: string;
  readonly EuinNumber: string;
  readonly name: readonly [first: string, last: string];
  readonly email: string;
  readonly mobile: string;
  /** The reference number in links that the company mails to him. */
  readonly reference: string;
}

/** Distributors who can register at the portal. */
const register: readonly Distributor[] = [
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
  {
    ArnNumber: 'INA42001',
    ArnName: 'Lindt Advisers',
    EuinNumber: 'E420043',
    name: ['Nora', 'Lindt'],
    email: 'nora@lindt-advisers.example',
    mobile: '9876500999',
    reference: '43',
  },
];

/** The account of a distributor with this ARN, by his EUIN, e-mail address or mobile number. */
export function distributorBy(tenant: Tenant, arn: string, known: string): Account | undefined {
  // The ARN alone isn't enough. The second value must equal one of the three exactly, so capitals
  // in an e-mail address matter here, unlike in accountNamed.
  return tenant.accounts.find(
    ({ distributor, person }) =>
      distributor?.ArnNumber === arn &&
      [distributor.EuinNumber, person.Email, person.MobileNumber].includes(known),
  );
}

/** Whether the tenant accepts people without a code. */
export const trustsAll = ({ settings }: Tenant) => settings['rbtLoadMaintenanceMode'] === 'ON';

/** Opens an account for somebody in the register. It stays closed until he has entered a code. */
export function openAccount(tenant: Tenant, known: string): Account | undefined {
  // An @ marks an e-mail address, which is trimmed and lowered; an ARN is compared as it is. "
  // Olga@Meyer-Advice.example" finds the entry, "arn-0777" doesn't.
  const found = register.find((one) =>
    [one.email, one.ArnNumber].includes(known.includes('@') ? known.trim().toLowerCase() : known),
  );
  const isOpen = tenant.settings['rbtBusinessModel'] === 'b2c';
  // Undefined also means that the account exists already, so callers have to look for it
  // themselves. This check keeps a second call from adding the same distributor twice.
  if (!isOpen || !found || accountNamed(tenant, found.email)) return undefined;
  const { ArnName, ArnNumber, EuinNumber, mobile, name } = found;
  const [FirstName, LastName] = name;
  const person = { FirstName, LastName, full_name: name.join(' '), MobileNumber: mobile };
  return putAccount(
    tenant,
    { ...person, Email: found.email, UserType: 'User' },
    {
      password: '',
      isUnconfirmed: !trustsAll(tenant),
      distributor: { ArnNumber, ArnName, EuinNumber },
      authorityIDs: [],
    },
  );
}

/** Registers an investor. Only people whom a partner sends need no code. */
function registerInvestor(call: Call): string {
  const { tenant, body } = call;
  const { IsSSO, ...sent } = body as Omit<B2cInvestorRegistration, 'IsSSO'> & { IsSSO: boolean };
  // People sent by a partner leave here, before the PIN and the address are checked.
  if (IsSSO) return registerForPartner(call);
  const { EmailID, FirstName, LastName, MobileNumber, Password } = sent;
  const known = accountNamed(tenant, EmailID);
  // An unconfirmed account may be registered again and is replaced; a confirmed one is left as it
  // is.
  if (known && !known.isUnconfirmed) return 'Email id already exists';
  // The PIN is exactly four digits and stays a string: 0420 passes, 420 and 04200 don't.
  if (!EmailID || !/^\d{4}$/.test(Password)) return 'Invalid';
  const named = { FirstName, LastName, full_name: `${FirstName} ${LastName}`, Email: EmailID };
  const own = { password: Password, isUnconfirmed: !trustsAll(tenant), authorityIDs: [] };
  // The account is stored before mailCode runs, because the code is kept under its id. A replaced
  // account keeps that id, so a repeated registration within a second of the last code gets the
  // reply that it was sent, without a second mail.
  return mailCode(
    call,
    putAccount(tenant, { ...named, MobileNumber, UserType: 'User' }, own, known),
  );
}

function storedRecords({ query }: Call): DistributorTempRecord[] {
  // The first test keeps a request with an empty Ref_Id from matching entries that have no
  // reference. A link with 42 gives the record of Quay Partners.
  return register
    .filter(({ reference }) => reference !== '' && reference === query.get('Ref_Id'))
    .map((one) => ({
      ARN: one.ArnNumber,
      Distributor_Name: one.ArnName,
      EUIN: one.EuinNumber,
      Employee_Name: one.name.join(' '),
      Mobile: one.mobile,
      Email: one.email,
      Pin_Code: '3011 AA',
      MasterColumn: '',
    }));
}

function distributorDetails({ tenant, query }: Call) {
  const number = query.get('SearchValue');
  const own = tenant.accounts.flatMap(({ distributor }) => distributor ?? []);
  // The register comes first, so its name wins if an account carries the same ARN. Accounts
  // without a distributor have already dropped out through the empty list above.
  const found = [...register, ...own].find(({ ArnNumber }) => ArnNumber === number);
  return found ? [{ DistributorName: found.ArnName }] : [];
}

/**
 * Names the kind of user that an e-mail address, EUIN or mobile number belongs to, or "" if nobody
 * has it. The register is asked first, so 9876500888 gives Distributor even before an account
 * exists.
 */
function kindOfUser({ tenant, query }: Call): string {
  const value = query.get('userFieldValue') ?? '';
  const inRegister = register.some(({ email, EuinNumber, mobile }) =>
    [email, EuinNumber, mobile].includes(value),
  );
  if (inRegister) return 'Distributor';
  const account = tenant.accounts.find(({ distributor, person: { Email, MobileNumber } }) =>
    [Email, MobileNumber, distributor?.EuinNumber].includes(value),
  );
  if (!account) return '';
  if (account.distributor) return 'Distributor';
  if (account.isOfPartner) return 'Third Party';
  // What remains is told apart by authorities: accounts registered here start with none and so
  // count as investors.
  return account.authorityIDs.length ? 'Employee' : 'Investor';
}

function speakUp({ tenant, world, origin, body }: Call) {
  const { EmailID, FilePath, MessageQuery } = body as SpeakUpRequest;
  const file = FilePath && `<p><a href="${origin}/${encodeURI(FilePath)}">Attachment</a></p>`;
  // The ampersand has to be replaced first. The other way round, the one in a fresh &lt; would be
  // escaped again and the reader would see the entity instead of the sign.
  const text = MessageQuery.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
  const to = String(tenant.settings['txtEmailTo']);
  world.outbox.push({
    kind: 'mail',
    to,
    subject: `A message from ${EmailID}`,
    body: `<p>${text}</p>${file}`,
  });
  return [{ message: 'PORTAL_MESSAGE_RECEIVED' }];
}

export const portalRegistrations: Subject = {
  visitors: {
    [`POST ${b2cRegister.register}`]: registerInvestor,
    [`GET ${loginModule.getTempData}`]: storedRecords,
    [`GET ${b2cRegister.getDistributorDetails}`]: distributorDetails,
    [`GET ${b2cRegister.getUserType}`]: kindOfUser,
    [`POST ${b2cRegister.speakUp}`]: speakUp,
  },
};
