import { inject, Service } from '@angular/core';
import { type ActivatedRoute, type NavigationExtras, type Params, Router } from '@angular/router';

/** Every page changes the address through it. */
@Service()
export class NavigationService {
  readonly router = inject(Router);

  /** The page's own route, for `navigateChild`. */
  route: ActivatedRoute | null = null;
  currentUrl = '';
  previousUrl = '';

  navigate(
    segments: readonly (string | number)[],
    queryParams: Params = {},
    options?: NavigationExtras,
    _isInternal = true,
  ): Promise<boolean> {
    return this.router.navigate([...segments], options ?? { queryParams });
  }

  navigateChild(
    segments: readonly (string | number)[],
    queryParams: Params = {},
  ): Promise<boolean> {
    return this.router.navigate([...segments], { queryParams, relativeTo: this.route });
  }

  getPreviousUrl(): string {
    return this.previousUrl;
  }
}
