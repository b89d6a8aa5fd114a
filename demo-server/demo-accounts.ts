import { demoProfiles } from '#demo-server/subjects/tenant-settings/demo-authorities';
import { userMasters } from '#demo-server/subjects/users/demo-masters';
import type { Account, TenantKind } from '#demo-server/world';
import { environment } from '#protocol/environment';
import type { UserMasterValue } from '#protocol/sign-in/user-record';

/** The password of all demo accounts. */
export const demoPassword = 'Harbour2026';
/** The PIN of all demo accounts at the portal for customers. */
export const demoPin = '2026';

interface Plan {
  readonly code: string;
  readonly name: readonly [first: string, last: string];
  /** The values that he has in the user masters. */
  readonly masters: readonly string[];
  /** His e-mail address, unless it follows from his name. */
  readonly email?: string;
  readonly type?: string;
  readonly authorities?: readonly (keyof typeof demoProfiles)[];
  readonly isManager?: boolean;
  readonly isTrainer?: boolean;
  readonly state?: Account['state'];
  readonly photo?: string;
  /** Whether he is an employee, or a guest who has signed up. */
  readonly belongs?: 'Guest' | 'Employee';
  /** What kind of customer he is, as the service writes it. */
  readonly customer?: string;
  /** His type of user and his role in the workflow of product requests. */
  readonly requests?: readonly [userType: string, designation?: string];
  /** The subsidiary and group of products whose compliance he answers for. */
  readonly answersFor?: readonly [subsidiary: string, level?: string];
  /** Whether he may use the learning system from the internet; true by default. */
  readonly hasAccess?: boolean;
  readonly more?: Partial<Account>;
}

const names = Object.keys(demoProfiles);

const plans: readonly Plan[] = [
  {
    code: 'learner',
    name: ['Ana', 'Lindqvist'],
    masters: ['South', 'Rotterdam', 'Quay', 'Crane operator'],
  },
  {
    code: 'veteran',
    name: ['Sofia', 'Brandt'],
    isTrainer: true,
    masters: ['South', 'Rotterdam', 'Coal quay', 'Crane operator'],
  },
  {
    code: 'manager',
    name: ['Tomas', 'Okafor'],
    photo: '/assets/demo/portrait.svg',
    masters: ['South', 'Rotterdam', 'Quay', 'Shift lead'],
    isManager: true,
    isTrainer: true,
  },
  {
    code: 'admin',
    name: ['Ines', 'Moreau'],
    masters: ['South', 'Rotterdam', 'People', 'Training manager'],
    type: 'Administrator',
    authorities: ['All rights'],
  },
  {
    code: 'lower',
    name: ['José', 'Novák'],
    masters: ['People', 'Clerk'],
    type: 'admin',
    more: { isNewcomer: true },
  },
  {
    code: 'locked',
    name: ['Ruth', 'Adeyemi'],
    masters: ['North', 'Groningen', 'Yard', 'Planner'],
    state: 'locked',
  },
  {
    code: 'gone',
    name: ['Jonas', 'Weber'],
    masters: ['Overseas', 'Singapore', 'Yard', 'Driver'],
    state: 'deactivated',
  },
  {
    code: 'viewer',
    name: ['Leila', 'Haddad'],
    masters: ['North', 'Utrecht', 'People', 'Clerk'],
    type: 'Administrator',
    authorities: ['Auditors'],
    more: { modules: ['index', 'elearn', 'learningpath', 'assess', 'library', 'report'] },
  },
  {
    code: 'deputy',
    name: ['Marek', 'Kowalski'],
    masters: ['South', 'Antwerp', 'People', 'Training manager'],
    type: 'Admin',
    authorities: ['Editors', 'Clean-up'],
  },
];

/** Customers for whom the portal has other answers than for most. */
const customers: readonly Plan[] = [
  { code: 'newcomer', name: ['Emil', 'Sandberg'], masters: [], more: { isNew: true } },
  { code: 'unconfirmed', name: ['Rosa', 'Ferreira'], masters: [], more: { isUnconfirmed: true } },
  { code: 'partnered', name: ['Noor', 'Visser'], masters: [], more: { isOfPartner: true } },
  {
    code: 'distributor',
    name: ['Hugo', 'Lambert'],
    masters: [],
    more: {
      distributor: { ArnNumber: 'ARN-10042', ArnName: 'Lambert & Sons', EuinNumber: 'E204518' },
    },
  },
  {
    code: 'small-distributor',
    name: ['Iris', 'Vega'],
    masters: [],
    more: {
      distributor: { ArnNumber: 'ARN-0123', ArnName: 'Vega Savings', EuinNumber: 'E123456' },
    },
  },
  {
    code: 'adviser',
    name: ['Rana', 'Aydin'],
    masters: [],
    more: {
      distributor: { ArnNumber: 'IN0042', ArnName: 'Aydin Advice', EuinNumber: 'E420042' },
    },
  },
  { code: 'underscore', name: ['Per-Erik', 'Holm'], masters: [], email: 'per_erik@holm.org' },
  {
    code: 'single',
    name: ['Mira', 'Horvat'],
    masters: [],
    more: { modules: ['elearn', 'support'] },
  },
];

