import { html, htmlPage, type Markup } from '#demo-server/page-replies';
import { hostOf } from '#demo-server/tenants';
import type { PageReply, PageRequest, Tenant } from '#demo-server/world';

/** The form of an outside service that asks for name and password. */
export function signInPage(
  tenant: Tenant,
  title: string,
  problem: string,
  hint: string | Markup = '',
): PageReply {
  const body = html`<h1>${title}</h1>
    ${hint}
    <form method="post">
      ${problem && html`<div role="alert">${problem}</div>`}
      <label>E-mail address<input name="name" autocomplete="username" autofocus /></label>
      <label
        >Password<input name="password" type="password" autocomplete="current-password"
      /></label>
      <button>Sign in</button>
      <button name="cancel" value="yes">Cancel</button>
    </form>`;
  return htmlPage(tenant, title, body);
}

/** The address of the client to go back to; "" if the request names an address elsewhere. */
export function returnAddress({ tenant, url }: PageRequest, path: string): string {
  const asked = url.searchParams.get('redirect_uri') ?? '';
  const hosts = [hostOf(tenant, url), url.host]; // developers open the client at this host, too
  return hosts.some((host) => asked === `http://${host}${path}`) ? asked : '';
}

export function refuseClient(tenant: Tenant): PageReply {
  const body = html`<p role="alert">This client isn't known here.</p>`;
  return { ...htmlPage(tenant, 'Sign-in refused', body), status: 400 };
}
