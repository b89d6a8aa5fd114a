import { sendCode } from '#demo-server/subjects/sign-in/passwords';
import { accountNamed, sentences, signIn } from '#demo-server/subjects/sign-in/sign-in';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { type B2cSignInRequest, b2cuser, userHash } from '#protocol/sign-in/paths';

/** Distributors are known by their numbers, everybody else by his e-mail address. */
function asker({ accounts }: Tenant, { ARN, EUIN, UserCode }: B2cSignInRequest) {
  if (!ARN) return accountNamed({ accounts }, UserCode);
  return accounts.find(
    ({ distributor }) => distributor?.ArnNumber === ARN && distributor.EuinNumber === EUIN,
  );
}

/** What keeps somebody from being asked for his MPIN. */
function hindrance(account: Account, { ARN }: B2cSignInRequest): string {
  const { distributor, isOfPartner, isUnconfirmed, state } = account;
  if (state !== 'active') return sentences[state];
  if (distributor && !ARN) return 'The email address is registered as distributor.';
  if (isOfPartner) return 'EMAILREGISTEREDASTHIRDPARTY';
  return isUnconfirmed ? 'PLEASE VALIDATE OTP' : '';
}

/** The portal asks who somebody is, without an MPIN, before it asks for that. */
function portalSignIn(call: Call) {
  const { tenant, body } = call;
  const request = body as B2cSignInRequest;
  const account = asker(tenant, request);
  if (!account) return { Message: sentences.refused };
  const { distributor, isNew, person } = account;
  const reason = hindrance(account, request);
  if (reason) return { Message: reason };
  if (isNew) {
    sendCode(call, account);
    return { Message: 'OTP sent to registered mail id.', Email: person.Email };
  }
  if (!request.Password) return { Message: 'Please Enter Password.', Email: person.Email };
  const reply = signIn(tenant, { ...request, UserCode: person.UserCode });
  if (reply.Message !== sentences.active) return reply;
  return { ...reply, ...distributor, userhash: userHash(person) };
}

/** Partners' people may still have to choose an MPIN. */
function partnerSignIn({ tenant, body }: Call) {
  const request = body as B2cSignInRequest;
  const account = accountNamed(tenant, request.UserCode);
  if (account?.state === 'active' && !request.Password) {
    return { Message: 'Please Enter Password.' };
  }
  const reply = signIn(tenant, request);
  if (!account || reply.Message !== sentences.active) return reply;
  return { ...reply, userhash: userHash(account.person), NeedToRegister: account.isNew ? 1 : 0 };
}

export const portalSignIns: Subject = {
  visitors: {
    [`POST ${b2cuser.signIn}`]: portalSignIn,
    [`POST ${b2cuser.ThirdPartySignin}`]: partnerSignIn,
  },
};
