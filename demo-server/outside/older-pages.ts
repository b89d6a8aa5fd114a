/*
 * Serves the few addresses of the older client that still matter, mostly by leading or linking to
 * the new one. The sign-in page and the administration page take an address from the query, and
 * each parses it and compares the result with its own host or origin before using it. A session
 * cookie begins with the administration page and ends with the older logout.
 */
import { html, htmlPage } from '#demo-server/page-replies';
import type { PageReply, Pages, PageRequest } from '#demo-server/world';

/** Leads from the older client to this one, or to an address: its host in Base64, then the path. */
function login({ url, tenant }: PageRequest): PageReply {
  // Only the part before the first slash is Base64. The rest is joined again with slashes, so a
  // path such as //elsewhere.example comes back unchanged.
  const [host = '', ...path] = (url.searchParams.get('returnUrl') ?? '').split('/');
  const address = [Buffer.from(host, 'base64').toString(), ...path].join('/');
  const target = URL.parse(`${url.protocol}//${address}`);
  if (target?.host === url.host) return { status: 302, headers: { location: target.href } };
  const body = html`<h1>Older client</h1>
    <p>It isn't part of this demo.</p>
    <p><a href="/login">Sign in to the new one</a></p>`;
  return htmlPage(tenant, 'Older client', body);
}

function partnerLogin({ url, tenant }: PageRequest): PageReply {
  const partner = url.searchParams.get('usergroup') ?? '';
  // The name is encoded as a single part of the path, so a slash or question mark in it can't
  // change where the link leads.
  const address = `/b2cthirdpartylogin/${encodeURIComponent(partner)}`;
  const body = html`<h1>Partner sign-in</h1>
    <p><a href="${address}">Sign in with ${partner}</a></p>`;
  return htmlPage(tenant, 'Partner sign-in', body);
}

/** Frames the client at the path in `page`, as the older administration does. */
function adminHome({ url, tenant }: PageRequest): PageReply {
  // A path is resolved against this origin, while a full address, or one that begins with two
  // slashes, keeps its own host and fails the next test. So does a javascript: address, whose
  // origin is "null".
  const asked = URL.parse(url.searchParams.get('page') ?? '/admin', url.origin);
  const page = asked?.origin === url.origin ? asked.href : '/admin';
  const title = `${tenant.name}: older administration`;
  const body = html`<body class="older-administration">
    <header>${title}</header>
    <iframe src="${page}" title="${tenant.name}"></iframe>
  </body>`;
  // /logout.aspx clears this cookie by the same name and path; if either changed in one place
  // only, the cookie would outlast the logout.
  const begin = { 'set-cookie': 'OlderSession=begun; Path=/; HttpOnly' };
  return { ...htmlPage(tenant, title, body), headers: begin };
}

/** Pages of the service's older client that are still in use. */
export const olderPages: Pages = {
  'GET /logout.aspx': () => ({
    status: 302,
    headers: { location: '/logout', 'set-cookie': 'OlderSession=; Path=/; Max-Age=0' },
  }),
  'GET /Login.aspx': login,
  'GET /thirdpartylogin.aspx': partnerLogin,
  'GET /toppage.aspx': ({ tenant }) => {
    const body = html`<h1>${tenant.name}</h1>
      <p><a href="/">Open your courses</a></p>`;
    return htmlPage(tenant, tenant.name, body);
  },
  'GET /Error.htm': ({ tenant }) => {
    const body = html`<h1>This page doesn't exist</h1>
      <p><a href="/">Back to the start</a></p>`;
    return htmlPage(tenant, 'Page not found', body);
  },
  'GET /admin/admin_home.aspx': adminHome,
  'GET /Admin/admin_home.aspx': adminHome,
};
