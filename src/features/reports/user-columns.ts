/** Columns for users that no report shows. Each report adds those of its own records. */
export const unseen = [
  'Ref_User_ID',
  'FirstName',
  'LastName',
  'MiddleName',
  'Salutation',
  'userMasters',
];
