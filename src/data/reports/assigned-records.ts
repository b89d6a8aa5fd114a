interface OfUser {
  readonly Ref_User_ID?: number | string;
}

/** Ids may come as numbers or as their digits. */
const idOf = ({ Ref_User_ID: id }: OfUser) => String(id);

/** Each user with each of his records, in the order of the users; others' records are left out. */
export function withRecords<User extends OfUser, Found extends OfUser>(
  users: readonly User[] = [],
  records: readonly Found[] = [],
): [User, Found][] {
  const own = new Map<string, Found[]>();
  for (const record of records) {
    const known = own.get(idOf(record));
    if (known) known.push(record);
    else own.set(idOf(record), [record]);
  }
  return users.flatMap((user) =>
    (own.get(idOf(user)) ?? []).map((record): [User, Found] => [user, record]),
  );
}
