/*
 * Lets a caller change his own profile, contact data and photo, and lists the time zones to choose
 * from. Each change puts a new object in `account.person` instead of editing the old one, so code
 * that still holds the earlier object sees the earlier values. Refusals are reported as words in
 * the reply, not as errors.
 */
import type { Call, Subject } from '#demo-server/world';
import { userProfile } from '#protocol/home/paths';
import {
  type ContactChangeRequest,
  dateFormats,
  type TimeZoneRow,
  type UserProfileRecord,
} from '#protocol/home/profile';
import { multitenancy } from '#protocol/tenant-settings/paths';

const timeZones: readonly TimeZoneRow[] = [
  { Ref_TimeZone_ID: 1, TimeZone_Name: '(UTC+01:00) Amsterdam, Berlin, Rome' },
  { Ref_TimeZone_ID: 2, TimeZone_Name: '(UTC+00:00) Dublin, Lisbon, London' },
  { Ref_TimeZone_ID: 3, TimeZone_Name: '(UTC+05:30) Colombo' },
];

/** Saves the caller's own profile. Fields that the request leaves out stay. */
function editProfile({ account, body }: Call) {
  // The body is laid over the stored person, but only the fields picked out below are saved.
  // Anything else in it, such as `UserCode` or `isManager`, has no effect.
  const sent = { ...account?.person, ...(body as UserProfileRecord) };
  const FirstName = sent.FirstName.trim();
  if (!account || !FirstName) return { message: 'NOTUPDATED' };
  const { LastName, MiddleName, MobileNumber, PhoneNumber, DateFormateID } = sent;
  // Empty parts are dropped, so a missing middle name leaves no double blank.
  const full_name = [FirstName, MiddleName, LastName].filter(Boolean).join(' ');
  const names = { FirstName, MiddleName, LastName, full_name };
  // `DateFormateID` counts from 1, so 1 picks the first format. A number outside the list falls
  // back to that one too.
  const DateFormat = dateFormats[DateFormateID - 1] ?? dateFormats[0];
  const TimeZoneID = Number(sent.TimeZoneID);
  const others = { MobileNumber, PhoneNumber, TimeZoneID, DateFormateID, DateFormat };
  account.person = { ...account.person, ...names, ...others };
  account.language = sent.Language;
  return { message: 'User Deatils Update Successfully' };
}

/** Changes the caller's e-mail address, by which he signs in, so nobody else may have it. */
function changeContact({ account, body, tenant }: Call): string {
  const { srEmail, srMobileNumber } = body as ContactChangeRequest;
  if (!account) return '';
  const isTaken = tenant.accounts.some(
    (other) => other !== account && other.person.Email.toLowerCase() === srEmail.toLowerCase(),
  );
  const { person } = account;
  // An empty field means no change, as does the present value.
  const isNewEmail = srEmail !== '' && srEmail !== person.Email;
  const isNewMobile = srMobileNumber !== '' && srMobileNumber !== person.MobileNumber;
  // `Email` and `UserCode` must change together. A taken address blocks only these two; a new
  // mobile number is still saved.
  account.person = {
    ...person,
    ...(isNewEmail && !isTaken && { Email: srEmail, UserCode: srEmail }),
    ...(isNewMobile && { MobileNumber: srMobileNumber }),
  };
  // Reports both parts, joined by a comma, as in 'USERALREADYEXIST,MOBILESUCCESS'. If nothing was
  // new, the reply is empty.
  return [
    isNewEmail && (isTaken ? 'USERALREADYEXIST' : 'EMAILSUCCESS'),
    isNewMobile && 'MOBILESUCCESS',
  ]
    .filter(Boolean)
    .join();
}

export const profile: Subject = {
  users: {
    [`GET ${multitenancy.timeZoneDetails}`]: () => timeZones,
    [`POST ${userProfile.editProfile}`]: editProfile,
    [`POST ${userProfile.removeProfilePic}`]: ({ account }) => {
      if (account) account.person = { ...account.person, UserPhoto: '' };
      return 'SUCCESS';
    },
    [`POST ${userProfile.sendRequest}`]: changeContact,
  },
};
