import { numberOf } from '#protocol/number-of';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { newUser, type UserDetailsRecord } from '#protocol/users/user-details';
import { dayEndText, recordDay } from '#protocol/users/user-record';

/** What the form holds: days as "2021-03-09", choices as texts. */
export interface DetailsForm extends Omit<
  UserDetailsRecord,
  | 'AuthorityIDs'
  | 'DateFormateID'
  | 'Ref_Domain_ID'
  | 'Ref_User_ID'
  | 'TimeZoneID'
  | 'UserAccessLevel'
  | 'UserActive'
  | 'UserImage'
  | 'UserMasterDataIDs'
> {
  readonly UserImage: File | string;
  readonly TimeZoneID: string;
  readonly DateFormateID: string;
}

const idText = (id: number) => String(numberOf(id) || '');

export function readDetails(stored: Partial<UserDetailsRecord>): DetailsForm {
  const { TimeZoneID, DateFormateID, ...user } = { ...newUser, ...stored };
  return {
    UserCode: user.UserCode,
    Salutation: user.Salutation,
    FirstName: user.FirstName,
    MiddleName: user.MiddleName,
    LastName: user.LastName,
    MobileNumber: user.MobileNumber,
    EmailID: user.EmailID,
    Address: user.Address,
    UserImage: user.UserImage,
    Password: '', // a stored one is never shown
    DateOfJoining: recordDay(user.DateOfJoining),
    DateOfBirth: recordDay(user.DateOfBirth),
    ReportingAuthority: user.ReportingAuthority,
    UserType: user.UserType,
    TimeZoneID: idText(TimeZoneID),
    DateFormateID: idText(DateFormateID),
  };
}

/** A copy for the server; after a refusal the form still holds days. */
export function writeDetails(
  form: DetailsForm,
  stored: Partial<UserDetailsRecord>,
  chosen: Pick<UserDetailsRecord, 'AuthorityIDs' | 'Ref_Domain_ID' | 'UserMasterDataIDs'>,
): UserDetailsRecord {
  return {
    ...newUser,
    ...form,
    ...chosen,
    Ref_User_ID: numberOf(stored.Ref_User_ID),
    UserActive: stored.UserActive ?? true,
    UserImage: typeof form.UserImage === 'string' ? form.UserImage : '',
    Password: form.Password || (stored.Password ?? ''),
    DateOfJoining: dayEndText(form.DateOfJoining),
    DateOfBirth: dayEndText(form.DateOfBirth),
    TimeZoneID: Number(form.TimeZoneID),
    DateFormateID: Number(form.DateFormateID),
  };
}

/** Fields whose names say "like" look for what contains the word, unless it names several. */
export function searchBody(search: ReportSearchObject) {
  const names = search.SearchBy.split(',');
  const values = search.SearchValue.split('~#').map((value, i) =>
    /like/i.test(names[i] ?? '') && !value.includes(',') ? `%${value}%` : value,
  );
  return {
    DomainID: search.DomainID,
    SearchBy: names.join(),
    SearchValue: values.join('~#'),
    UserFieldCode: '',
    UserFieldValue: '',
    MasterDataIDs: search.MasterDataIDs,
    AudienceIDs: '',
  };
}