/** People whom the sign-up by configured fields has to tell apart. */
const applicants: readonly Plan[] = [
  { code: 'guest', name: ['Lena', 'Berg'], masters: [], belongs: 'Guest' },
  { code: 'employee', name: ['Omar', 'Fofana'], masters: [], belongs: 'Employee' },
  // Two people of one family share an e-mail address.
  { code: 'father', name: ['Jan', 'Mulder'], masters: [], belongs: 'Employee' },
  { code: 'son', name: ['Jan', 'Mulder'], masters: [], belongs: 'Employee' },
];
/** People whom the company's own authentication service refuses. */
const refused: readonly Plan[] = [
  { code: 'barred', name: ['Petra', 'Vogel'], masters: [], hasAccess: false },
  { code: 'former', name: ['Luis', 'Ortega'], masters: [], type: 'Former admin' },
];
/** Two coaches, and a client who hasn't written to one yet. */
const coaches: readonly Plan[] = [
  { code: 'client', name: ['Nadia', 'Roth'], masters: [] },
  { code: 'coach', name: ['Greta', 'Lund'], masters: [], type: 'Coach' },
  { code: 'mentor', name: ['Samir', 'Aziz'], masters: [], type: 'Coach' },
];
/** People who make product requests, and those who answer them. */
const requesters: readonly Plan[] = [
  { code: 'cm', name: ['Clara', 'Moss'], masters: [], requests: ['CMS', 'CM'] },
  { code: 'pgm', name: ['Paul', 'Grimm'], masters: [], requests: ['CMS', 'PGM'] },
  { code: 'both', name: ['Bea', 'Olsen'], masters: [], requests: ['CMS', 'CM/PGM'] },
  { code: 'hcm', name: ['Henk', 'Claes'], masters: [], requests: ['CMS', 'HCM'] },
  { code: 'xrq', name: ['Xenia', 'Quist'], masters: [], requests: ['XRQ'] },
  { code: 'supplier', name: ['Sven', 'Lundgren'], masters: [], requests: ['Supplier'] },
];
/** People who use the calculators. The colleague shares the dealer's phone. */
const dealers: readonly Plan[] = [
  { code: 'dealer', name: ['Dora', 'Keller'], masters: [], customer: 'Dealer' },
  { code: 'colleague', name: ['Carl', 'Keller'], masters: [], customer: 'Dealer' },
  { code: 'guest', name: ['Gina', 'Rossi'], masters: [], customer: 'guest' },
];
/** People who answer for compliance. The second has no group of products. */
const officers: readonly Plan[] = [
  {
    code: 'officer',
    name: ['Olga', 'Feld'],
    masters: [],
    requests: ['CMS', 'HCM'],
    answersFor: ['ZBT', 'Furniture fittings'],
  },
  {
    code: 'assistant',
    name: ['Amir', 'Sayed'],
    masters: [],
    requests: ['CMS', 'HCM'],
    answersFor: ['ZBT'],
  },
];
const others: Partial<Record<TenantKind, readonly Plan[]>> = {
  calculator: [...requesters, ...dealers, ...officers],
  coaching: coaches,
  b2c: customers,
  external: refused,
  signup: applicants,
};

const firstNames = 'Aisha Bram Chiara Daan Elif Femke Goran Hana Ivo Jasmin Kofi Lotte Milan';
const lastNames = 'Abara Bakker Costa Dijkstra Eriksen Fontaine Garcia Hofman Ito Jansen Khan';
const places = [
  ['South', 'Rotterdam'],
  ['North', 'Groningen'],
  ['North', 'Utrecht'],
  ['Overseas', 'Singapore'],
  ['At sea'],
] as const;
const jobs = [
  ['Quay', 'Crane operator', 'Late', 'Crane pool'],
  ['Yard', 'Driver', 'Night', 'Cold store'],
  ['Gate', 'Clerk', 'Day', 'North terminal'],
  ['Yard', 'Planner', 'Automation', 'Day', 'Workshop: pumps'],
] as const;

/**
 * Types of users, in turn. Most are the company's own, so that learning paths can differ by them.
 */
const userTypes = [
  ...Array.from({ length: 7 }, () => ['Own staff']),
  ['Contractor'],
  ['Trainee'],
  ['Seasonal worker'],
];

