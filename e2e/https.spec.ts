/*
 * Checks that signing in works when the demo server is reached by HTTPS while the tenant's
 * settings name HTTP. Each test gets a front that listens on one port and passes connections to
 * one of two servers. The secure one forwards requests to the demo server, and the plain one
 * redirects to the same address by `https:`.
 */
import { expect } from '@playwright/test';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer as createPlain, request as pass, type RequestListener } from 'node:http';
import { createServer as createSecure } from 'node:https';
import { type AddressInfo, connect, createServer, type Server } from 'node:net';
import { pipeline } from 'node:stream';
import { demoPassword } from '#demo-server/demo-accounts';
import { outsideOf } from '#demo-server/outside/memory';
import { accountOf } from '#testing/signed-calls';
import { test } from './test';

test.use({ ignoreHTTPSErrors: true, serviceWorkers: 'block' });

async function listen(server: Server): Promise<number> {
  // Port 0 lets the system pick a free one, which is known only once the server is listening.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return (server.address() as AddressInfo).port;
}

/** Stands before the demo server, and leads everybody who comes by `http:` to `https:`. */
async function serveSecurely(port: number) {
  const forward: RequestListener = (request, response) => {
    const { method, url: path } = request;
    // The way on to the demo server is plain HTTP, so this header has to tell it how the browser
    // came.
    const headers = { ...request.headers, 'x-forwarded-proto': 'https' };
    const asked = pass({ port, method, path, headers }, (reply) => {
      response.writeHead(reply.statusCode ?? 502, reply.headers);
      reply.pipe(response);
    });
    request.pipe(asked.on('error', () => response.destroy()));
  };
  const pem = readFileSync(`${import.meta.dirname}/certificate-for-tests.pem`);
  const secure = createSecure({ key: pem, cert: pem }, forward);
  const plain = createPlain(({ headers, url = '' }, response) => {
    response.writeHead(301, { location: `https://${headers.host}${url}` }).end();
  });
  const [securePort, plainPort] = await Promise.all([secure, plain].map(listen));
  // The client changes only the protocol, so one port has to answer both.
  const front = createServer((socket) => {
    socket.once('data', (start) => {
      // A TLS connection begins with the byte 0x16, that of a handshake record. A plain request
      // begins with a letter, such as 0x47 for the G of GET.
      const inner = connect(Number(start[0] === 0x16 ? securePort : plainPort), '127.0.0.1');
      // The first bytes were already taken from the socket to look at them, so they have to be
      // passed on before the rest.
      inner.write(start);
      pipeline(socket, inner, socket, () => undefined); // browsers break connections off
    });
  });
  const ownPort = await listen(front);
  const close = () => {
    front.close();
    for (const server of [secure, plain]) {
      server.close();
      // Connections that browsers keep open would otherwise hold the servers after closing.
      server.closeAllConnections();
    }
  };
  return { address: `https://127.0.0.1:${ownPort}`, close };
}

test.describe('where the tenant’s settings say HTTP and its server HTTPS', () => {
  let front: Awaited<ReturnType<typeof serveSecurely>>;
  test.beforeEach(async ({ server }) => void (front = await serveSecurely(server.port)));
  test.afterEach(() => front.close());

  test('people can sign in', async ({ page }) => {
    let isLed = false; // from "http:"
    // Stays true after the first answer that came by a redirect.
    page.on('response', (reply) => (isLed ||= !!reply.request().redirectedFrom()));
    // Waits for the page that opens after the redirect. Without this, name and password could be
    // typed into the page that is about to be left.
    const isBack = page.waitForEvent('framenavigated', () => isLed);
    await page.goto(`${front.address}/login`, { waitUntil: 'commit' });
    await isBack;
    await page.getByLabel('Username / Email ID').fill('learner');
    await page.getByLabel('Password', { exact: true }).fill(demoPassword);
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL(/^https:.*\/b2b\/index/);
  });

  test('a link signs in', async ({ page, world }) => {
    const { id } = accountOf(world, 'b2b', 'learner').person;
    // The code in the link has to be known before the address is opened, and stands for the
    // learner's id.
    outsideOf(world).signOnIds.set('once', id);
    await page.goto(`${front.address}/sso/once`);
    await expect(page).toHaveURL(/^https:.*\/b2b\/index/);
  });
});
