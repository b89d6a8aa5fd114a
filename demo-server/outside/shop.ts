/*
 * Takes orders from the client as a posted form and shows them as a cart. Orders are kept for each
 * tenant, so what one tenant sends never appears in another's cart. The reply to an order tells
 * for each article whether it was accepted.
 */
import { perTenant } from '#demo-server/memory';
import { html, htmlPage } from '#demo-server/page-replies';
import type { PageReply, Pages, PageRequest } from '#demo-server/world';

const ordersOf = perTenant((): { article: string; quantity: string }[] => []);

/** Whether the shop sells an article. Some were made for a single project. */
const isSold = (article: string) => !article.endsWith('5');

function takeOrder({ body, tenant }: PageRequest): PageReply {
  const form = new URLSearchParams(body);
  const list = (name: string) => (form.get(name) ?? '').split(',');
  const quantities = list('Quantity');
  // Articles and quantities belong together by position. With the articles 1002,1005 and the
  // quantities 2,4 the first is stored twice over as 2 × 1002 and gets status 1, while 1005 gets
  // status 0 and isn't stored.
  const Table = list('ArticleNo').map((ArticleNumber, i) => {
    if (!isSold(ArticleNumber)) return { ArticleNumber, Status: 0 };
    ordersOf(tenant).push({ article: ArticleNumber, quantity: quantities[i] ?? '' });
    return { ArticleNumber, Status: 1 };
  });
  // The template escapes the JSON for XML. The declaration is added afterwards as plain text,
  // since it has to come first.
  const xml = html`<string xmlns="http://shop.example/">${JSON.stringify({ Table })}</string>`;
  return { type: 'text/xml', text: `<?xml version="1.0" encoding="utf-8"?>${xml.markup}` };
}

/** The maker's web shop for fittings. */
export const shopPages: Pages = {
  'POST /shop/AddToCart': takeOrder,
  'GET /shop': ({ tenant }) => {
    // Each row is escaped here, and the joined rows are then passed on as markup, so that their
    // tags aren't escaped again.
    const rows = ordersOf(tenant).map(
      ({ article, quantity }) => html`<li>${quantity} × ${article}</li>`.markup,
    );
    const body = html`<body>
      <main>
        <h1>Cart</h1>
        <ul>
          ${{ markup: rows.join('') || '<li>Nothing yet.</li>' }}
        </ul>
      </main>
    </body>`;
    return htmlPage(tenant, 'Cart', body);
  },
};