/** The accounts of a tenant that can be tried. */
export function demoAccounts(domainID: number, tenant: string, kind: TenantKind): Account[] {
  const people = [...plans, ...(others[kind] ?? [])];
  return people.map((plan, i) => {
    const one = account(plan, domainID * 100 + i + 1, tenant);
    if (kind === 'b2c' || kind === 'investors') return { ...one, password: demoPin };
    if (kind !== 'coaching') return one;
    // Each person's own, since it serves to sign in.
    const MobileNumber = `+9198765432${String(i).padStart(2, '0')}`;
    return { ...one, person: { ...one.person, MobileNumber } };
  });
}

/** The rest of the staff, so that lists and searches have content. */
export function demoStaff(domainID: number, tenant: string, count: number): Account[] {
  const [first, last] = [firstNames.split(' '), lastNames.split(' ')];
  const pick = <Value>(values: readonly Value[], i: number) => values[i % values.length] as Value;
  return Array.from({ length: count }, (_, i) => {
    const name = [pick(first, i), pick(last, i)] as const;
    const namesakes = Math.floor(i / (first.length * last.length));
    const plan: Plan = {
      code: `E${String(i + 1).padStart(5, '0')}`,
      name: i === 12 ? ['Ann & Bo', 'Smith, <b>jr.</b>'] : name,
      ...(namesakes && {
        email: `${name.join('.')}${namesakes + 1}@${tenant}.example`.toLowerCase(),
      }),
      masters: [...pick(places, i), ...pick(jobs, i), ...pick(userTypes, i)],
      more: i % 5 === 2 ? { language: 'nl' } : {},
      state: i % 17 === 3 ? 'locked' : i % 23 === 5 ? 'deactivated' : 'active',
    };
    return account(plan, domainID * 100_000 + i, tenant);
  });
}

function account(plan: Plan, id: number, tenant: string): Account {
  const [FirstName, LastName] = plan.name;
  const letters = `${FirstName}.${LastName}`.normalize('NFD'); // without accents
  const name = letters.replace(/[^\w.-]/g, '');
  const email = `${name}@${tenant}.example`.toLowerCase();
  return {
    ...plan.more,
    password: demoPassword,
    ssoKey: `sso-${plan.code}-${id}`,
    state: plan.state ?? 'active',
    joined: `20${10 + (id % 15)}-0${1 + (id % 9)}-1${id % 10}T00:00:00`,
    authorityIDs: (plan.authorities ?? []).map((name) => names.indexOf(name) + 1),
    person: {
      id,
      UserCode: plan.code,
      Salutation: '',
      full_name: `${FirstName} ${LastName}`,
      FirstName,
      MiddleName: '',
      LastName,
      ScreenName: FirstName,
      Email: plan.email ?? email,
      Address: '4 Quay Road',
      CountyID: 1,
      StateID: 1,
      CityID: 1,
      CountryName: 'Netherlands',
      StateName: 'South Holland',
      CityName: 'Rotterdam',
      MobileNumber: `+3161234${id % 10000}`,
      PhoneNumber: '',
      TimeZoneID: 1,
      UserPhoto: plan.photo ?? '',
      Gender: '',
      UserType: plan.type ?? 'User',
      InternetAccess: plan.hasAccess === false ? 'No' : 'Yes',
      ActiveDays: 365,
      UCMMCode: `UCMM${id}`,
      isManager: plan.isManager ? 1 : 0,
      hideProfile: 0,
      userAccessLevel: plan.type ?? 'User',
      UserMasters: [...userMasters(plan.masters), ...belonging(plan)],
      DateFormateID: 1,
      DateFormat: 'dd/MM/yyyy',
      UserRole: JSON.stringify([
        {
          USER: 'USER',
          MANAGER: plan.isManager ? 'MANAGER' : '-',
          TRAINER: plan.isTrainer ? 'TRAINER' : '-',
        },
      ]),
    },
  };
}

function belonging({ answersFor, belongs, customer, requests }: Plan): UserMasterValue[] {
  const [userType, designation] = requests ?? [belongs];
  const [subsidiary, level] = answersFor ?? [];
  const guestID = userType === 'Guest' ? 9001 : 9002;
  return [
    ...(userType ? [masterValue('UserType', 90, userType, guestID)] : []),
    ...(customer ? [masterValue('CustomerType', 92, customer, 9201)] : []),
    ...(designation ? [masterValue('Designation', 91, designation, 9101)] : []),
    ...(subsidiary
      ? [masterValue(environment.complianceMasters.subsidiary, 93, subsidiary, 9301)]
      : []),
    ...(level ? [masterValue(environment.complianceMasters.level, 94, level, 9401)] : []),
  ];
}

function masterValue(UserMaster_Name: string, id: number, value: string, valueID: number) {
  const master = { Ref_UserMaster_ID: id, UserMaster_Name, Sequence: id };
  return { ...master, Ref_UserMasterData_ID: valueID, UserMasterData_Name: value };
}
