import { demoTenants } from '#demo-server/demo-tenants';
import { subjects } from '#demo-server/all-subjects';
import type { World } from '#demo-server/world';

/** The demo as it is when the server starts. */
export function newWorld(): World {
  const pages = subjects.flatMap((subject) => subject.pages ?? []);
  return { tenants: demoTenants(pages), outbox: [], journal: [], faults: [], isRough: false };
}
