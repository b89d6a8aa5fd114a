import { certificatePages } from '#demo-server/subjects/courses/certificates';
import { demoPages } from '#demo-server/demo-pages';
import { outsidePages } from '#demo-server/outside/pages';
import { tenantAt } from '#demo-server/tenants';
import { calendarPages } from '#demo-server/subjects/classroom/trainings';
import { uploadPages } from '#demo-server/subjects/files/uploads';
import type { Pages, PageReply, World } from '#demo-server/world';

/** What is served beside API and client. */
const pages: Pages = {
  ...demoPages,
  ...calendarPages,
  ...certificatePages,
  ...outsidePages,
  ...uploadPages,
};

interface PageRequest {
  readonly method: string;
  /** The full address. */
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string;
}

/** The page at this address, the nearest path first; undefined when there is none. */
export function answerPage(world: World, request: PageRequest): PageReply | undefined {
  const url = new URL(request.url);
  const visit = { ...request, url, world, tenant: tenantAt(world, url.hostname) };
  for (const path of pathsAbove(url.pathname)) {
    const reply = pages[`${request.method} ${path}`]?.(visit);
    if (reply) return reply;
  }
  return undefined;
}

/** "/a/b" gives "/a/b", "/a/" and "/". */
function pathsAbove(path: string): string[] {
  const folders = [...path.matchAll(/\//g)].map(({ index }) => path.slice(0, index + 1));
  return [...new Set([path, ...folders.reverse()])];
}
