import { randomUUID } from 'node:crypto';
import { html, htmlPage, json } from '#demo-server/page-replies';
import type { PageReply, Pages, PageRequest } from '#demo-server/world';

/** Writes into the journal what a script sends to its service. */
function receive({ method, url, headers, body, world }: PageRequest, reply: unknown): PageReply {
  const told = JSON.parse(body) as unknown;
  world.journal.push({ method, path: url.pathname, headers, body: told, status: 200, reply });
  return json(reply);
}

/** Players for documents and films, and the services behind the scripts in /sdks. */
export const webServices: Pages = {
  'GET /viewer': ({ tenant, url }) => {
    const address = url.searchParams.get('url') ?? '';
    const name = decodeURIComponent(address.split('/').at(-1) ?? '');
    const body = html`<body>
      <main>
        <h1>${name}</h1>
        <p>A viewer would show this document.</p>
      </main>
    </body>`;
    return htmlPage(tenant, name, body);
  },
  'GET /video/': ({ tenant, url }) => {
    const film = url.pathname.split('/').at(-1) ?? '';
    const body = html`<body class="film">
      <video src="/media/extinguishers.mp4" controls></video>
    </body>`;
    return htmlPage(tenant, film, body);
  },
  // Open to scripts of all sites, as the real service is.
  'POST /push': (visit) => ({
    ...receive(visit, { playerId: randomUUID() }),
    headers: { 'access-control-allow-origin': '*' },
  }),
  'POST /analytics': (visit) => receive(visit, null),
  'POST /tag-manager': (visit) => receive(visit, null),
};
