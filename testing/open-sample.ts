import type { Type } from '@angular/core';
import { type Route, Router, type Routes } from '@angular/router';
import type { TestClient } from './test-client';

/** Opens a page that only the test has, in the administration. */
export async function openSample(client: TestClient, component: Type<unknown>): Promise<void> {
  await client.open('/admin/subpagelist/105'); // which lays the trail
  const pages = find(client.get(Router).config, 'subpagelist/:menuID')?.children ?? [];
  pages.unshift({ path: 'sample', component });
  await client.open('/admin/subpagelist/105/sample');
}

function find(table: Routes, path: string): Route | undefined {
  for (const route of table) {
    const { children = [] } = route;
    const found = route.path === path && children.length ? route : find(children, path);
    if (found) return found;
  }
  return undefined;
}
