/*
 * Decides before a home page opens whether the user belongs there: true lets him in, and a
 * `UrlTree` leads him elsewhere. The business model comes first, then the checks for `/index`
 * alone, and last the sandbox, so an earlier answer hides the later ones.
 */
import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { MultiTenancy } from '#core/multi-tenancy';
import { environment } from '#protocol/environment';

/** Leads users to their own home page if that is another one. */
export const leadOn: CanActivateFn = async (_, { url }) => {
  // All three are injected before the first `await`, since `inject` fails once the injection
  // context is gone.
  const multiTenancy = inject(MultiTenancy);
  const session = inject(AppSessionObject);
  const router = inject(Router);
  const model = await multiTenancy.businessModel;
  if (model === 'b2c') {
    const isOwn = url.startsWith('/b2c/');
    return isOwn || router.parseUrl(session.isSignedIn() ? '/b2c/index' : '/b2chome');
  }
  if (url.includes('/index')) {
    const wasAdministering = localStorage.getItem('mode') === 'admin' && session.isAdministrator();
    if (wasAdministering) {
      return router.createUrlTree(['/b2b/admin'], { queryParams: { returnUrl: '/b2b/admin' } });
    }
    const { activeModuleName, isCompleteVersion } = multiTenancy;
    if (isCompleteVersion === 'no' && activeModuleName) {
      return router.parseUrl(`/${model}/${activeModuleName}`);
    }
  }
  return environment.isSandbox ? router.parseUrl(`/${model}/elearn`) : true;
};
