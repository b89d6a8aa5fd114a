interface OfUser {
  readonly Ref_User_ID?: number | string;
}

/** Each user with each of his records, in the order of the users; others' records are left out. */
export function withRecords<User extends OfUser, Found extends OfUser>(
  users: readonly User[] = [],
  records: readonly Found[] = [],
): [User, Found][] {
  // Ids come as numbers or as their digits.
  const own = Map.groupBy(records, ({ Ref_User_ID }) => String(Ref_User_ID));
  return users.flatMap((user) =>
    (own.get(String(user.Ref_User_ID)) ?? []).map((record): [User, Found] => [user, record]),
  );
}
