import { html, htmlPage, type Markup } from '#demo-server/page-replies';
import type { PageReply, Tenant } from '#demo-server/world';

/** Where an outside service asks for name and password. */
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

export function refuseClient(tenant: Tenant): PageReply {
  const body = html`<p role="alert">This client isn't known here.</p>`;
  return { ...htmlPage(tenant, 'Sign-in refused', body), status: 400 };
}
