import { tenantAt } from '#demo-server/tenants';
import type { PageReply, Pages, World } from '#demo-server/world';

export interface Visit {
  readonly method: string;
  /** The full address. */
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string;
}

/** The answer of the page whose path is the nearest to this address; undefined if there is none. */
export function findPage(
  pages: Pages,
  world: World,
  request: Visit,
  tenant = tenantAt(world, new URL(request.url).hostname),
): PageReply | undefined {
  const url = new URL(request.url);
  const visit = { ...request, url, world, tenant };
  for (const path of pathsAbove(url.pathname)) {
    const reply = pages[`${request.method} ${path}`]?.(visit);
    if (reply) return reply;
  }
  return undefined;
}

/** The path and those above it, as pages may have them: "/a/b" gives "/a/b", "/a/" and "/". */
function pathsAbove(path: string): string[] {
  const folders = [...path.matchAll(/\//g)].map(({ index }) => path.slice(0, index + 1));
  return [...new Set([path, ...folders.reverse()])];
}
