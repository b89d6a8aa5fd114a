import { tenants } from '#demo-server/tenants';
import type { DemoReply, DemoRequest, Replies, World } from '#demo-server/world';

const replies: Replies = { ...tenants };

/** The reply to one request; status 404 for what nobody answers. */
export function answer(world: World, request: DemoRequest): DemoReply {
  const { hostname, pathname, searchParams: query } = new URL(request.url);
  const path = pathname.replace('/api/', '');
  const opened = path.slice(0, path.lastIndexOf('/') + 1);
  const segment = decodeURIComponent(path.slice(opened.length));
  const reply = replies[`${request.method} ${path}`] ?? replies[`${request.method} ${opened}`];
  const tenant = world.tenants.find(({ host }) => host === hostname) ?? world.tenants[0];
  if (!reply || !tenant) return { status: 404, body: null };
  return { status: 200, body: reply({ world, tenant, query, segment, body: request.body }) };
}
