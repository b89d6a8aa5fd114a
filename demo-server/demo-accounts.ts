import type { Account, RightsProfile } from '#demo-server/world';
import type { UserMasterValue } from '#protocol/user-record';

/** Opens every demo account. */
export const demoPassword = 'Harbour2026';

interface Plan {
  readonly code: string;
  readonly name: readonly [first: string, last: string];
  readonly work: readonly [designation: string, department: string];
  readonly type?: string;
  readonly isManager?: boolean;
  readonly state?: Account['state'];
}

const plans: readonly Plan[] = [
  { code: 'learner', name: ['Ana', 'Lindqvist'], work: ['Crane operator', 'Quay'] },
  {
    code: 'manager',
    name: ['Tomas', 'Okafor'],
    work: ['Shift lead', 'Quay'],
    isManager: true,
  },
  {
    code: 'admin',
    name: ['Ines', 'Moreau'],
    work: ['Training manager', 'People'],
    type: 'Administrator',
  },
  { code: 'lower', name: ['Pavel', 'Novak'], work: ['Clerk', 'People'], type: 'admin' },
  { code: 'locked', name: ['Ruth', 'Adeyemi'], work: ['Planner', 'Yard'], state: 'locked' },
  { code: 'gone', name: ['Jonas', 'Weber'], work: ['Driver', 'Yard'], state: 'deactivated' },
];

/** Two profiles, so that pages have to put rights together. */
const editor: RightsProfile = { allowEdit: 1, allowView: 0, allowDelete: 0 };
const cleaner: RightsProfile = { allowEdit: 0, allowView: 1, allowDelete: 1 };

/** The people of one tenant. */
export function demoAccounts(domainID: number, tenant: string): Account[] {
  return plans.map((plan, i) => account(plan, domainID * 100 + i + 1, tenant));
}

function account(plan: Plan, id: number, tenant: string): Account {
  const [FirstName, LastName] = plan.name;
  const email = `${FirstName}.${LastName}@${tenant}.example`.toLowerCase();
  return {
    password: demoPassword,
    ssoKey: `sso-${plan.code}-${id}`,
    state: plan.state ?? 'active',
    rights: plan.type === 'Administrator' ? [editor, cleaner] : [],
    person: {
      id,
      UserCode: plan.code,
      Salutation: '',
      full_name: `${FirstName} ${LastName}`,
      FirstName,
      MiddleName: '',
      LastName,
      ScreenName: FirstName,
      Email: email,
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
      UserPhoto: '',
      Gender: '',
      UserType: plan.type ?? 'User',
      InternetAccess: 'Yes',
      ActiveDays: 365,
      UCMMCode: `UCMM${id}`,
      isManager: plan.isManager ? 1 : 0,
      hideProfile: 0,
      userAccessLevel: plan.type ?? 'User',
      UserMasters: masters(plan.work),
      DateFormateID: 1,
      DateFormat: 'dd/MM/yyyy',
      UserRole: JSON.stringify([
        { USER: 'USER', MANAGER: plan.isManager ? 'MANAGER' : '-', TRAINER: '-' },
      ]),
    },
  };
}

function masters([designation, department]: Plan['work']): UserMasterValue[] {
  const values = { Designation: designation, Department: department, City: 'Rotterdam' };
  return Object.entries(values).map(([UserMaster_Name, UserMasterData_Name], i) => ({
    Ref_UserMaster_ID: i + 1,
    UserMaster_Name,
    Ref_UserMasterData_ID: i + 1,
    UserMasterData_Name,
    Sequence: i + 1,
  }));
}
