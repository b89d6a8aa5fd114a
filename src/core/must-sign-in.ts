import { inject } from '@angular/core';
import { type CanActivateChildFn, Router } from '@angular/router';
import { AppSessionObject } from './app-session-object';
import { MultiTenancy } from './multi-tenancy';

const entrances: Readonly<Record<string, string>> = { b2c: '/b2chome', quenby: '/quenby/splash' };

/** Lets signed-in users pass; others begin at the tenant's entrance. */
export const mustSignIn: CanActivateChildFn = async () => {
  if (inject(AppSessionObject).isSignedIn()) return true;
  const router = inject(Router);
  const model = await inject(MultiTenancy).businessModel;
  return router.parseUrl(entrances[model] ?? '/login');
};
