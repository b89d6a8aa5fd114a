/*
 * Makes plain pages for places outside the client: site takes a title and a text, and returns a
 * handler that sets them in the page of the tenant asked.
 */
import { html, htmlPage } from '#demo-server/page-replies';
import type { PageRequest, Pages } from '#demo-server/world';

const site =
  (title: string, text: string) =>
  ({ tenant }: PageRequest) => {
    const body = html`<body>
      <main>
        <h1>${title}</h1>
        <p>${text}</p>
      </main>
    </body>`;
    return htmlPage(tenant, title, body);
  };

/** Sites that the client only leads to. */
export const sitePages: Pages = {
  'GET /game': site('Quay race', 'A game for two to eight players would begin here.'),
  'GET /community': site('Harbour people', 'Here colleagues would write to one another.'),
};
