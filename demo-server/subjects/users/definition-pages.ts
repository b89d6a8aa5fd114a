/*
 * Links the endpoints for masters, fields and their values to replies, and names the pages they
 * belong to. Two sets of replies come from definitionAnswers, one over the users' definitions and
 * one over the companies', each with its own checks on what is in use. A change to the users'
 * definitions also refreshes the tenant's list of offered masters and adds rows for new masters to
 * the records of accounts and staff. Companies have no such follow-up.
 */
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { definitionAnswers } from '#demo-server/subjects/users/definition-answers';
import { companiesOf } from '#demo-server/subjects/users/company-editor';
import {
  companyDefinitionsOf,
  definitionsOf,
  idsIn,
  offeredMasters,
} from '#demo-server/subjects/users/definitions';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { valuesOf } from '#demo-server/subjects/users/user-values';
import type { Subject, Tenant } from '#demo-server/world';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import {
  companyWire,
  type ControlTypeRow,
  type MasterCategoryRow,
  type MasterTypeRow,
  userWire,
} from '#protocol/users/definitions';
import {
  addModifyCompanyFields,
  addModifyUserFields,
  CompanyMaster,
  UserMaster,
} from '#protocol/users/paths';

/**
 * Serves both as the subject's pages and as the pages that edit passes on for its check, so a page
 * added here counts for saving too.
 */
const pages = [
  page('users/masters', 'People', 'User masters and fields'),
  page('users/masterdata', 'People', 'User master data'),
  page('companies/masters', 'People', 'Company masters and fields'),
  page('companies/masterdata', 'People', 'Company master data'),
];

/**
 * The first name in each row is the use, and the rest are controls. Codes come from positions:
 * ListView is CT101, TextBox is CT201 and File Upload is CT304. Moving a row or a name therefore
 * changes the codes that forms send back.
 */
const controls: readonly ControlTypeRow[] = (
  [
    ['UserMaster', 'ListView', 'TreeView', 'Checkbox', 'RadioBox'],
    ['UserField', 'TextBox', 'Date', 'Date Range', 'Number Range'],
    ['DomainSetting', 'DropDown', 'RadioButton', 'Switch', 'File Upload'],
  ] as const
).flatMap(([ControlUseFor, ...names], group) =>
  names.map((ControlType, i) => ({
    ControlType,
    ControlTypeCode: `CT${group + 1}0${i + 1}`,
    ControlUseFor,
  })),
);

/**
 * The demo definitions store these codes as masterCategoryCode, so a code changed here must change
 * there too.
 */
const categories: readonly MasterCategoryRow[] = [
  { CategoryCode: 'PERSONAL', CategoryName: 'Personal' },
  { CategoryCode: 'BUSINESS', CategoryName: 'Business' },
];

/**
 * The company definitions store these codes as masterTypeCode.
 */
const types: readonly MasterTypeRow[] = [
  { masterTypeCode: 'SUPPLIER', masterTypeName: 'Supplier' },
  { masterTypeCode: 'CARRIER', masterTypeName: 'Carrier' },
];

/** Adds new user masters to all users' records, so that users are asked for a value. */
function nameMasters(tenant: Tenant, masters: readonly MasterFilterGroup[]): void {
  for (const account of [...tenant.accounts, ...tenant.staff]) {
    const { person } = account;
    // A master that the record already names is skipped. One that is deactivated and later
    // activated again thus gets no second row, and the user's earlier value stays.
    const own = new Set(person.UserMasters.map((row) => row.Ref_UserMaster_ID));
    // KeyID may be a number or text, while the rows hold numbers, hence the conversion. New value
    // ids start at 1, so the 0 used here can't be mistaken for one of them.
    const missing = masters
      .filter(({ KeyID }) => !own.has(Number(KeyID)))
      .map(({ KeyID, KeyName, Sequence = 0 }) => ({
        Ref_UserMaster_ID: Number(KeyID),
        UserMaster_Name: KeyName,
        Ref_UserMasterData_ID: 0,
        UserMasterData_Name: '-',
        Sequence,
      }));
    if (missing.length) {
      // Assigns a new person with a new list instead of adding to the old one, so code that still
      // holds the earlier record doesn't see it change.
      account.person = { ...person, UserMasters: [...person.UserMasters, ...missing] };
    }
  }
}

const users = definitionAnswers({
  wire: userWire,
  // Runs for reading as well as writing, and so before a save or bulk change touches the
  // definitions. Without the first call, the changed step might find new masters already in its
  // list and add them to nobody's record.
  of: (tenant) => {
    mastersOf(tenant); // keeps the masters as they were before the change
    return definitionsOf(tenant);
  },
  prefix: '',
  controls,
  // Records hold the value's id as a number, but definitions use text, so it is converted before
  // comparing.
  isUsed: ({ tenant }, value) =>
    [...tenant.accounts, ...tenant.staff].some(({ person }) =>
      person.UserMasters.some(({ Ref_UserMasterData_ID: id }) => String(id) === value),
    ),
  // A row with a blank start value doesn't count as data, so a field that nobody has filled in can
  // still be deleted.
  isFilled: ({ tenant }, field) =>
    [...tenant.accounts, ...tenant.staff].some((account) =>
      valuesOf(tenant, account).some(
        (row) => row.userFieldCode === field && row.userFieldStartValue !== '',
      ),
    ),
  // The known ids must be collected before the splice, which overwrites them. The array is
  // refilled in place so that whoever holds it sees the new masters. Only masters absent from the
  // earlier list are then added to people's records.
  changed: ({ tenant }) => {
    const offered = mastersOf(tenant);
    const known = new Set(offered.map(({ KeyID }) => KeyID));
    offered.splice(0, offered.length, ...offeredMasters(definitionsOf(tenant)));
    nameMasters(
      tenant,
      offered.filter(({ KeyID }) => !known.has(KeyID)),
    );
  },
});

