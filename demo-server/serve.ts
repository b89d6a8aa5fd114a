import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer, text } from 'node:stream/consumers';
import { setTimeout } from 'node:timers/promises';
import { answer, takeFault } from '#demo-server/answer';
import { answerPage } from '#demo-server/answer-page';
import { sendFile } from '#demo-server/client-files';
import { liveEvents } from '#demo-server/live-events';
import { uploadedFile } from '#demo-server/subjects/files/uploads';
import type { PageReply, Tenant, World } from '#demo-server/world';

/**
 * Serves API, client, course content and other systems at one port (0: any free one). Each tenant
 * has a loopback address, but some machines know only the first.
 */
export async function serve(world: World, port: number) {
  const reached: Tenant[] = [];
  const servers = world.tenants.map(() =>
    createServer((request, response) => {
      handle(world, request, response).catch((error: unknown) => {
        if (!request.destroyed) console.error(error); // if it is destroyed, the visitor has left
        if (!response.headersSent) response.writeHead(400);
        response.end();
      });
    }),
  );
  for (const [i, tenant] of world.tenants.entries()) {
    const server = servers[i];
    if (!server) continue;
    try {
      await once(server.listen(port, tenant.host), 'listening');
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRNOTAVAIL') throw error;
      continue;
    }
    port = (server.address() as AddressInfo).port;
    reached.push(tenant);
  }
  const close = () => {
    for (const server of servers) {
      server.close();
      server.closeAllConnections();
    }
  };
  return { port, reached, close };
}

/** The origins of the phone app, whose requests browsers pass only with permission. */
const appOrigins = ['https://localhost', 'capacitor://localhost'];

/** Permits requests of the phone app. Returns whether the request only asked for that. */
function allowApp({ headers, method }: IncomingMessage, response: ServerResponse): boolean {
  const { origin } = headers;
  if (!origin || !appOrigins.includes(origin)) return false;
  response.setHeader('access-control-allow-origin', origin);
  response.setHeader('vary', 'origin');
  if (method !== 'OPTIONS') return false;
  response.writeHead(204, {
    'access-control-allow-headers': headers['access-control-request-headers'] ?? '',
    'access-control-allow-methods': headers['access-control-request-method'] ?? '',
    'access-control-allow-private-network': 'true',
  });
  response.end();
  return true;
}

async function handle(world: World, request: IncomingMessage, response: ServerResponse) {
  if (allowApp(request, response)) return;
  request.url = (request.url ?? '/').replace(/^\/+/, '/');
  const method = request.method ?? 'GET';
  const headers = request.headers as Record<string, string>;
  const scheme = headers['x-forwarded-proto'] ?? 'http'; // set by a server in front of this one
  const url = `${scheme}://${headers['host'] ?? ''}${request.url}`;
  if (request.url.startsWith('/api/')) {
    const body = await bodyOf(request);
    const file = await uploadedFile(body);
    const asked = { method, url, headers, body, file };
    const fault = takeFault(world, asked);
    if (fault?.wait) await setTimeout(fault.wait);
    const reply = answer(world, asked, fault);
    if (reply.delay) await setTimeout(reply.delay);
    response.writeHead(reply.status, { 'content-type': 'application/json' });
    response.end(JSON.stringify(reply.body));
    return;
  }
  if (liveEvents(world, request, response)) return;
  const body = method === 'GET' ? '' : await text(request);
  const page = answerPage(world, { method, url, headers, body });
  if (!page) {
    sendFile(request, response);
    return;
  }
  const type = page.type ?? 'text/html; charset=utf-8';
  const part = page.bytes && askedPart(page.bytes, headers['range']);
  const { bytes = page.bytes, status = page.status ?? 200 } = part ?? {};
  response.writeHead(status, { 'content-type': type, ...page.headers, ...part?.headers });
  response.end(bytes ?? page.text);
}

/** The part of a file that a player asks for, as when somebody winds a film; undefined for all of it. */
function askedPart(file: Uint8Array, range = ''): PageReply | undefined {
  const [, first = '', last] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  const start = Number(first);
  const bytes = file.subarray(start, last ? Number(last) + 1 : undefined);
  if (!first || !bytes.length) return undefined;
  const place = `bytes ${start}-${start + bytes.length - 1}/${file.length}`;
  return { status: 206, bytes, headers: { 'content-range': place } };
}

/** Reads a large upload at 4 MB a second, as if it came over a real line. */
async function* slowly(request: IncomingMessage): AsyncGenerator<Buffer> {
  let arrived = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    yield chunk;
    arrived += chunk.length;
    if (arrived > 1_000_000) await setTimeout(chunk.length / 4_000);
  }
}

/** The request's body: a JSON value, a form, or text. */
async function bodyOf(request: IncomingMessage): Promise<unknown> {
  const type = request.headers['content-type'] ?? '';
  const sent = await buffer(slowly(request));
  if (type.includes('multipart/form-data')) {
    // eslint-disable-next-line @typescript-eslint/no-deprecated -- a demo gets small uploads
    return new Response(sent, { headers: { 'content-type': type } }).formData();
  }
  const written = sent.toString();
  return type.includes('json') && written ? (JSON.parse(written) as unknown) : written;
}
