import { codesOf, sendCode } from '#demo-server/subjects/sign-in/passwords';
import type { Account, Call } from '#demo-server/world';
import { codeReplies } from '#protocol/sign-in/one-time-code';

/** Mails a code, unless that happened just now: pages request it twice. */
export function mailCode(call: Call, account: Account): string {
  const asked = codesOf(call.tenant).get(account.person.id)?.asked.at(-1) ?? 0;
  return Date.now() - asked < 1000 ? codeReplies.sent : sendCode(call, account);
}

/** Whether the account's owner has entered the code that was mailed to him. */
export function isProven({ tenant }: Call, { person }: Account): boolean {
  return (codesOf(tenant).get(person.id)?.provenUntil ?? 0) > Date.now();
}
