import { HttpErrorResponse } from '@angular/common/http';
import { type ErrorHandler, inject, Injector, Service } from '@angular/core';
import { cutQueries } from '#protocol/page-address';
import { CommonService } from './common.service';
import { LoggingService } from './logging.service';
import { isOnEntry, pageAddress } from './page-address';

/** Logs errors with the place where they happened. It never fails itself. */
@Service()
export class GlobalErrorHandler implements ErrorHandler {
  // The services are injected only when something fails, since they may be what failed.
  private readonly injector = inject(Injector);
  private isLogging = false;

  /** Called for errors that nobody caught: logs them to the console, and takes the loader away. */
  handleError(error: unknown): void {
    // This message of browsers is harmless: a change of size is reported a frame later.
    if (error instanceof Error && error.message.startsWith('ResizeObserver loop')) return;
    console.error(printable(error));
    this.quietly(() => this.injector.get(CommonService).showMainUI(true));
  }

  logError(error: unknown, module: string, component: string, operation: string): void {
    if (this.isLogging || isOnEntry('home', 'sso', 'launchscorm', 'launchmedia', 'redirect')) {
      return;
    }
    this.isLogging = true;
    this.quietly(() => {
      const { message, stack } = Object(error) as Partial<Error>;
      const logging = this.injector.get(LoggingService);
      logging.setEventlog(component, module, operation, message, stack, 'exception');
      const common = this.injector.get(CommonService);
      const { browser, browserVersion, cookies, os, osVersion, screen } = common.DeviceDetails;
      console.warn({
        error: printable(error),
        module,
        component,
        functionName: operation,
        isMobile: common.isMobile(),
        browser,
        browserVersion,
        os,
        osVersion,
        cookies,
        screen,
        url: pageAddress(),
      });
    });
    this.isLogging = false;
  }

  private quietly(action: () => void): void {
    try {
      action();
    } catch (error) {
      console.error(error);
    }
  }
}

/** A failed request names its whole address, whose query may carry a password. */
function printable(error: unknown): unknown {
  return error instanceof HttpErrorResponse ? cutQueries(error.message) : error;
}
