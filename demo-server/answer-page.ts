import { subjects } from '#demo-server/all-subjects';
import { demoPages } from '#demo-server/demo-pages';
import { findPage, type Visit } from '#demo-server/find-page';
import type { PageReply, Pages, World } from '#demo-server/world';

const pages: Pages = Object.fromEntries(
  [demoPages, ...subjects.map(({ beside = {} }) => beside)].flatMap((own) => Object.entries(own)),
);

/**
 * Pages that are neither API nor client, such as other systems; undefined for any other address.
 */
export function answerPage(world: World, request: Visit): PageReply | undefined {
  return findPage(pages, world, request);
}
