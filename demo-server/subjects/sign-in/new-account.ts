/*
 * Builds an account from the tenant's first one, so that one must exist, and puts it last in the
 * list.
 */
import { dayText } from '#protocol/dates';
import type { Account, Person, Tenant } from '#demo-server/world';

/**
 * Adds an account, or replaces one whose registration wasn't finished. The e-mail address is its
 * code.
 */
export function putAccount(
  { accounts }: Pick<Tenant, 'accounts'>,
  named: Partial<Person> & Pick<Person, 'Email' | 'FirstName'>,
  own: Pick<Account, 'password'> & Partial<Account>,
  begun?: Account,
): Account {
  const [template] = accounts as [Account];
  // A replaced account keeps its id; otherwise the highest id plus one is taken, so 3 and 7 give
  // 8.
  const id = begun?.person.id ?? Math.max(...accounts.map(({ person }) => person.id)) + 1;
  const codes = { id, UserCode: named.Email, ScreenName: named.FirstName };
  const person = { ...template.person, ...codes, ...named };
  const joined = `${dayText(new Date())}T00:00:00`;
  const came = { ssoKey: `sso-${id}`, joined, isNewcomer: true };
  // Later spreads win: own may replace the ssoKey made here.
  const account = { ...template, ...came, ...own, person };
  if (begun) accounts.splice(accounts.indexOf(begun), 1);
  accounts.push(account);
  return account;
}
