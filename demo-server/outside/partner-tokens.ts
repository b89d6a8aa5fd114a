/*
 * Lets people in who come with a token from a partner instead of a password. Reading a token
 * checks it and then notes its e-mail address as proved for this tenant. The other calls carry no
 * token: they rely on that note, so they work only after a token was read and only for some
 * minutes. With it a person can sign in, look up the register or open an account.
 */
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { partner, publishedKeys } from '#demo-server/outside/adfs-tokens';
import { isVouched, outsideOf, vouchFor } from '#demo-server/outside/memory';
import { accountNamed, signedIn } from '#demo-server/subjects/sign-in/sign-in';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import type { B2cRegistration, TokenReply } from '#protocol/sign-in/jwt-sign-on';
import { loginModule } from '#protocol/sign-in/paths';
import { isSignedBy } from '#protocol/signing/signed-token';
import { decodePart } from '#protocol/signing/encryption';

/**
 * The shape is only asserted when the token is parsed; nothing checks the single fields. `exp` is
 * in seconds, as usual in such tokens.
 */
interface PartnerClaims {
  readonly iss: string;
  readonly aud: string;
  readonly email: string;
  readonly distributorId: string;
  readonly userType: string;
  readonly exp: number;
}

function readToken(call: Call): Partial<TokenReply> {
  const { token } = call.body as { token: string };
  // The signature is checked before the claims are read, so nothing in the token counts until it
  // is known who signed it.
  if (!isSignedBy(token, publishedKeys().keys)) return { statusMessage: 'The token is not valid.' };
  const claims = JSON.parse(decodePart(token.split('.')[1] ?? '')) as PartnerClaims;
  // The company's ADFS signs with the same keys, but only for employees.
  if (claims.iss !== partner.iss || claims.aud !== partner.aud) {
    return { statusMessage: 'The token is not valid.' };
  }
  // The claim is in seconds and the clock in milliseconds: 1700000000 has to become 1700000000000
  // before the two can be compared.
  if (claims.exp * 1000 < Date.now()) return { statusMessage: 'The token has expired.' };
  // Comes after all checks, because this note alone opens the calls below. A token that fails
  // earlier leaves no proof behind.
  vouchFor(call, claims.email);
  const { email: emailID, distributorId, userType } = claims;
  return { statusMessage: 'success', emailID, distributorId, userType };
}

function signIn(call: Call) {
  const { tenant, body } = call;
  const { UserCode } = body as { UserCode: string };
  // A missing proof and an unknown account both end as undefined, so the caller gets the same
  // message for either.
  const account = isVouched(call, UserCode) ? accountNamed(tenant, UserCode) : undefined;
  return account
    ? signedIn(tenant, account)
    : { Message: 'User Login Failed. Please Check Username and Password.' };
}

function readRegister(call: Call) {
  const { email, distributorId } = call.body as { email: string; distributorId: string };
  if (!isVouched(call, email)) throw new Refusal();
  // Both fields must match exactly, including capitals, although the proof itself ignores case.
  // Without a match the reply is an empty list, not a refusal.
  return outsideOf(call.world).register.filter(
    (row) => row.User_Email === email && row.Distributor_ID === distributorId,
  );
}

/** Opens an account without a code, if a partner has vouched for its owner. */
export function registerForPartner(call: Call): string {
  const { tenant, body } = call;
  const { EmailID, FirstName, LastName, MobileNumber, Password } = body as B2cRegistration;
  // The proof is asked for first, so that somebody without one isn't told whether an account
  // exists.
  if (!isVouched(call, EmailID)) throw new Refusal();
  if (accountNamed(tenant, EmailID)) return 'User already exists';
  const named = { FirstName, LastName, full_name: `${FirstName} ${LastName}`, Email: EmailID };
  putAccount(tenant, { ...named, MobileNumber }, { password: Password });
  return 'User added successfully';
}

/** Partners' tokens, and the accounts of those who come with one. */
export const partnerTokens: Subject = {
  applications: {
    [`POST ${loginModule.ssoLoginUsingJwtToken}`]: readToken,
    [`POST ${loginModule.isUserExist}`]: signIn,
    [`POST ${loginModule.getReferenceData}`]: readRegister,
  },
};
