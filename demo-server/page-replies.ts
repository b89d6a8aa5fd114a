/*
 * Builds page replies, and turns text into markup and back. The html tag escapes plain strings in
 * a template but takes a Markup value as it is, so fragments can be nested without being escaped
 * twice; htmlPage relies on this for its body.
 */
import type { PageReply, Tenant } from '#demo-server/world';

export function json(value: unknown, status = 200): PageReply {
  return { status, type: 'application/json', text: JSON.stringify(value) };
}

/** HTML or XML in which every value is escaped. */
export interface Markup {
  readonly markup: string;
}

const signs: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

export function escaped(text: string): string {
  // One pass replaces all signs, so the ampersands that it writes aren't escaped again.
  return text.replace(/[&<>"']/g, (sign) => signs[sign] ?? '');
}

const names: Readonly<Record<string, string>> = {
  '&lt;': '<',
  '&gt;': '>',
  '&amp;': '&',
  '&nbsp;': ' ',
};

/** What a formatted text says. */
export function plainText(html: string): string {
  // Tags go first, since a decoded less-than sign could be taken for the start of one.
  return html.replace(/<[^>]*>/g, '').replace(/&\w+;/g, (name) => names[name] ?? name);
}

export function html(parts: TemplateStringsArray, ...values: readonly (string | Markup)[]): Markup {
  const written = values.map((one) => (typeof one === 'string' ? escaped(one) : one.markup));
  return { markup: String.raw({ raw: parts }, ...written) };
}

/** A page in the tenant's colours. */
export function htmlPage({ domainID }: Tenant, title: string, body: Markup): PageReply {
  const files = `/assets/${domainID}`;
  const page = html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>${title}</title>
        <link rel="icon" href="${files}/icon.svg" />
        <link rel="stylesheet" href="/assets/demo/plain-page.css" />
        <link rel="stylesheet" href="${files}/CSS/custom/style.css" />
      </head>
      ${body}
    </html>`;
  // Without a status and a type, the server sends 200 and HTML.
  return { text: page.markup };
}
