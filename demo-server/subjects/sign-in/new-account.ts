import type { Account, Person, Tenant } from '#demo-server/world';

/** Adds an account, or puts it in place of one that was begun; its e-mail address is its code. */
export function putAccount(
  { accounts }: Pick<Tenant, 'accounts'>,
  named: Partial<Person> & Pick<Person, 'Email' | 'FirstName'>,
  own: Pick<Account, 'password'> & Partial<Account>,
  begun?: Account,
): Account {
  const [template] = accounts as [Account];
  const id = begun?.person.id ?? Math.max(...accounts.map(({ person }) => person.id)) + 1;
  const codes = { id, UserCode: named.Email, ScreenName: named.FirstName };
  const person = { ...template.person, ...codes, ...named };
  const account = { ...template, ssoKey: `sso-${id}`, ...own, person };
  if (begun) accounts.splice(accounts.indexOf(begun), 1);
  accounts.push(account);
  return account;
}