const companies = definitionAnswers({
  wire: companyWire,
  of: companyDefinitionsOf,
  prefix: 'CM',
  controls,
  // The ids are split and compared whole, so CV1 isn't found in a company that has only CV10.
  isUsed: ({ tenant }, value) =>
    companiesOf(tenant).some(({ masterDataIDs }) => idsIn(masterDataIDs).includes(value)),
  // A company counts as soon as it lists the field, whatever value it has there.
  isFilled: ({ tenant }, field) =>
    companiesOf(tenant).some(({ fields }) =>
      fields.some(({ userFieldCode }) => userFieldCode === field),
    ),
});

/** A reply for callers who may edit one of the pages. */
const edit = (reply: Parameters<typeof onPages>[2]) => onPages('edit', pages, reply);

/** The fields and lists of values for users and companies. */
export const definitionPages: Subject = {
  pages,
  administrators: {
    // The fixed lists are the same for all tenants. Below, the POST replies go through edit, while
    // the GET replies are given as they are.
    [`GET ${addModifyUserFields.getControlType}`]: () => controls,
    [`GET ${addModifyCompanyFields.masterCategories}`]: () => categories,
    [`GET ${addModifyCompanyFields.getMasterType}`]: () => types,

    [`GET ${UserMaster.getUserMasterList}`]: users.list,
    [`GET ${UserMaster.getUserMasterDetails}`]: users.details('UserMasterID'),
    [`GET ${addModifyUserFields.getUserFieldDetails}`]: users.details('UserFieldCode'),
    [`POST ${UserMaster.addModifyUserMaster}`]: edit(users.save(true, 'USERMASTERISEXISTS')),
    [`POST ${addModifyUserFields.postUserFields}`]: edit(users.save(false, 'USERMASTERISEXISTS')),
    [`POST ${UserMaster.manageUserMaster}`]: edit(users.manage('masters', 'USERMASTERMAPPED')),
    [`POST ${addModifyUserFields.manageUserFields}`]: edit(
      users.manage('fields', 'USERFIELDMAPPED'),
    ),
    [`GET ${UserMaster.getUserMasterDataList}`]: users.valueList,
    [`GET ${UserMaster.getUserMasterDataDetails}`]: users.valueDetails('UserMasterDataID'),
    [`GET ${UserMaster.getParentUserMasterList}`]: users.parents('UserMasterID'),
    [`POST ${UserMaster.addModifyUserMasterData}`]: edit(users.saveValue('USERMASTERDATAISEXISTS')),
    [`POST ${UserMaster.manageUserMasterData}`]: edit(
      users.manage('values', 'USERMASTERDATAMAPPED'),
    ),

    [`GET ${CompanyMaster.getCompanyMasterList}`]: companies.list,
    [`GET ${CompanyMaster.getCompanyMasterDetails}`]: companies.details('CompanyMasterCode'),
    [`GET ${addModifyCompanyFields.getCompanyFieldDetails}`]: companies.details('CompanyFieldCode'),
    [`POST ${CompanyMaster.addModifyCompanyMaster}`]: edit(
      companies.save(true, 'COMPANYMASTERISEXISTS'),
    ),
    [`POST ${addModifyCompanyFields.postCompanyFields}`]: edit(
      companies.save(false, 'COMPANYMASTERISEXISTS'),
    ),
    [`POST ${CompanyMaster.manageCompanyMaster}`]: edit(
      companies.manage('masters', 'COMPANYMASTERMAPPED'),
    ),
    [`POST ${addModifyCompanyFields.manageCompanyFields}`]: edit(
      companies.manage('fields', 'COMPANYFIELDMAPPED'),
    ),
    [`GET ${CompanyMaster.getCompanyMasterDataList}`]: companies.valueList,
    [`GET ${CompanyMaster.getCompanyMasterDataDetails}`]:
      companies.valueDetails('CompanyMasterDataCode'),
    [`GET ${CompanyMaster.getParentCompanyMasterList}`]: companies.parents('CompanyMasterCode'),
    [`POST ${CompanyMaster.addModifyCompanyMasterData}`]: edit(
      companies.saveValue('COMPANYMASTERDATAISEXISTS'),
    ),
    [`POST ${CompanyMaster.manageCompanyMasterData}`]: edit(
      companies.manage('values', 'COMPANYMASTERDATAMAPPED'),
    ),
  },
};
