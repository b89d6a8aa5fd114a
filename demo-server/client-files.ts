import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import sirv, { type Options } from 'sirv';

/** Folders that hold files only: a wrong address in them doesn't show the client. */
const folders = /^\/(api|assets|Courses|demo|Download|Engines|media|outside|sdks|service)(\/|$)/i;
/**
 * Endings of files. Addresses of pages may have a dot, too: in a partner's name or an e-mail
 * address.
 */
const file = /\.(aspx|asmx|css|html?|ico|js|json|map|mjs|png|svg|txt|webmanifest|woff2?)$/i;
/** Names of files that change with their content, so that browsers may keep them. */
const hashed = /^\/(chunk|main|styles|media\/.+)-[\w-]{8}\.(js|css|woff2?)$/;

const options: Options = {
  dev: true, // reads files anew each time, so that a new build shows at once
  etag: true,
  setHeaders: (response, path) => {
    const keeps = hashed.test(path) ? 'max-age=31536000, immutable' : 'no-cache';
    response.setHeader('cache-control', keeps);
  },
};
export const root = join(import.meta.dirname, '..');
const client = sirv(join(root, 'dist/client/browser'), options);
const content = sirv(join(root, 'demo-server/content'), options);

/** Sends the file at this address, else the client, which shows all pages itself. */
export function sendFile(request: IncomingMessage, response: ServerResponse): void {
  const [path = '/'] = (request.url ?? '/').split('?', 1);
  const isPage = !folders.test(path) && !file.test(path);
  const refuse = () => {
    response.writeHead(404, { 'content-type': 'text/plain' });
    response.end(isPage ? 'The client has not been built: npm run build' : 'Not found');
  };
  const sendStartPage = () => {
    request.url = '/';
    client(request, response, refuse);
  };
  content(request, response, () => {
    // No other site may frame the client, or it could mislead the clicks of signed-in users.
    response.setHeader('content-security-policy', "frame-ancestors 'self'");
    client(request, response, isPage ? sendStartPage : refuse);
  });
}
