import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { pages } from '#app/pages';
import type { TestClient } from './test-client';

/** Opens a component of the test as a page of the administration. */
export async function openSample(client: TestClient, component: Type<unknown>): Promise<void> {
  // Before the client starts, since its router takes a copy.
  const children = find(pages, 'subpagelist/:menuID')?.children;
  children?.unshift({ path: 'sample', component });
  onTestFinished(() => void children?.shift()); // other tests walk through all pages
  await client.open('/admin/subpagelist/105'); // shows the breadcrumb trail above it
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
