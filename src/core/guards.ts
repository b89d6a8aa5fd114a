import { Location } from '@angular/common';
import { inject, Injector, Service } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  type MaybeAsync,
  type Params,
  Router,
  type RouterStateSnapshot,
  type UrlTree,
} from '@angular/router';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from './app-session-object';
import { CommonService } from './common.service';
import { MultiTenancy } from './multi-tenancy';
import { mustSignIn } from './must-sign-in';
import { forSomebodyElse, UserSession } from './user-session';

type Answer = boolean | UrlTree;

/** What the guards share: the user, the tenant's sign-in page, and his home. */
abstract class Guard {
  protected readonly appSessionObject = inject(AppSessionObject);
  protected readonly commonService = inject(CommonService);
  protected readonly multiTenancy = inject(MultiTenancy);
  private readonly location = inject(Location);
  protected readonly router = inject(Router);
  private readonly userSession = inject(UserSession);

  /**
   * Lets the user leave a page, but not by the phone's back button: that follows the trail instead.
   */
  canDeactivate(): boolean {
    if (!this.commonService.getBackClicked()) return true;
    this.commonService.setBackClicked(false);
    this.location.go(this.router.url);
    return false;
  }

  /** The tenant's sign-in, which leads to the address afterwards. */
  protected async signInFor(returnUrl: string): Promise<UrlTree> {
    const model = await this.multiTenancy.businessModel;
    if (model === 'b2c') {
      return this.page('/b2chome', { returnUrl: returnUrl.replace('/b2b/index', '/b2c/index') });
    }
    return this.page('/login', { returnUrl, q: 'redirect' });
  }

  protected async home(): Promise<UrlTree> {
    const model = await this.multiTenancy.businessModel;
    const words = await this.userSession.homePath().catch(() => []);
    // A home in the administration would send those without access back here, without end.
    const isOpen = words[1] !== 'admin' || this.appSessionObject.isAdministrator();
    return this.page(`/${(words.length && isOpen ? words : [model, 'index']).join('/')}`);
  }

  protected page(address: string, queryParams: Params = {}): UrlTree {
    return this.router.createUrlTree([address], { queryParams });
  }
}

/** The route of the page itself, without the frames around it. */
export function pageIn({ root }: RouterStateSnapshot): ActivatedRouteSnapshot {
  let page = root;
  while (page.firstChild) page = page.firstChild;
  return page;
}

/** Lets signed-in users pass, and sends others to the sign-in. */
@Service()
export class AuthGuard extends Guard {
  async canActivate(_: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Promise<Answer> {
    if (this.appSessionObject.isSignedIn()) return true;
    const isCoaching = (await this.multiTenancy.businessModel) === 'quenby';
    return isCoaching
      ? this.page('/quenby/splash', { returnUrl: '/quenby/index' })
      : this.signInFor(url);
  }

  canActivateChild(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): MaybeAsync<Answer> {
    return pageIn(state).data['isForVisitors'] === true || this.canActivate(route, state);
  }
}

/** Lets administrators pass, sends other users home and visitors to the sign-in. */
@Service()
export class AdminGuard extends Guard {
  canActivate(_: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): MaybeAsync<Answer> {
    if (this.appSessionObject.isAdministrator()) return true;
    return this.appSessionObject.isSignedIn() ? this.home() : this.signInFor(url);
  }

  canActivateChild(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): MaybeAsync<Answer> {
    return this.canActivate(route, state);
  }
}

/** Keeps signed-in users away from the sign-in: they go home. */
@Service()
export class LoginGuard extends Guard {
  private readonly injector = inject(Injector);

  async canActivate(_: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Promise<Answer> {
    const isForAnother = this.router.currentNavigation()?.extras.info === forSomebodyElse;
    if (this.appSessionObject.isSignedIn() && !isForAnother) {
      return (await this.verify()) ? this.home() : this.page('/logout');
    }
    const model = await this.multiTenancy.businessModel;
    if (model === 'b2c') return url.startsWith('/b2chome') || this.page('/b2chome');
    if (model === 'quenby') return this.page('/quenby/splash');
    return url.includes('q=redirect') || this.page('/login', { q: 'redirect' });
  }

  /** Below the sign-in, signed-in users go to the first page without a check of finger or face. */
  async canActivateChild(
    route: ActivatedRouteSnapshot,
    state: RouterStateSnapshot,
  ): Promise<Answer> {
    if (!this.appSessionObject.isSignedIn()) return this.canActivate(route, state);
    return this.page(`/${await this.multiTenancy.businessModel}/index`);
  }

  /** Phones may ask for a finger or face first. */
  private async verify(): Promise<boolean> {
    const isAsked = this.appSessionObject.text(enAppSession.IsAutoLoginbyfingerprintAllow);
    if (!this.commonService.isMobile() || isAsked !== 'true') return true;
    const { OwnerCheck } = await import('./owner-check'); // browsers do without
    return this.injector.get(OwnerCheck).passes();
  }
}

/** Whether the page opens only for those who have signed in. */
export function isForUsers({ data, pathFromRoot }: ActivatedRouteSnapshot): boolean {
  if (data['isForVisitors'] === true) return false;
  return pathFromRoot.some(({ routeConfig }) => {
    const guards = [...(routeConfig?.canActivate ?? []), ...(routeConfig?.canActivateChild ?? [])];
    return [AuthGuard, AdminGuard, mustSignIn].some((guard) => guards.includes(guard));
  });
}
