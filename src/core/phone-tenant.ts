/*
 * Prepares a tenant's use on a phone in two independent steps, each ending in a call to the device
 * through `CommonService`. The certificate check asks the tenant's API for a fingerprint and hands
 * it to the device, and a rejected promise is its sign of failure. The fingerprint step combines a
 * tenant setting with the device's ability and stores the outcome in `EncryptedStorage`.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { credentials } from '#protocol/signing/signature';
import { multitenancy } from '#protocol/tenant-settings/paths';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { CommonService } from './common.service';
import { EncryptedStorage } from './encrypted-storage';
import { GlobalErrorHandler } from './global-error-handler';
import { untrusted } from './multi-tenancy';

/**
 * What only phones do when they find their tenant: check its certificate, and allow the sign-in by
 * fingerprint.
 */
@Service()
export class PhoneTenant {
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly errors = inject(GlobalErrorHandler);

  /** Fails unless the server shows the certificate that it says it has. */
  async checkCertificate(): Promise<void> {
    const headers = { Authorization: credentials(environment.apiId, environment.apiSecretKey) };
    const address = `${this.apiService.url}/${multitenancy.getSSLCertificate}`;
    const expected = await firstValueFrom(
      this.apiService.getExternal<string>(address, { headers }),
    ).catch((cause: unknown) => {
      // One text serves as log entry and error message; the original failure stays reachable as
      // `cause`.
      const step = 'Getting SSL Certificate';
      this.errors.logError(`${step} Failed`, step, step, step);
      throw new Error(`${step} Failed`, { cause });
    });
    // Puts a blank after each two characters, so "A1B2C3" becomes "A1 B2 C3". An empty reply
    // matches nothing and gives an empty fingerprint.
    const fingerprint = (expected.match(/..?/g) ?? []).join(' ');
    const answer = await this.commonService.sslCertificateChecker(fingerprint);
    // Any other answer counts as a failure.
    if (answer === 'CONNECTION_SECURE') return;
    this.errors.logError(untrusted, 'SSL pinning check', 'SSL pinning', 'sslCertificateChecker');
    throw new Error(untrusted);
  }

  async allowFingerprint(): Promise<void> {
    const { rbtIsAutoLoginbyfingerprint } = this.appSessionObject.readSettings(
      'rbtIsAutoLoginbyfingerprint',
    );
    const isWanted = rbtIsAutoLoginbyfingerprint.toLowerCase() === 'yes';
    // The device is asked only if the tenant's setting is "yes", in any case.
    const allowed = isWanted && (await this.commonService.isfingerprintAvailable());
    // Both keys are written even when the result is false, which replaces a true from an earlier
    // run.
    this.encryptedStorage.set(enAppSession.IsAutoLoginbyfingerprintAvailable, allowed);
    this.encryptedStorage.set(enAppSession.IsAutoLoginbyfingerprintAllow, allowed);
  }
}
