import { inject, Service } from '@angular/core';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { CommonService } from './common.service';
import { EncryptedStorage } from './encrypted-storage';

/** The core services that feature services reach. */
@Service()
export class BaseServiceHelper {
  readonly _apiService = inject(ApiService);
  readonly _encryptedStorage = inject(EncryptedStorage);
  readonly _appSessionObject = inject(AppSessionObject);
  readonly _commonService = inject(CommonService);
}

/** Base of every feature service: the way to the server. */
export abstract class BaseService {
  readonly _baseServiceHelper = inject(BaseServiceHelper);
  protected readonly api = this._baseServiceHelper._apiService;
}
