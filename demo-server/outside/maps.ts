/*
 * Answers address searches from a short fixed list of places and draws map tiles as SVG. Both
 * place requests pass through a wrapper that compares the key in the query with the tenant's
 * setting before the search runs. A text search ranks places by matching words, while a search by
 * coordinates picks the closest one. The tiles need no key and show the last three parts of their
 * path.
 */
import { html, json } from '#demo-server/page-replies';
import { settingOf } from '#demo-server/tenants';
import type { PageReply, PageRequest, Pages } from '#demo-server/world';

/**
 * The rows mix text and numbers, so TypeScript sees each element as either; Number() gives the
 * coordinates a plain number type.
 */
const places = [
  ['Quay 7, 2511 The Hague', 52.0705, 4.3007],
  ['Quay 19, 2511 The Hague', 52.0712, 4.3031],
  ['Pilot Street 3, 2513 The Hague', 52.0761, 4.3122],
  ['Station Square 1, 2515 The Hague', 52.0809, 4.3247],
  ['Lighthouse Lane 9, 3011 Rotterdam', 51.9201, 4.4812],
].map(([display_name, lat, lon]) => ({ display_name, lat: Number(lat), lon: Number(lon) }));

/** Answers only requests with the key of a tenant. */
const withKey =
  (reply: (query: URLSearchParams) => unknown) =>
  ({ tenant, url }: PageRequest): PageReply => {
    const key = settingOf({ tenant, origin: url.origin }, 'txtGoogleMapAPIKey');
    // An empty setting is falsy, so a tenant without a key gets 403 even if the request sends an
    // empty key.
    const isKnown = key && url.searchParams.get('key') === key;
    return isKnown ? json(reply(url.searchParams)) : json('', 403);
  };

/**
 * Splits at everything but letters and digits: "Quay 7, 2511" becomes quay, 7 and 2511. Text
 * without any of these gives an empty list instead of null.
 */
const words = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** Places that match all words, else most of them: an address may begin with a company's name. */
function find(text: string): object[] {
  const wanted = words(text);
  const scored = places.map((place) => {
    const own = words(String(place.display_name));
    return {
      place,
      score: wanted.filter((word) => own.some((one) => one.startsWith(word))).length,
    };
  });
  // One word may fail to match. "Acme Quay 7" has three words, so a place needs a score of 2: Quay
  // 7 gets it, Quay 19 has only 1 and drops out. The test for more than 0 matters for one word or
  // none, where the other limit would let every place through.
  return scored
    .filter(({ score }) => score > 0 && score >= wanted.length - 1)
    .toSorted((one, other) => other.score - one.score)
    .map(({ place }) => place);
}

function nearest(latitude: number, longitude: number): object | undefined {
  // Plain distance in degrees, which serves only to compare places and is no length on the ground.
  const distance = ({ lat, lon }: (typeof places)[number]) =>
    Math.hypot(lat - latitude, lon - longitude);
  // Sorts a copy, so the shared list keeps its order for other requests. Some place is found
  // however far away the point is.
  return places.toSorted((one, other) => distance(one) - distance(other))[0];
}

/** The address search of a service for maps, which scripts ask. */
export const placeSearch: Pages = {
  'GET /service/places': withKey((query) => find(query.get('q') ?? '')),
  'GET /service/place': withKey((query) =>
    nearest(Number(query.get('lat')), Number(query.get('lon'))),
  ),
};

/** Pictures of plain maps: two roads, and the number of the tile. */
export const mapTiles: Pages = {
  'GET /map/': ({ url }) => ({
    type: 'image/svg+xml',
    text: html`<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256">
      <rect width="256" height="256" fill="#eef1ea" />
      <path d="M0 90H256M150 0V256" stroke="#fff" stroke-width="14" />
      <path d="M0 200L256 170" stroke="#fff" stroke-width="7" />
      <path d="M20 110h110v70H20zM170 20h60v50h-60z" fill="#dfe3d8" />
      <text x="8" y="248" font-size="10" fill="#8a9183">
        ${url.pathname.split('/').slice(-3).join('/')}
      </text>
    </svg>`.markup,
  }),
};
