/** What lists of users leave out of every report; each one adds the lists of its own records. */
export const unseen = [
  'Ref_User_ID',
  'FirstName',
  'LastName',
  'MiddleName',
  'Salutation',
  'userMasters',
];
