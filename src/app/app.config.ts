/*
 * Wires up the application's providers: errors, HTTP, routes, texts and the service worker. A
 * navigation that fails goes to PageCode, other uncaught errors to the one GlobalErrorHandler.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  type ApplicationConfig,
  ErrorHandler,
  inject,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withNavigationErrorHandler,
  withRouterConfig,
} from '@angular/router';
import { provideServiceWorker, type SwRegistrationOptions } from '@angular/service-worker';
import {
  MissingTranslationHandler,
  type MissingTranslationHandlerParams,
  provideMissingTranslationHandler,
  provideTranslateService,
} from '@ngx-translate/core';
import { workerScript } from '#core/worker-script';
import { isRealPhone } from '#protocol/phone';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { routes } from './app.routes';
import { PageCode } from './page-code';
import { B2cRouteReuseStrategy } from './b2c-route-reuse.strategy';

/** A key without a text shows itself, and fails the browser tests by its line in the console. */
class MissingText extends MissingTranslationHandler {
  handle({ key }: MissingTranslationHandlerParams): string {
    // Only keys in capitals, digits and underscores are reported: 'MENU_FAILED' gives a line,
    // while a plain name such as 'Facebook' is returned silently.
    if (/^[A-Z0-9_]+$/.test(key)) console.error(`No text for ${key}`);
    return key;
  }
}

/**
 * With 'none' the browser goes past its HTTP cache when it looks for a newer worker script.
 */
const worker: Partial<SwRegistrationOptions> = {
  enabled: !isRealPhone(window), // there, files need no server
  updateViaCache: 'none',
};

/**
 * useExisting shares the instance that others inject, where useClass would make a second one. With
 * 'always' a child route also inherits its parents' params and data, which includes a reuseRoute
 * set above it.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useExisting: GlobalErrorHandler },
    provideHttpClient(),
    provideRouter(
      routes,
      withRouterConfig({ paramsInheritanceStrategy: 'always' }),
      withNavigationErrorHandler((failure) => void inject(PageCode).explain(failure)),
    ),
    { provide: RouteReuseStrategy, useClass: B2cRouteReuseStrategy },
    provideTranslateService({
      missingTranslationHandler: provideMissingTranslationHandler(MissingText),
    }),
    provideServiceWorker(workerScript, worker),
  ],
};
