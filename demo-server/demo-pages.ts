import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { newWorld } from '#demo-server/new-world';
import { partnerToken } from '#demo-server/outside/adfs-tokens';
import { outsideOf } from '#demo-server/outside/memory';
import { json } from '#demo-server/page-replies';
import { codesOf, codeValidity, welcomeLink } from '#demo-server/subjects/sign-in/passwords';
import { hostOf } from '#demo-server/tenants';
import { encryptText } from '#protocol/signing/encryption';
import type { Account, Fault, PageReply, Pages, PageRequest, TenantKind } from '#demo-server/world';

/** What can be tried at each tenant. */
export const kinds: Readonly<Record<TenantKind, string>> = {
  b2b: 'The whole system',
  b2c: 'The portal for customers, with a partner at /northline',
  investors: 'A portal for investors only, which registers them without a code',
  single: 'One module only: e-learning',
  external:
    'Accounts of the company and of other services, and an authentication service of its own',
  coaching:
    'The coaching edition: sign in by +91 98765432 and the account’s place from 00, or by a PIN from 4001. Two people need two browser profiles, or a private window',
  calculator:
    'The fittings calculator, product requests, and compliance, for which “officer” answers',
  signup: 'Sign-up by fields that the tenant has configured',
};

function accounts({ world, url }: PageRequest): PageReply {
  const rows = world.tenants.map((tenant) => ({
    tenant: tenant.name,
    about: kinds[tenant.kind],
    domainID: tenant.domainID,
    address: `http://${hostOf(tenant, url)}/`,
    accounts: tenant.accounts.map(({ person, password, ssoKey, state }) => ({
      id: person.id,
      UserCode: person.UserCode,
      name: person.full_name,
      Email: person.Email,
      UserType: person.UserType,
      password,
      ssoKey,
      state,
    })),
  }));
  return json(rows);
}

/** Locks, deactivates or restores an account, as an administrator would. */
function changeAccount({ world, body }: PageRequest): PageReply {
  const { id, state } = JSON.parse(body) as { id: number; state: Account['state'] };
  const account = world.tenants
    .flatMap((tenant) => tenant.accounts)
    .find(({ person }) => person.id === id);
  if (account) account.state = state;
  return json(Boolean(account));
}

/** People without an account whom partners send. The register knows more or less of them. */
const newcomers = [
  ['Partner, several EUINs', 'several@quayside.example'],
  ['Partner, no first name', 'nameless@quayside.example'],
  ['Partner, unknown', 'unknown@quayside.example'],
] as const;

/** Links that nobody can type: sign-ons from other systems, and those in mails. */
function makeLinks({ world, body, url }: PageRequest): PageReply {
  const { id } = JSON.parse(body) as { id: number };
  const tenant = world.tenants.find(({ accounts }) => accounts.some((one) => one.person.id === id));
  const account = tenant?.accounts.find(({ person }) => person.id === id);
  if (!tenant || !account) return json('Nobody has this id.', 404);
  const [signOn, confirmation] = [randomUUID(), randomUUID()];
  outsideOf(world).signOnIds.set(signOn, id);
  outsideOf(world).confirmations.set(confirmation, id);
  const home = `http://${hostOf(tenant, url)}`;
  const deepLink = (signsIn: boolean) => {
    const link = randomUUID();
    const page = ['elearn'];
    outsideOf(world).deepLinks.set(link, { userID: id, page, signsIn, isOpened: false });
    return `${home}/deeplinkurl/${link}`;
  };
  const sentByPartner = (email: string) => `${home}/jwtauthenticate?token=${partnerToken(email)}`;
  return json({
    ...(tenant.kind === 'b2c' && {
      Partner: sentByPartner(account.person.Email),
      'Registration of a distributor': `${home}/b2cdistributor/${['ARN-0888', 'ref-42', '0', 'E-888001'].map(btoa).map(encodeURIComponent).join('/')}`,
      ...Object.fromEntries(newcomers.map(([who, email]) => [who, sentByPartner(email)])),
    }),
    'Single sign-on': `${home}/sso/${signOn}`,
    ...(tenant.settings['rbtDeepLinkwithautologin'] === 'Yes' && {
      'Link that signs in': deepLink(true),
    }),
    'Link to a page': deepLink(false),
    'Welcome mail': welcomeLink(tenant, account, home),
    Confirmation: `${home}/mailconfirmation/${confirmation}`,
  });
}

/** Ends all codes at once, to try what happens to old ones. */
function endCodes({ world }: PageRequest): PageReply {
  for (const codes of world.tenants.map(codesOf)) {
    for (const [id, issued] of codes) {
      const asked = issued.asked.map((time) => time - codeValidity);
      codes.set(id, { ...issued, asked });
    }
  }
  return json(true);
}

function addFault({ world, body }: PageRequest): PageReply {
  const { path, ...told } = JSON.parse(body) as Partial<Fault>;
  if (!path) return json('A fault needs a path.', 400);
  world.faults.push({ times: 1, status: 500, delay: 0, ...told, path });
  return json(world.faults);
}

function changeManners({ world, body }: PageRequest): PageReply {
  world.isRough = (JSON.parse(body) as { rough: boolean }).rough;
  return json(world.isRough);
}

/** The demo's page, and its data as JSON. */
export const demoPages: Pages = {
  'GET /demo': () => ({ text: readFileSync(join(import.meta.dirname, 'demo.html'), 'utf8') }),
  'GET /demo/phone': () => ({
    text: readFileSync(join(import.meta.dirname, 'phone.html'), 'utf8'),
  }),
  'POST /demo/encrypted': ({ body }) => json(encryptText(body)),
  'GET /demo/accounts': accounts,
  'POST /demo/accounts': changeAccount,
  'POST /demo/codes/end': endCodes,
  'POST /demo/links': makeLinks,
  'GET /demo/outbox': ({ world }) => json(world.outbox),
  'GET /demo/journal': ({ world }) => json(world.journal),
  'GET /demo/faults': ({ world }) => json(world.faults.filter(({ times }) => times > 0)),
  'POST /demo/faults': addFault,
  'GET /demo/manners': ({ world }) => json({ rough: world.isRough }),
  'POST /demo/manners': changeManners,
  'POST /demo/reset': ({ world }) => {
    Object.assign(world, newWorld());
    return json(true);
  },
};
