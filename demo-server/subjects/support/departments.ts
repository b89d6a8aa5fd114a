/*
 * Keeps the support departments of each tenant and lets administrators list, save and delete them.
 * Saving and deleting change the array from departmentsOf in place, so they rely on getting the
 * same array at the next call. Learners' tickets read that array through offeredDepartments, or a
 * fixed list when the mode isn't 'Normal'.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type {
  SupportDepartmentRequest,
  SupportManagerRow,
  SupportManagerStatusRequest,
} from '#protocol/support/departments';
import { supportModule } from '#protocol/support/paths';

const pages = [page('supportmanagement', 'Support desk', 'Departments')];

/** The support departments. Their flags are written in several ways, as in old records. */
export const departmentsOf = perTenant(({ name }): SupportManagerRow[] => {
  const host = `${name.toLowerCase()}.example`;
  // The last three rows have no CC_Email, BCC_Email or Speakup at all, so readers must cope with
  // missing fields as well as with empty ones.
  return [
    {
      Ref_SManager_ID: 1,
      SManager_Name: 'Training office',
      SManager_Email: `training@${host}, ingrid@${host}`,
      CC_Email: '',
      BCC_Email: `archive@${host}`,
      Speakup: 1,
    },
    {
      Ref_SManager_ID: 2,
      SManager_Name: 'IT service desk',
      SManager_Email: `it@${host},night shift@quay`,
      CC_Email: `it-lead@${host}`,
      BCC_Email: '',
      Speakup: 'True',
    },
    {
      Ref_SManager_ID: 3,
      SManager_Name: 'Human resources',
      SManager_Email: `people@${host}`,
      CC_Email: '',
      BCC_Email: '',
      Speakup: '0',
    },
    ...['Quay north', 'Quay south', 'Rail yard'].map((SManager_Name, i) => ({
      Ref_SManager_ID: 4 + i,
      SManager_Name,
      SManager_Email: `${SManager_Name.toLowerCase().replace(' ', '-')}@${host}`,
    })),
  ];
});

/** The departments of tenants in full mode, which nobody can change here. */
const fullDepartments = ({ name }: Tenant): SupportManagerRow[] => [
  {
    Ref_SManager_ID: 901,
    SManager_Name: 'Central help desk',
    SManager_Email: `helpdesk@${name.toLowerCase()}.example`,
  },
];

/** The departments that learners can write to in this mode. */
export const offeredDepartments = (tenant: Tenant, mode: string) =>
  mode === 'Normal' ? departmentsOf(tenant) : fullDepartments(tenant);

/**
 * Adds a department if the request has no id, and otherwise replaces the whole row with that id.
 * Problems are told in the message of a normal reply, not thrown.
 */
function save({ body, tenant }: Call): { message: string }[] {
  const sent = body as SupportDepartmentRequest;
  const departments = departmentsOf(tenant);
  const id = sent.refsmanagerID;
  // The row being changed is left out, so that a department can keep its own name. Without an id
  // no row is left out. Case and outer spaces don't make a name different: ' it service desk ' is
  // taken.
  const isTaken = departments.some(
    ({ Ref_SManager_ID, SManager_Name }) =>
      String(Ref_SManager_ID) !== String(id) &&
      SManager_Name.toLowerCase() === sent.managerName.trim().toLowerCase(),
  );
  if (isTaken) return [{ message: 'Department already exists' }];
  const ids = departments.map((one) => Number(one.Ref_SManager_ID));
  // Ids 1 to 6 give 7 for a new row. The 0 is for an empty list, where Math.max would otherwise
  // give -Infinity.
  const row: SupportManagerRow = {
    Ref_SManager_ID: Number(id ?? Math.max(0, ...ids) + 1),
    SManager_Name: sent.managerName.trim(),
    SManager_Email: sent.managerEmail,
    CC_Email: sent.ccEmail,
    BCC_Email: sent.bccEmail,
    Speakup: sent.Speakup ?? 0,
  };
  const at = ids.indexOf(Number(id));
  // Comes before the push, or a change to a department that was deleted meanwhile would add it
  // again.
  if (id !== undefined && at < 0) return [{ message: 'Invalid department' }];
  if (at < 0) departments.push(row);
  else departments[at] = row;
  return [{ message: at < 0 ? 'Department added' : 'Department changed' }];
}

function remove({ body, tenant }: Call): { message: string }[] {
  const { Flag, Ref_SManager_ID: id } = body as SupportManagerStatusRequest;
  const departments = departmentsOf(tenant);
  const at = departments.findIndex((one) => String(one.Ref_SManager_ID) === String(id));
  // The check on `at` must come before the splice, since splice(-1, 1) would delete the last
  // department.
  if ((Flag as string) !== 'DELETE' || at < 0) return [{ message: 'Invalid department' }];
  departments.splice(at, 1);
  return [{ message: 'Department deleted' }];
}

export const supportDepartments: Subject = {
  pages,
  administrators: {
    [`GET ${supportModule.getSupportManagerList}`]: onPages('view', pages, ({ tenant }) => {
      const rows = departmentsOf(tenant);
      // An empty list is sent as a list with one empty string.
      return rows.length ? rows : [''];
    }),
    [`GET ${supportModule.getSupportManagerDetailsById}`]: onPages(
      'view',
      pages,
      ({ query, tenant }) =>
        departmentsOf(tenant).filter(
          (one) => String(one.Ref_SManager_ID) === query.get('Ref_SManager_ID'),
        ),
    ),
    [`POST ${supportModule.postSupportDepartment}`]: onPages('edit', pages, save),
    [`POST ${supportModule.supportManagerDelete}`]: onPages('delete', pages, remove),
  },
};
