import { randomUUID } from 'node:crypto';
import type { PageReply, Pages } from '#demo-server/world';

const received = (): PageReply => ({ status: 204 });

export function json(value: unknown, status = 200): PageReply {
  return { status, type: 'application/json', text: JSON.stringify(value) };
}

/** The look-up of public addresses, and what the scripts in /sdks tell their services. */
export const webServices: Pages = {
  // An address for examples: the loopback one would look like a fault.
  'GET /outside/ip': () => json({ ip: '203.0.113.7' }),
  'POST /outside/push': () => json({ playerId: randomUUID() }),
  'POST /outside/analytics': received,
  'POST /outside/tag-manager': received,
};
