/*
 * Lets administrators look up, add and change the companies of their tenant. A company holds
 * values for fields and ticks for values of masters, while the definitions, kept elsewhere, say
 * which fields exist and for which type. Companies are stored with the names of user fields, so
 * requests and replies are translated on the way in and out. Saving works on the tenant's list in
 * place, and searches and details read that same list.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { companyDefinitionsOf, idsIn } from '#demo-server/subjects/users/definitions';
import { fieldRow } from '#demo-server/subjects/users/field-rows';
import { companyMasters } from '#demo-server/subjects/users/masters';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { addModifyCompanyFields } from '#protocol/users/paths';
import type {
  CompanyFieldDetails,
  CompanyFieldRecord,
  UserFieldMappingRow,
  UsersByField,
} from '#protocol/users/user-record';

const pages = [page('companies/addmodify', 'People', 'Add and change companies')];

/**
 * A company as stored. Saving puts a new object in its place instead of changing it.
 */
interface Company {
  readonly code: string;
  readonly type: string;
  /**
   * Ids of the ticked master values, with commas between them, as in `CV1,CV3`.
   */
  readonly masterDataIDs: string;
  readonly fields: readonly UserFieldMappingRow[];
}

const value = (userFieldCode: string, userFieldStartValue: string): UserFieldMappingRow => ({
  userFieldCode,
  userFieldStartValue,
  userFieldEndValue: '',
  isEncrypted: false,
});

export const companiesOf = perTenant((): Company[] => [
  {
    code: 'C1',
    type: 'SUPPLIER',
    masterDataIDs: 'CV1,CV3',
    fields: [value('F1', 'Scheldt Ropes'), value('F2', 'Mar 09 2021 11:59 PM')],
  },
  {
    code: 'C2',
    type: 'SUPPLIER',
    masterDataIDs: 'CV2,CV4',
    fields: [value('F1', 'Maas Bearings')],
  },
  {
    code: 'C3',
    type: 'CARRIER',
    masterDataIDs: 'CV5',
    fields: [value('F1', 'Lek Barges'), value('F3', '14')],
  },
]);

/** The fields for companies of a type. Those without a type are for all. */
function definitionsFor(tenant: Tenant, type: string) {
  // Without a type, only the fields for all companies are left.
  return companyDefinitionsOf(tenant).definitions.filter(
    ({ isActive, record }) => isActive && ['', type].includes(String(record['masterTypeCode'])),
  );
}

function configuration({ tenant, query }: Call) {
  const own = definitionsFor(tenant, query.get('MasterTypeCode') ?? '');
  return own.map((one) => {
    // `fieldRow` gets the number of fields for this type, not of all definitions. Its names for
    // users are then swapped for those of companies.
    const { UserMasterOrField, UserMasterAndFieldName, ...row } = fieldRow(one, own.length);
    return {
      ...row,
      CompanyMasterOrField: UserMasterOrField.replace('User', 'Company'),
      CompanyMasterAndFieldName: UserMasterAndFieldName,
      CompanyMasterFieldCode: one.id,
    };
  });
}

function search({ tenant, body }: Call): UsersByField {
  const wanted = new Set(idsIn((body as ReportSearchObject).MasterDataIDs));
  const masters = companyMasters(tenant).map(({ KeyID, KeyName, FilterCol }) => ({
    id: KeyID,
    name: KeyName,
    values: new Map(FilterCol.map((one) => [String(one.MasterDataID), one.MasterDataName])),
  }));
  // Values of one master are alternatives, but each master asked for must match. If CV1 and CV2
  // belong to one master and CV3 to another, asking for all three finds C1 (CV1, CV3) but not C2
  // (CV2, CV4). A master without a wanted value doesn't count, so an empty search finds every
  // company.
  const found = companiesOf(tenant).filter(({ masterDataIDs }) => {
    const own = idsIn(masterDataIDs);
    return masters.every(({ values }) => {
      const asked = [...values.keys()].filter((id) => wanted.has(id));
      return !asked.length || asked.some((id) => own.includes(id));
    });
  });
  // Inactive definitions are included, because companies can still hold values for them.
  const names = new Map(companyDefinitionsOf(tenant).definitions.map(({ id, name }) => [id, name]));
  // Two flat lists, with a row per field and a row per ticked value; `Ref_Company_ID` ties them to
  // their company.
  return {
    Users: found.flatMap(({ code, fields }) =>
      fields.map((row) => ({
        Ref_Company_ID: code,
        UserFieldName: names.get(String(row.userFieldCode)) ?? '',
        UserFieldStartValue: row.userFieldStartValue,
        UserFieldEndValue: row.userFieldEndValue,
      })),
    ),
    Masters: found.flatMap(({ code, masterDataIDs }) =>
      idsIn(masterDataIDs).flatMap((id) =>
        masters
          .filter(({ values }) => values.has(id))
          .map((master) => ({
            Ref_Company_ID: code,
            MasterName: master.name,
            UserMaster: master.values.get(id) ?? '',
            UserMasterID: master.id,
          })),
      ),
    ),
  };
}

