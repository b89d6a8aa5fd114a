import { menus } from '#demo-server/menus';
import { accountNamed, signInReplies } from '#demo-server/sign-in';
import { tenantAt, tenants } from '#demo-server/tenants';
import type { DemoReply, DemoRequest, Replies, World } from '#demo-server/world';

const replies: Replies = { ...tenants, ...signInReplies, ...menus };

/** The reply to one request; status 404 for what nobody answers. */
export function answer(world: World, request: DemoRequest): DemoReply {
  const { hostname, origin, pathname, searchParams: query } = new URL(request.url);
  const path = pathname.replace('/api/', '');
  const opened = path.slice(0, path.lastIndexOf('/') + 1);
  const segment = decodeURIComponent(path.slice(opened.length));
  const reply = replies[`${request.method} ${path}`] ?? replies[`${request.method} ${opened}`];
  if (!reply) return { status: 404, body: null };
  const tenant = tenantAt(world, hostname);
  const [userCode = ''] = (request.headers['authorization'] ?? '').replace('amx ', '').split(':');
  const account = accountNamed(tenant, userCode);
  const { body } = request;
  return {
    status: 200,
    body: reply({ world, tenant, origin, query, segment, body, ...(account && { account }) }),
  };
}
