import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from '#demo-server/subjects/coaching/live-relay';
import type { World } from '#demo-server/world';

/** Answers with the events of a live session for as long as somebody listens; false for other visits. */
export function liveEvents(
  world: World,
  request: IncomingMessage,
  response: ServerResponse,
): boolean {
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://live');
  if (pathname !== '/outside/live/events') return false;
  const tell = (event: object) => response.write(`data: ${JSON.stringify(event)}\n\n`);
  const joined = join(world, searchParams.get('token') ?? '', tell);
  if (!joined) {
    response.writeHead(403).end();
    return true;
  }
  response.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
  tell({ name: 'sessionConnected', party: joined.party });
  response.on('close', () => joined.leave());
  return true;
}
