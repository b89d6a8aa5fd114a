import { inject, Service, signal } from '@angular/core';
import { NavigationEnd, type NavigationError, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { lacksCode } from '#core/lacks-code';
import { NavigationService } from '#core/navigation.service';
import { WindowLeave } from '#core/window-leave';
import { askServer, VersionWatch } from './version-watch';

/** Notices pages whose code doesn't arrive: a newer version has replaced it, or the network is away. */
@Service()
export class PageCode {
  private readonly navigation = inject(NavigationService);
  private readonly versionWatch = inject(VersionWatch);
  private readonly windowLeave = inject(WindowLeave);

  /** The address that could not be opened for want of a network. */
  readonly waiting = signal('');

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.waiting.set(''); // another one shows
    });
  }

  async explain({ error, url }: NavigationError): Promise<void> {
    if (!lacksCode(error)) return;
    await firstValueFrom(this.windowLeave.whenStaying());
    if (await askServer()) this.versionWatch.offerNewVersion(url);
    else this.waiting.set(url);
  }

  /** Loads the whole page: browsers may never ask again for code that has failed to arrive once. */
  async tryAgain(): Promise<void> {
    const address = this.waiting();
    if (address && (await askServer())) this.navigation.openMissed(address);
  }
}
