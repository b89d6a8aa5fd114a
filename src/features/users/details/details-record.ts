import { numberOf } from '#protocol/number-of';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { newUser, type UserDetailsRecord } from '#protocol/users/user-details';
import { dayEndText, recordDay } from '#protocol/users/user-record';

/** The values of the form. Days are written "2021-03-09", and choices are texts. */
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
    Password: '', // never sent to the client
    DateOfJoining: recordDay(user.DateOfJoining),
    DateOfBirth: recordDay(user.DateOfBirth),
    ReportingAuthority: user.ReportingAuthority,
    UserType: user.UserType,
    TimeZoneID: idText(TimeZoneID),
    DateFormateID: idText(DateFormateID),
  };
}

/** The record to save. It is a copy, since after a refusal the form still needs its own values. */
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
    UserActive: stored.UserActive ?? true, // as it came, so that no unknown word activates anybody
    UserImage: typeof form.UserImage === 'string' ? form.UserImage : '',
    Password: form.Password || (stored.Password ?? ''),
    DateOfJoining: dayEndText(form.DateOfJoining),
    DateOfBirth: dayEndText(form.DateOfBirth),
    TimeZoneID: Number(form.TimeZoneID),
    DateFormateID: Number(form.DateFormateID),
  };
}

/**
 * The search request. Fields whose names contain "like" find parts of words, unless several words
 * are given.
 */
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
