/*
 * Streams a live session's events over one HTTP response that stays open, one "data:" block per
 * event. The query's token decides whether `join` admits the listener.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from '#demo-server/subjects/coaching/live-relay';
import type { World } from '#demo-server/world';

/** Sends a live session's events until the listener leaves. Returns false for any other address. */
export function liveEvents(
  world: World,
  request: IncomingMessage,
  response: ServerResponse,
): boolean {
  // `request.url` holds only path and query, so `URL` needs a base; its host is never read.
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://live');
  if (pathname !== '/outside/live/events') return false;
  response.setHeader('content-type', 'text/event-stream').setHeader('cache-control', 'no-store');
  const tell = (event: object) => response.write(`data: ${JSON.stringify(event)}\n\n`);
  const joined = join(world, searchParams.get('token') ?? '', tell);
  if (!joined) {
    response.writeHead(403).end();
    return true;
  }
  // Without this, the session would keep a listener whose connection has closed.
  response.on('close', () => joined.leave());
  return true;
}