/**
 * The company's code arrives as `UserID`. An unknown code gives an empty list.
 */
function details({ tenant, query }: Call): CompanyFieldDetails[] {
  return companiesOf(tenant)
    .filter(({ code }) => code === query.get('UserID'))
    .map(({ code, type, masterDataIDs, fields }) => ({
      companyCode: code,
      authorityIDs: '',
      masterTypeCode: type,
      userMasterDataIDs: masterDataIDs,
      userFieldMapping: fields,
    }));
}

/** A company's type. The record doesn't name it, so it follows from the fields in it, or stays. */
function typeOf(tenant: Tenant, record: CompanyFieldRecord, known?: Company): string {
  const { definitions, values } = companyDefinitionsOf(tenant);
  const ticked = new Set(idsIn(record.companyMasterDataIDs));
  // A ticked value counts for the master it belongs to, since the type is stated on the definition
  // and not on the value.
  const used = new Set([
    ...record.companyFieldMapping.map(({ companyFieldCode }) => String(companyFieldCode)),
    ...values.filter(({ id }) => ticked.has(id)).map(({ master }) => master),
  ]);
  const types = definitions
    .filter(({ id }) => used.has(id))
    .map((one) => String(one.record['masterTypeCode']));
  // Fields for all companies have an empty type and are passed over. The first type in the order
  // of the definitions wins, then the type known before.
  return types.find(Boolean) ?? known?.type ?? '';
}

function save({ tenant, body }: Call): string {
  const record = body as CompanyFieldRecord;
  const companies = companiesOf(tenant);
  const at = companies.findIndex(({ code }) => code === String(record.ref_Company_ID));
  const fields = record.companyFieldMapping.map((row) => ({
    userFieldCode: row.companyFieldCode,
    userFieldStartValue: row.companyFieldStartValue,
    userFieldEndValue: row.companyFieldEndValue,
    isEncrypted: row.isEncrypted,
  }));
  // F1 serves as the company's name, which no other company may have. A new "Maas Bearings" is
  // refused because of C2, while C2 itself can be saved under that name.
  const name = fields.find(({ userFieldCode }) => userFieldCode === 'F1')?.userFieldStartValue;
  const isTaken = companies.some(
    (one, i) =>
      i !== at &&
      one.fields.some((row) => row.userFieldCode === 'F1' && row.userFieldStartValue === name),
  );
  if (isTaken) return 'USERCODEEXISTS';
  const { definitions } = companyDefinitionsOf(tenant);
  // Active definitions of all types count here, so an active field left out of the record is
  // dropped, and one with an inactive definition is kept.
  const asked = new Set(definitions.filter(({ isActive }) => isActive).map(({ id }) => id));
  /** Fields that the form doesn't have stay as they were. */
  const kept = (companies[at]?.fields ?? []).filter(
    ({ userFieldCode }) => !asked.has(String(userFieldCode)),
  );
  // With three companies the next code is C4. Nothing here removes companies, so the count gives a
  // free number; deletion would need another way of numbering.
  const company = {
    code: companies[at]?.code ?? `C${companies.length + 1}`,
    type: typeOf(tenant, record, companies[at]),
    masterDataIDs: record.companyMasterDataIDs,
    fields: [...fields, ...kept],
  };
  if (at < 0) companies.push(company);
  else companies[at] = company;
  // `at` still holds the position from before the change, so it tells an added company from a
  // changed one.
  return at < 0 ? 'USERADDED' : 'USERMODIFIED';
}

/** The editor for companies, with the fields of their type. */
export const companyEditor: Subject = {
  pages,
  administrators: {
    [`GET ${addModifyCompanyFields.getFieldsConfig}`]: onPages('view', pages, configuration),
    [`POST ${addModifyCompanyFields.supplierSearchList}`]: onPages('view', pages, search),
    [`GET ${addModifyCompanyFields.getSupplierDetails}`]: onPages('view', pages, details),
    [`POST ${addModifyCompanyFields.addmodifySupplier}`]: onPages('edit', pages, save),
  },
};
