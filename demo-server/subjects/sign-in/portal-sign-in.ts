/*
 * Signs people in at the portal in steps: it finds the account, names what stands in the way,
 * mails a code or asks for the MPIN, and finally checks it. Somebody without an MPIN requests a
 * code, enters it, has the registration confirmed and then chooses the MPIN by sending it with a
 * sign-in. The steps are joined by the account's own fields and by the proof stored with the
 * codes, which lasts ten minutes and is used up by the choice. People sent by a partner take a
 * shorter way through the common signIn.
 */
import { couponsOf } from '#demo-server/subjects/audiences/coupons';
import { checkCode, codesOf } from '#demo-server/subjects/sign-in/passwords';
import { isProven, mailCode } from '#demo-server/subjects/sign-in/portal-codes';
import {
  distributorBy,
  openAccount,
  trustsAll,
} from '#demo-server/subjects/sign-in/portal-register';
import { accountNamed, sentences, signedIn, signIn } from '#demo-server/subjects/sign-in/sign-in';
import type { Account, Call, Subject } from '#demo-server/world';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import {
  type B2cCouponCheckRow,
  type B2cOtpRequest,
  b2cRegister,
  type B2cRegistrationMailRequest,
  type B2cSignInReply,
  type B2cSignInRequest,
  b2cuser,
  loginModule,
  userHash,
} from '#protocol/sign-in/paths';
import { md5Hex } from '#protocol/signing/encryption';

/** The account that signs in: a distributor's by his numbers, others by their e-mail address. */
function asker(call: Call): Account | undefined {
  const { ARN, EUIN, UserCode } = call.body as B2cSignInRequest;
  if (!ARN) return accountNamed(call.tenant, UserCode);
  // The account has to be opened before the lookup below, which then finds it. If it exists
  // already, openAccount changes nothing, and its result isn't needed.
  if (trustsAll(call.tenant)) openAccount(call.tenant, ARN);
  return distributorBy(call.tenant, ARN, EUIN);
}

/** The reason why an account can't sign in; "" if there is none. */
function hindrance(account: Account, { ARN }: B2cSignInRequest): string {
  const { distributor, isOfPartner, isUnconfirmed, state } = account;
  // The state comes first, so a locked or deactivated account gets that reply whatever else
  // applies to it.
  if (state !== 'active') return sentences[state];
  if (distributor && !ARN) return 'The email address is registered as distributor.';
  if (isOfPartner) return 'EMAILREGISTEREDASTHIRDPARTY';
  return isUnconfirmed ? 'PLEASE VALIDATE OTP' : '';
}

/** Whether somebody without an MPIN may choose one by entering it. */
const mayChoose = (call: Call, account: Account) =>
  !account.password && (isProven(call, account) || trustsAll(call.tenant));

/** Whether the MPIN is right. It may be stored as a digest, and a new distributor sends one. */
function fitsPin(call: Call, account: Account): boolean {
  const { IsAdvancedLogin, Password } = call.body as B2cSignInRequest;
  const digest = (text: string) => md5Hex(text + String(call.tenant.settings['txtAPPKEY']));
  // From here on the MPIN is a digest, whether the client made it or this line did.
  const sent = IsAdvancedLogin ? Password : digest(Password);
  if (mayChoose(call, account)) {
    // Choosing stores the digest that was sent, so the comparison below then succeeds. Deleting
    // the code uses up the proof.
    account.password = sent;
    codesOf(call.tenant).delete(account.person.id);
  }
  // The stored value may be a digest or plain text. With 1234 stored as plain text, the digest of
  // 1234 matches the second entry; once a digest is stored, the first one matches.
  return [account.password, digest(account.password)].includes(sent);
}

/**
 * Goes through the sign-in step by step and returns at the first one that isn't done. The order
 * matters: a hindrance is reported before a code is mailed, and the MPIN is checked last because
 * fitsPin may also store it.
 */
function replyTo(call: Call): Partial<B2cSignInReply> {
  const request = call.body as B2cSignInRequest;
  const account = asker(call);
  if (!account) return { Message: sentences.refused };
  const reason = hindrance(account, request);
  if (reason) return { Message: reason, Email: account.person.Email };
  const { distributor, isNew, password, person } = account;
  const { Email } = person;
  // This has to be worked out before fitsPin, which sets the password and deletes the proof on
  // which mayChoose depends.
  const isChoosing = request.Password !== '' && mayChoose(call, account);
  // Without an MPIN, a first request mails a code. After the code is entered, a request with an
  // MPIN gets past this line and stores it. An account still marked isNew stops here in either
  // case.
  if (isNew || (!password && !isChoosing)) {
    mailCode(call, account);
    return { Message: 'OTP sent to registered mail id.', Email };
  }
  if (!request.Password) return { Message: 'Please Enter Password.', Email };
  if (!fitsPin(call, account)) return { Message: sentences.refused };
  // For anybody but a distributor the second spread adds nothing.
  return { ...signedIn(call.tenant, account), ...distributor };
}

