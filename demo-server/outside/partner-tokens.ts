import { publishedKeys } from '#demo-server/outside/adfs-tokens';
import { isVouched, vouchFor } from '#demo-server/outside/memory';
import { accountNamed, signedIn } from '#demo-server/sign-in';
import { type Account, type Call, Refusal, type Subject } from '#demo-server/world';
import type { B2cRegistration, TokenReply } from '#protocol/jwt-sign-on';
import { b2cRegister, loginModule } from '#protocol/sign-in';
import { isSignedBy } from '#protocol/signed-token';
import { decodePart } from '#protocol/encryption';

interface PartnerClaims {
  readonly email: string;
  readonly distributorId: string;
  readonly userType: string;
  readonly exp: number;
}

function readToken({ world, body }: Call): Partial<TokenReply> {
  const { token } = body as { token: string };
  if (!isSignedBy(token, publishedKeys().keys)) return { statusMessage: 'The token is not valid.' };
  const claims = JSON.parse(decodePart(token.split('.')[1] ?? '')) as PartnerClaims;
  if (claims.exp * 1000 < Date.now()) return { statusMessage: 'The token has expired.' };
  vouchFor(world, claims.email);
  const { email: emailID, distributorId, userType } = claims;
  return { statusMessage: 'success', emailID, distributorId, userType };
}

function signIn({ tenant, world, body }: Call) {
  const { UserCode } = body as { UserCode: string };
  const account = isVouched(world, UserCode) ? accountNamed(tenant, UserCode) : undefined;
  return account
    ? signedIn(tenant, account)
    : { Message: 'User Login Failed. Please Check Username and Password.' };
}

function readRegister({ world, body }: Call) {
  const { email, distributorId } = body as { email: string; distributorId: string };
  if (!isVouched(world, email)) throw new Refusal();
  return world.outside.register.filter(
    (row) => row.User_Email === email && row.Distributor_ID === distributorId,
  );
}

/** Only somebody for whom a partner vouches gets an account without a code. */
function register({ tenant, world, body }: Call): string {
  const { EmailID, FirstName, LastName, MobileNumber, Password } = body as B2cRegistration;
  if (!isVouched(world, EmailID)) throw new Refusal();
  if (accountNamed(tenant, EmailID)) return 'User already exists';
  const [template] = tenant.accounts as [Account];
  const id = Math.max(...tenant.accounts.map(({ person }) => person.id)) + 1;
  const full_name = `${FirstName} ${LastName}`;
  const named = { FirstName, LastName, full_name, ScreenName: FirstName, MobileNumber };
  const person = { ...template.person, ...named, id, UserCode: EmailID, Email: EmailID };
  tenant.accounts.push({ ...template, password: Password, ssoKey: `sso-${id}`, person });
  return 'User added successfully';
}

/** Partners' tokens, and the accounts of those who come with one. */
export const partnerTokens: Subject = {
  applications: {
    [`POST ${loginModule.ssoLoginUsingJwtToken}`]: readToken,
    [`POST ${loginModule.isUserExist}`]: signIn,
    [`POST ${loginModule.getReferenceData}`]: readRegister,
  },
  visitors: { [`POST ${b2cRegister.register}`]: register },
};
