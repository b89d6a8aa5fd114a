/*
 * Plays a tenant's own password service, whose operations answer with a sentence inside JSON
 * inside XML. `operation` reads the form, finds the account by the field that each page names, and
 * calls the operation only if this service holds a password for that person. The passwords live in
 * the world's outside memory, apart from the `password` of the account, so a change here leaves
 * the ordinary sign-in as it was.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { html } from '#demo-server/page-replies';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import type { Account, Pages, PageRequest, World } from '#demo-server/world';

const path = '/authentication';
/**
 * Also the answer for an account that exists in the tenant but has no password in this service.
 */
const unknown = 'User Does not Exist. Please check your login details.';
const wrongPassword = 'Please enter Correct Password.';

/** An operation of the service, which answers in a sentence. */
type Operation = (account: Account, values: URLSearchParams, world: World) => string;

/**
 * The first failing test decides the sentence. The password comes first, so a locked or
 * deactivated state is told only to somebody who knows it.
 */
const logIn: Operation = ({ person, state }, values, world) => {
  const { passwords } = outsideOf(world);
  if (passwords.get(person.id) !== values.get('strPassword')) return wrongPassword;
  if (state === 'locked') return 'You are Locked at Login. Contact Your Reporting Authority.';
  if (state === 'deactivated') return 'User is Deactivated. Contact Your Reporting Authority.';
  if (person.InternetAccess !== 'Yes') return 'You Donot have Access to login.';
  if (person.UserType === 'Former admin') return 'You Do Not Have Admin Rights.';
  return 'Logged In Successfully';
};

/**
 * Mails the current password and does not set a new one. The mail goes to the person's stored
 * address and lands in the demo's outbox.
 */
const mailPassword: Operation = ({ person }, _values, world) => {
  const { markup } = html`<p>
    Your password is ${outsideOf(world).passwords.get(person.id) ?? ''}
  </p>`;
  world.outbox.push({ kind: 'mail', to: person.Email, subject: 'Your password', body: markup });
  return 'Your password has been mailed to your Email Id.';
};

/**
 * The order decides the sentence: with "a" as the current password, changing "a" to "a" reports
 * that both are the same, even if the confirmation differs. Nothing is stored until all tests have
 * passed.
 */
const changePassword: Operation = ({ person }, values, world) => {
  const { passwords } = outsideOf(world);
  const changed = values.get('strNewPassword');
  if (passwords.get(person.id) !== values.get('strOldPassword')) return wrongPassword;
  if (passwords.get(person.id) === changed) return 'New Password and Old Password can not be same.';
  // An empty or missing new password is refused here too, with the sentence about the
  // confirmation.
  if (!changed || changed !== values.get('strConfirmPassword')) {
    return 'New Password and Confirm Password must be same.';
  }
  passwords.set(person.id, changed);
  return 'Password has been changed successfully.';
};

/** An operation that finds the account by the value named `key`, and wraps its sentence in XML. */
function operation(key: string, say: Operation) {
  return ({ tenant, world, body }: PageRequest) => {
    const values = new URLSearchParams(body);
    const account = accountNamed(tenant, values.get(key) ?? '');
    // `say` relies on this test: the operations look up the password by the person's id without
    // handling a missing one as a case of its own.
    const isKnown = account && outsideOf(world).passwords.has(account.person.id);
    const strAlertMessage = isKnown ? say(account, values, world) : unknown;
    const { markup } = html`<?xml version="1.0" encoding="utf-8"?>
      <string xmlns="urn:authentication">${JSON.stringify({ strAlertMessage })}</string>`;
    // The caller must unwrap twice: first the XML element's text, then the JSON in it. Failures
    // arrive the same way, so only the sentence tells them from success.
    return { type: 'text/xml', text: markup };
  };
}

/** A tenant's own authentication service, which has passwords of its own. */
export const authenticationPages: Pages = {
  [`POST ${path}/LoginAuthentication`]: operation('strUserName', logIn),
  [`POST ${path}/ForgotPassword`]: operation('strEmailID', mailPassword),
  [`POST ${path}/ChangePassword`]: operation('strUserCode', changePassword),
};
