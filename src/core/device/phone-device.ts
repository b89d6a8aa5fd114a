/*
 * Fulfils the app's general device requests on a real phone, by calls to native plug-ins or, for
 * push messages and certificates, to objects that the shell hangs on the window. Calls that pass
 * through `native` fail with a DeviceError, so callers needn't know the plug-in behind them.
 * `startPhone` is the way in: it finds out the network state first, then builds the device around
 * a signal that a listener keeps current. Files, analytics, packages and windows are made in
 * neighbouring modules and only attached here.
 */
import { type Signal, signal } from '@angular/core';
import { Device, type DeviceAnalytics, DeviceError, type PushNotification } from './device';
import { phoneAnalytics } from './phone-analytics';
import { phoneFiles, uriOf } from './phone-files';
import { showPackage } from './phone-package';
import {
  addressInApp,
  App,
  AppLauncher,
  BiometricAuth,
  Crashlytics,
  DeviceFacts,
  FileOpener,
  Geolocation,
  hasPlugin,
  isIos,
  IsRoot,
  native,
  Network,
  ScreenOrientation,
  Screenshot,
  Share,
  SplashScreen,
} from './phone-plugins';
import { openWindow } from './phone-window';

interface PushService {
  initialize(appId: string): void;
  readonly Notifications: {
    requestPermission(opensSettings: boolean): Promise<boolean>;
    addEventListener(
      name: 'foregroundWillDisplay',
      heard: (event: {
        preventDefault(isFinal: boolean): void;
        getNotification(): PushNotification;
      }) => void,
    ): void;
    addEventListener(
      name: 'click',
      heard: (event: { readonly notification: PushNotification }) => void,
    ): void;
  };
  readonly User: {
    readonly pushSubscription: {
      getIdAsync(): Promise<string | null>;
      addEventListener(name: 'change', heard: (event: SubscriptionChange) => void): void;
    };
  };
}

interface SubscriptionChange {
  readonly current: { readonly id?: string | null };
}

declare global {
  interface Window {
    plugins?: {
      OneSignal?: PushService;
      sslCertificateChecker?: {
        check(
          secure: (answer: string) => void,
          other: (answer: string) => void,
          url: string,
          fingerprint: string,
        ): void;
      };
    };
  }
}

/** Kinds of verification that look at the face or the eyes; the others take a finger. */
const faces = [2, 4, 5];

/** A real phone, as the app's shell offers it. */
class PhoneDevice extends Device {
  readonly platform = isIos() ? 'ios' : 'android';
  readonly files = phoneFiles;
  readonly analytics: DeviceAnalytics = phoneAnalytics;
  readonly showPackage = showPackage;
  readonly openWindow = openWindow;
  readonly takesScreenshots = true;
  /**
   * True once the push listeners are added. A second pair would report each notification twice, so
   * later calls of `startPush` add none, and the `on` of the first call stays the one that is
   * told.
   */
  private hearsPush = false;

  constructor(readonly isOnline: Signal<boolean>) {
    super();
    // As soon as something listens to this event, Capacitor leaves out its own handling of the
    // back button, so `goBack` alone decides what happens.
    void App.addListener('backButton', () => this.goBack());
  }

  /** Nothing to do: the app is installed with all its pages. */
  keepPages = () => Promise.resolve();

  async info() {
    // The three questions run at the same time, and one failure fails them all. Two answers have
    // an `id`: the device's is its identifier, the app's is its package name, hence the renaming.
    const [{ model, osVersion }, { identifier: id }, { version, id: packageName }] = await native(
      Promise.all([DeviceFacts.getInfo(), DeviceFacts.getId(), App.getInfo()]),
    );
    return { model, osVersion, id, version, packageName };
  }

  /** Does nothing in apps that were built without an account for crash reports. */
  async startCrashReporting(): Promise<void> {
    // Calling a plug-in that the shell lacks would fail as 'unavailable', so its presence is asked
    // for first.
    if (hasPlugin('FirebaseCrashlytics')) await native(Crashlytics.setEnabled({ enabled: true }));
  }

  async lockOrientation(to: 'landscape' | 'portrait' | null): Promise<void> {
    await native(to ? ScreenOrientation.lock({ orientation: to }) : ScreenOrientation.unlock());
  }

  async openOutside(url: string): Promise<void> {
    // A relative address is resolved against the page. A bare package name would be taken for a
    // relative path, so it comes as "package:com.example.app"; the parser keeps that as it is, and
    // the next line cuts it down to "com.example.app".
    const { href } = new URL(url, location.href);
    const address = href.replace(/^package:/, '');
    const { completed } = await native(AppLauncher.openUrl({ url: address }));
    // The launcher can also answer normally that nothing was opened; callers get that as a failure
    // too.
    if (!completed) throw new DeviceError('unavailable', `Nothing on this phone opens "${href}"`);
  }

