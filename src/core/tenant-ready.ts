import { inject, Service } from '@angular/core';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from './app-session-object';

/** Lets everybody wait until the tenant is known, without asking again and again. */
@Service()
export class TenantReady {
  private readonly appSessionObject = inject(AppSessionObject);
  private waiting: (() => void)[] = [];

  async domainID(): Promise<string> {
    while (!this.appSessionObject.hasSettings()) {
      await new Promise<void>((resolve) => this.waiting.push(resolve));
    }
    return this.appSessionObject.text(enAppSession.domainID);
  }

  /** Called once the tenant's settings are stored. */
  announce(): void {
    for (const resolve of this.waiting.splice(0)) resolve();
  }
}
