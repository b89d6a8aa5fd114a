import { Service } from '@angular/core';

/** Writes what happens in the client to the server. None of it ever holds up a page. */
@Service()
export class LoggingService {
  setEventlog(
    _module: string,
    _section: string,
    _action: string,
    _message: string,
    _alertMessage: string,
    _status: string,
  ): void {
    // being built
  }

  setDeviceInfo(_flag: 'LOGIN' | 'LOGOUT'): void {
    // being built
  }

  initOneSignal(): void {
    // being built
  }

  initializeGoogleAnalytics(): void {
    // being built
  }

  setGoogleAnalyticsScreenPageView(_title: string, _location: string, _page: string): void {
    // being built
  }
}
