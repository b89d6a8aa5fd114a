import { Directive, inject } from '@angular/core';
import { BreadcrumbService } from '#core/breadcrumb.service';

/** Hides its element, but not the room it takes, while no trail leads to the page. */
@Directive({
  selector: '[appBreadCrumb]',
  host: { '[style.visibility]': `trail.breadcrumbs.length ? null : 'hidden'` },
})
export class BreadCrumbDirective {
  protected readonly trail = inject(BreadcrumbService);
}
