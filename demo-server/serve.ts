import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import sirv from 'sirv';
import { answer } from '#demo-server/answer';
import type { World } from '#demo-server/world';

const client = sirv('dist/client/browser', { dev: true, single: true });

/** Puts API and built client behind one port (0: any free one), with a loopback address a tenant. */
export async function serve(world: World, port: number) {
  const servers = world.tenants.map(() =>
    createServer((request, response) => {
      if (!request.url?.startsWith('/api/')) client(request, response);
      else answerCall(world, request, response).catch(() => response.writeHead(400).end());
    }),
  );
  for (const [i, server] of servers.entries()) {
    await once(server.listen(port, world.tenants[i]?.host), 'listening');
    port = (server.address() as AddressInfo).port;
  }
  return { port, close: () => servers.forEach((server) => server.close()) };
}

async function answerCall(world: World, request: IncomingMessage, response: ServerResponse) {
  const { method = '', url = '', headers } = request;
  const sent = await text(request);
  const { status, body } = answer(world, {
    method,
    url: `http://${headers.host ?? ''}${url}`,
    headers: headers as Record<string, string>,
    body: sent && JSON.parse(sent),
  });
  response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body));
}
