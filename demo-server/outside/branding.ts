import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { archive } from '#demo-server/archives';
import type { Pages } from '#demo-server/world';

const assets = join(import.meta.dirname, '../../public/assets');
const sheets = ['style.css', 'responsive.css'];

/** The stylesheets that an app for several organisations loads for one of them, as an archive. */
export const brandingPages: Pages = {
  'GET /service/branding/': ({ url, world }) => {
    const id = Number(/(\d+)\.zip$/.exec(url.pathname)?.[1]);
    if (!world.tenants.some(({ domainID }) => domainID === id)) return undefined;
    const files = sheets.map((name) => ({
      name: `CSS/custom/${name}`,
      bytes: readFileSync(join(assets, `${id}/CSS/custom`, name)),
    }));
    return { type: 'application/zip', bytes: archive(files) };
  },
};
