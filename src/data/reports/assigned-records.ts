interface OfUser {
  readonly Ref_User_ID?: number | string;
}

/** Each user with each of his records, in the order of the users; others' records are left out. */
export function withRecords<User extends OfUser, Found extends OfUser>(
  users: readonly User[] = [],
  records: readonly Found[] = [],
): [User, Found][] {
  const own = new Map<OfUser['Ref_User_ID'], Found[]>();
  for (const record of records) {
    const known = own.get(record.Ref_User_ID);
    if (known) known.push(record);
    else own.set(record.Ref_User_ID, [record]);
  }
  return users.flatMap((user) =>
    (own.get(user.Ref_User_ID) ?? []).map((record): [User, Found] => [user, record]),
  );
}