  async openFile(path: string, type?: string): Promise<void> {
    // `uriOf` gives an address even where no file lies, so only this check makes the failure a
    // clear 'missing'.
    if (!(await this.files.exists(path))) throw new DeviceError('missing', `No file "${path}"`);
    const filePath = await uriOf(path);
    await native(FileOpener.open({ filePath, ...(type && { contentType: type }) }));
  }

  async share({ files: paths = [], text, title }: Parameters<Device['share']>[0]): Promise<void> {
    const uris = await Promise.all(paths.map((path) => uriOf(path)));
    // The plug-in also rejects when the user closes the share sheet, so a failure without a known
    // code counts as 'cancelled'. Empty texts and an empty list are left out of the request.
    await native(
      Share.share({
        ...(title && { title }),
        ...(text && { text }),
        ...(uris.length && { files: uris }),
      }),
      'cancelled',
    );
  }

  async screenshot(): Promise<string> {
    const { uri } = await native(Screenshot.take());
    const picture = await createImageBitmap(await (await fetch(addressInApp(uri))).blob());
    const canvas = document.createElement('canvas');
    // A canvas loses its content when its size is set, so this has to come before the drawing.
    Object.assign(canvas, { height: picture.height, width: picture.width });
    canvas.getContext('2d')?.drawImage(picture, 0, 0);
    return canvas.toDataURL('image/jpeg', 0.5); // the storage that takes it to its page is small
  }

  async biometry(): Promise<'finger' | 'face' | null> {
    const { biometryType, isAvailable } = await native(BiometricAuth.checkBiometry());
    if (!isAvailable) return null;
    // A type counts only if verification is available at all. Type 4, for example, is in the list
    // and gives 'face', while type 1 gives 'finger'.
    return faces.includes(biometryType) ? 'face' : 'finger';
  }

  verifyUser(reason: string): Promise<void> {
    const texts = { reason, androidTitle: reason, iosFallbackTitle: 'Use Pin' };
    // Resolves without a value once the user is verified. Failures without a known code count as
    // 'refused'; those with a code such as `userCancel` stay 'cancelled'.
    return native(BiometricAuth.internalAuthenticate(texts), 'refused');
  }

  async position() {
    const { coords } = await native(
      Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 10_000 }),
    );
    return { latitude: coords.latitude, longitude: coords.longitude };
  }

  checkCertificate(url: string, fingerprint: string): Promise<string> {
    const checker = window.plugins?.sslCertificateChecker;
    if (!checker) {
      return Promise.reject(new DeviceError('unavailable', 'Certificates can’t be checked'));
    }
    // Both callbacks fulfil the promise: what the second one says arrives as an answer and not as
    // a rejection, so callers have to look at the text.
    return new Promise((answer) => checker.check(answer, answer, url, fingerprint));
  }

  async isRooted(): Promise<boolean> {
    return (await native(IsRoot.isRooted())).result;
  }

  /** Waits up to 30 seconds for the id that the push service gives to a new phone. */
  async startPush(appId: string, on: Parameters<Device['startPush']>[1]): Promise<string | null> {
    const push = window.plugins?.OneSignal;
    if (!push) return null;
    push.initialize(appId);
    if (!this.hearsPush) {
      this.hearsPush = true;
      push.Notifications.addEventListener('foregroundWillDisplay', (event) => {
        event.preventDefault(true);
        on('received', event.getNotification());
      });
      push.Notifications.addEventListener('click', ({ notification }) =>
        on('opened', notification),
      );
    }
    const { pushSubscription } = push.User;
    // Listening begins before permission is asked for, so an id that arrives during the question
    // isn't missed. The 30 seconds run from here as well, and include the time the user takes to
    // answer.
    const given = new Promise<string | null>((resolve) => {
      pushSubscription.addEventListener('change', ({ current }) => {
        if (current.id) resolve(current.id);
      });
      setTimeout(() => resolve(null), 30_000);
    });
    if (!(await push.Notifications.requestPermission(false))) return null;
    // An id that the service has already wins; otherwise the first change with an id does, or null
    // when the time is up.
    return (await pushSubscription.getIdAsync()) ?? given;
  }

  async hideSplash(): Promise<void> {
    await native(SplashScreen.hide());
  }

  async exit(): Promise<void> {
    await native(App.exitApp());
  }
}

/** The phone, once it is known whether it has a network. */
export async function startPhone(): Promise<Device> {
  const isOnline = signal(navigator.onLine);
  // If the plug-in fails, the browser's own view of the network stands in, and the start goes on.
  const { connected } = await Network.getStatus().catch(() => ({ connected: navigator.onLine }));
  isOnline.set(connected);
  void Network.addListener('networkStatusChange', (now) => isOnline.set(now.connected));
  return new PhoneDevice(isOnline);
}