/** Checks who somebody is. The portal asks for the MPIN only after that. */
function portalSignIn(call: Call): Partial<B2cSignInReply> {
  const reply = replyTo(call);
  if (!(call.body as B2cSignInRequest).Password) return reply;
  const hash = userHash(reply);
  return { ...reply, userhash: reply.UserCode === 'veteran' ? hash.toUpperCase() : hash };
}

/** Signs in somebody whom a partner sends. He may have to choose an MPIN first. */
function partnerSignIn({ tenant, body }: Call) {
  const request = body as B2cSignInRequest;
  const account = accountNamed(tenant, request.UserCode);
  // An active account without a password in the request is only asked for one. Others go on to
  // signIn, which gives the refusal or the account's state.
  if (account?.state === 'active' && !request.Password) {
    return { Message: 'Please Enter Password.' };
  }
  const reply = signIn(tenant, request);
  // signIn tells success only by its message, so the extra fields are added just for that
  // sentence.
  if (!account || reply.Message !== sentences.active) return reply;
  return { ...reply, userhash: userHash(account.person), NeedToRegister: account.isNew ? 1 : 0 };
}

/** Mails a code. Distributors in the register get one before they have an account. */
function requestCode(call: Call): string {
  const { RequestedID } = call.body as B2cOtpRequest;
  // An account is opened only if none has this name. The register takes an e-mail address or an
  // ARN, so either can bring the first code.
  const account = accountNamed(call.tenant, RequestedID) ?? openAccount(call.tenant, RequestedID);
  return account?.state === 'active' ? mailCode(call, account) : codeReplies.unknown;
}

/** Finishes a registration, if the code was entered or the tenant wants none. */
function completeRegistration(call: Call): string {
  const account = accountNamed(call.tenant, call.query.get('User_Email') ?? '');
  if (!account) return 'UNKNOWN';
  // The proof is read but not used up, since the MPIN may still have to be chosen with it. An
  // account that is already confirmed gets VALIDATE without a code.
  if (isProven(call, account)) account.isUnconfirmed = false;
  return account.isUnconfirmed ? 'INCOMPLETE' : 'VALIDATE';
}

function checkCoupon({ tenant, query }: Call): B2cCouponCheckRow[] {
  // " save10 " becomes SAVE10, and the reply carries that form. Stored codes are compared
  // unchanged, so one with small letters wouldn't be found.
  const couponCode = (query.get('CouponCode') ?? '').trim().toUpperCase();
  const coupon = couponsOf(tenant).find((one) => one.couponCode === couponCode);
  if (!coupon) return [{ ccresponse: 'Invalid Coupon Code', couponCode, logo: '' }];
  // An empty ccresponse means that the coupon can be used.
  const ccresponse = coupon.activeFlag ? '' : 'This coupon has expired.';
  return [{ ccresponse, couponCode, logo: coupon.couponBranding[0]?.logo ?? '' }];
}

function sendWelcome({ world, body }: Call): string {
  const { ARN, EmailID: to } = body as B2cRegistrationMailRequest;
  world.outbox.push({ kind: 'mail', to, subject: 'Welcome', body: `<p>You are ${ARN}.</p>` });
  return 'SEND';
}

export const portalSignIns: Subject = {
  visitors: {
    [`POST ${b2cuser.signIn}`]: portalSignIn,
    [`POST ${b2cuser.ThirdPartySignin}`]: partnerSignIn,
    [`POST ${b2cuser.requestOTP}`]: requestCode,
    [`POST ${b2cuser.validateOTP}`]: checkCode,
    [`GET ${b2cRegister.validateregistrationotp}`]: completeRegistration,
    [`GET ${b2cRegister.CouponCode}`]: checkCoupon,
    [`POST ${b2cRegister.sendEmail}`]: sendWelcome,
    // Only looks for an existing account; unlike a sign-in, it never opens one.
    [`GET ${loginModule.checkTempdata}`]: ({ tenant, query }) =>
      distributorBy(tenant, query.get('ARN') ?? '', query.get('EUIN') ?? '') ? '1' : '0',
  },
};
