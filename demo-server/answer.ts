import { callerOf } from '#demo-server/callers';
import { menus } from '#demo-server/menus';
import { signIns } from '#demo-server/sign-in';
import { tenants } from '#demo-server/tenants';
import type { Audience, DemoReply, DemoRequest, Replies, Subject, World } from '#demo-server/world';

const subjects: readonly Subject[] = [tenants, signIns, menus];

/** Every reply under its method and path, with who may ask for it. */
const endpoints = new Map(
  subjects.flatMap((subject) =>
    Object.entries(subject as Record<Audience, Replies>).flatMap(([audience, replies]) =>
      Object.entries(replies).map(
        ([key, reply]) => [key, { reply, audience: audience as Audience }] as const,
      ),
    ),
  ),
);

/** The reply to one request: 404 for what nobody answers, 401 and 403 for whom it isn't meant. */
export function answer(world: World, request: DemoRequest): DemoReply {
  const { origin, pathname, searchParams: query } = new URL(request.url);
  const path = pathname.replace('/api/', '');
  const opened = path.slice(0, path.lastIndexOf('/') + 1);
  const endpoint =
    endpoints.get(`${request.method} ${path}`) ?? endpoints.get(`${request.method} ${opened}`);
  if (!endpoint) return { status: 404, body: null };
  const { audiences, ...caller } = callerOf(world, request);
  if (!audiences.includes(endpoint.audience)) {
    return { status: caller.account ? 403 : 401, body: null };
  }
  const segment = decodeURIComponent(path.slice(opened.length));
  const { body } = request;
  return { status: 200, body: endpoint.reply({ world, ...caller, origin, query, segment, body }) };
}
