/*
 * Gathers core services in one injectable helper, which a page component takes by extending
 * `BaseComponent`. Each `inject` runs while its object is being built, so Angular must create
 * both, and the first page to ask for the helper brings its services to life.
 */
import { inject, Service } from '@angular/core';
import { AlertService } from './alert.service';
import { AppSessionObject } from './app-session-object';
import { BreadcrumbService } from './breadcrumb.service';
import { CommonService } from './common.service';
import { EncryptedStorage } from './encrypted-storage';
import { GlobalErrorHandler } from './global-error-handler';
import { LoggingService } from './logging.service';
import { ModalService } from './modal.service';
import { NavigationService } from './navigation.service';

/** The core services that every page reaches as `_base`. */
@Service()
export class BaseHelper {
  readonly _appSessionObject = inject(AppSessionObject);
  readonly _commonService = inject(CommonService);
  readonly _alertService = inject(AlertService);
  readonly _navigation = inject(NavigationService);
  readonly _globalErrorHandler = inject(GlobalErrorHandler);
  readonly _encryptedStorage = inject(EncryptedStorage);
  readonly _loggingService = inject(LoggingService);
  readonly _breadCrumbService = inject(BreadcrumbService);
  readonly _modalService = inject(ModalService);
}

/** Base of every page component. */
export abstract class BaseComponent {
  /**
   * Set before a subclass's own fields, whose initial values may therefore use it.
   */
  readonly _base = inject(BaseHelper);
}
