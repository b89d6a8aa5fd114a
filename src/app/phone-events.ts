import { inject, Injector, PendingTasks, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { LoginService } from '#core/login.service';
import { pageAddress } from '#core/page-address';
import { UserSession } from '#core/user-session';
import type { PhoneData } from '#data/courses/on-phone/phone-data';

/**
 * Hears what concerns the data that a phone keeps; frames come too late for some of it. The code
 * that deals with them loads when it is needed.
 */
@Service()
export class PhoneEvents {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly injector = inject(Injector);
  private readonly loginService = inject(LoginService);
  private readonly tasks = inject(PendingTasks);
  private readonly turns = inject(Router).events.pipe(takeUntilDestroyed());
  private readonly userSession = inject(UserSession);
  private clearing?: Promise<void>;

  watch(): void {
    void this.use((data) => data.begin());
    this.turns.subscribe((event) => {
      if (event instanceof NavigationEnd) void this.use((data) => data.sendLeft());
    });
    this.events.subscribe('network:online', () => void this.use((data) => data.send()));
    this.events.subscribe('signIn', () => void this.use((data) => data.synchronise()));
    this.events.subscribe('clearUserData', () => {
      this.clearing ??= this.clear().finally(() => (this.clearing = undefined));
    });
    this.events.subscribe('eraseUserofflineData', (domainID, userID) => {
      void this.use((data) => data.eraseUser(domainID, userID));
    });
  }

  private async clear(): Promise<void> {
    await this.use((data) => data.eraseAll());
    if (!this.appSessionObject.isSignedIn()) return;
    // A mandatory update is found anew on each page; whoever is signing out must not begin again.
    if (pageAddress() !== '/logout') await this.userSession.leaveToLogout();
    // In browsers the update stands where that page would end the session.
    else if (!this.device.isPhone) await this.loginService.logout();
  }

  /** Only phones have any. */
  private async use(work: (data: PhoneData) => Promise<void>): Promise<void> {
    if (!this.device.isPhone) return;
    const done = this.tasks.add();
    try {
      const { PhoneData } = await import('#data/courses/on-phone/phone-data');
      await work(this.injector.get(PhoneData));
    } catch (error) {
      console.error(error);
    } finally {
      done();
    }
  }
}
