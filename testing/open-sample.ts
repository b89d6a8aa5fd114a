import type { Type } from '@angular/core';
import { adminPages } from '#app/page-tables';
import type { TestClient } from './test-client';

/** Opens a page that only the test has, in the administration. It has to be the client's first one. */
export async function openSample(client: TestClient, component: Type<unknown>): Promise<void> {
  adminPages.unshift({ path: 'sample', component });
  await client.open('/admin/subpagelist/105'); // which lays the trail
  await client.open('/admin/subpagelist/105/sample');
  adminPages.shift();
}
