/*
 * Starts the app's first requests early and leaves their promises in window.ahead, each under its
 * path, where the app can take them. After checks for visitors who don't need this, the English
 * texts are fetched on their own, while the tenant's requests form a chain: the host gives the
 * domain's ID, the ID gives the settings, and the settings give the keys that sign the request for
 * languages. On a sign-in page the settings also serve to draw the form.
 */
import '#protocol/ahead';
import { environment } from '#protocol/environment';
import { isEntryPath, pathSide } from '#protocol/page-address';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { serviceHeaders, serviceRoot } from '#protocol/signing/service-request';
import { signature } from '#protocol/signing/signature';
import { multitenancy, type SwitchOptions } from '#protocol/tenant-settings/paths';
import { groupsOf, rowsOf } from '#protocol/tenant-settings/settings';
import { drawSignIn, loadTheme } from './drawn-sign-in';

/**
 * Who signs a request: at first the build's own keys, later the tenant's.
 */
interface Signer {
  readonly domainID: string | number;
  readonly apiId: string;
  readonly apiSecretKey: string;
}

/**
 * Milliseconds until a request to the service is given up.
 */
const patience = 60_000;

/**
 * Requests texts and the tenant's settings while the app's code still loads. Signed-in users have
 * both stored.
 */
export function askAhead(): void {
  const isStored = (key: number | string) => localStorage.getItem(String(key)) !== null;
  // The visitor has chosen an organisation whose settings lie at another address than this page's.
  const isElsewhere = isStored(enAppSession.DomainObject) && isStored('selected_org');
  const isEntered = isEntryPath(location.pathname, [
    'home',
    'sso',
    'launchscorm',
    'launchmedia',
    'b2cadminsso',
    'jwtauthenticate',
  ]);
  const hasNoUse = isEntered || isElsewhere || location.host.includes('localhost');
  if (isStored(enAppSession.hasLoggedIn) || hasNoUse) return;
  const ahead: Record<string, Promise<unknown>> = (window.ahead = {});
  // Hands back the same promise, so whoever awaits it here still meets its failure and the chain
  // stops there.
  const keep = <Reply>(path: string, reply: Promise<Reply>): Promise<Reply> => {
    reply.catch(() => undefined); // the app hears of the failure when it takes the reply
    ahead[path] = reply;
    return reply;
  };
  // No stored language counts as English. The admin side gets the English file whatever language
  // is stored.
  const isEnglish = !isStored(enAppSession.defaultLanguage);
  if (isEnglish || pathSide(location.pathname) === 'admin') {
    const file = '/assets/i18n/en.json';
    void keep(file, read(fetch(file)));
  }
  const isSignIn = isEnglish && ['/', '/login'].includes(location.pathname);
  const { domainID, apiId, apiSecretKey } = environment;
  const build = { domainID, apiId, apiSecretKey };
  const host = location.host.replace('www.', '');
  const found = multitenancy.domainName + btoa(host);
  const tenant = keep(found, ask<string | number | null>(found, build)).then(async (DomainID) => {
    // A host without a tenant ends the chain; neither settings nor languages are requested.
    if (!DomainID) return;
    const settings = queryText(multitenancy.switchOptions, { DomainID });
    // The styles load while the settings are still on their way; the form is drawn when both are
    // there.
    const theme = isSignIn ? loadTheme(DomainID) : undefined;
    const groups = await keep(settings, ask<SwitchOptions>(settings, build));
    void theme?.then(() => drawSignIn(groupsOf(groups)));
    const languages = queryText(multitenancy.languageMaster, { DomainID });
    await keep(languages, ask(languages, tenantSigner(DomainID, groups)));
  });
  tenant.catch(() => undefined); // the app asks again, and tells of a failure
}

function tenantSigner(domainID: string | number, settings: SwitchOptions): Signer {
  const groups = groupsOf(settings);
  // A setting that is missing gives an empty text, not an error.
  const value = (key: string) => rowsOf(groups, key)[0]?.SwitchValue ?? '';
  return { domainID, apiId: value('txtAPPID'), apiSecretKey: value('txtAPPKEY') };
}

function ask<Reply>(path: string, signer: Signer): Promise<Reply> {
  const address = new URL(`${serviceRoot(environment.apiurl, location.origin)}/${path}`).href;
  // The signature takes whole seconds: 1999 ms become 1.
  const seconds = Math.floor(Date.now() / 1000);
  const request = { ...signer, userCode: '', secret: '', method: 'GET', address, seconds };
  const learningPath = localStorage.getItem('learningPathId') ?? '';
  const headers = serviceHeaders(signature(request), { couponCode: '', learningPath });
  return read(fetch(address, { headers, signal: AbortSignal.timeout(patience) }));
}

/**
 * Failures carry a status for the caller: 0 when no response came, as after a lost connection or a
 * timeout, else the HTTP status, such as 503. A body that isn't JSON rejects with the parser's own
 * error, without a status.
 */
async function read<Reply>(request: Promise<Response>): Promise<Reply> {
  const failure = (status: number) => Object.assign(new Error('No reply'), { status });
  const reply = await request.catch(() => {
    throw failure(0);
  });
  if (!reply.ok) throw failure(reply.status);
  return reply.json() as Promise<Reply>;
}
