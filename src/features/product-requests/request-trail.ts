import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import { pageAddress } from '#core/page-address';

/** Begins a new breadcrumb trail with this page of the request workflow. */
export function enterRequestTrail(title: string): void {
  const { _breadCrumbService: trail } = inject(BaseHelper);
  const icon = 'breadCrumb_initiator';
  trail.add('manageRequest', pageAddress(), title, 'manageRequest', icon, true, true);
}
