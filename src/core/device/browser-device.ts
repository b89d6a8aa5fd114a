import { signal } from '@angular/core';
import { environment } from '#protocol/environment';
import { Device, type DeviceAnalytics, DeviceError, type DeviceFiles } from './device';

/** What a browser can do of a phone's work. */
export class BrowserDevice extends Device {
  readonly platform = 'web';
  readonly isOnline = signal(navigator.onLine);
  readonly files = {} as DeviceFiles;
  readonly analytics = {} as DeviceAnalytics;

  info() {
    const { version } = environment;
    return Promise.resolve({ model: '', osVersion: '', id: '', version, packageName: 'v9' });
  }
  startCrashReporting = () => Promise.resolve();
  lockOrientation = () => Promise.resolve();
  onBack = () => () => undefined;
  showPackage = (): never => this.refuse();
  openWindow = (): never => this.refuse();
  openOutside = () => Promise.resolve();
  openFile = () => Promise.resolve();
  share = () => Promise.resolve();
  screenshot = () => Promise.reject(new DeviceError('unavailable', 'No screenshots here'));
  biometry = () => Promise.resolve(null);
  verifyUser = () => Promise.reject(new DeviceError('refused', 'Nobody can be verified here'));
  position = () => Promise.resolve({ latitude: 0, longitude: 0 });
  checkCertificate = () => Promise.resolve('CONNECTION_SECURE');
  isRooted = () => Promise.resolve(false);
  startPush = () => Promise.resolve(null);
  hideSplash = () => Promise.resolve();
  exit = () => Promise.resolve();

  private refuse(): never {
    throw new DeviceError('unavailable', 'Not in a browser');
  }
}
