import { inject, Service } from '@angular/core';
import { AppSessionObject } from './app-session-object';
import { LoggingService } from './logging.service';
import { MultiTenancy } from './multi-tenancy';
import { NavigationService } from './navigation.service';

/** Whether a complete session stands, and the only ways in, home and out. */
@Service()
export class UserSession {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly loggingService = inject(LoggingService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);

  isSingleDeviceMessageShown = false;

  /** 1 when all that later requests need is there, else 0. */
  initUserSession(_isRestored = false): Promise<0 | 1> {
    return Promise.resolve(this.appSessionObject.isSignedIn() ? 1 : 0);
  }

  /** The words of the user's home. */
  homePath(): Promise<readonly string[]> {
    return Promise.resolve([this.multiTenancy.currentDomainModel, 'index']);
  }

  /** Tells the server, then leaves for the page that signs out. */
  async leaveToLogout(): Promise<void> {
    await this.loggingService.setDeviceInfo('LOGOUT');
    await this.navigation.navigate(['/logout']);
  }
}
