/*
 * Creates the objects through which the app calls the phone's native plug-ins, and gives their
 * failures a common form. The packages are imported for their types alone; `registerPlugin`
 * supplies the objects. Callers wrap a call in `native`, which hands a failure to `deviceError`;
 * that one judges by the message, the HTTP status and the table of codes, in this order, and falls
 * back on the meaning that the caller chose.
 */
import type { BiometricAuthPlugin } from '@aparajita/capacitor-biometric-auth';
import type { FileOpenerPlugin } from '@capacitor-community/file-opener';
import type { FirebaseCrashlyticsPlugin } from '@capacitor-firebase/crashlytics';
import { Capacitor, registerPlugin } from '@capacitor/core';
import type { AppPlugin } from '@capacitor/app';
import type { AppLauncherPlugin } from '@capacitor/app-launcher';
import type { DevicePlugin } from '@capacitor/device';
import type { FileTransferPlugin } from '@capacitor/file-transfer';
import type { FilesystemPlugin } from '@capacitor/filesystem';
import type { GeolocationPlugin } from '@capacitor/geolocation';
import type { NetworkPlugin } from '@capacitor/network';
import type { ScreenOrientationPlugin } from '@capacitor/screen-orientation';
import type { SharePlugin } from '@capacitor/share';
import type { SplashScreenPlugin } from '@capacitor/splash-screen';
import type { ScreenshotPlugin } from '@capawesome/capacitor-screenshot';
import type { IsRootPlugin } from '@capgo/capacitor-is-root';
import type { CapacitorZipPlugin } from '@capgo/capacitor-zip';
import { DeviceError } from './device';

/*
 * The native sides of the plug-ins, by the names under which phones know them. Their own packages
 * would bring along what they do in browsers, which never load this file.
 */
export const App = registerPlugin<AppPlugin>('App');
export const AppLauncher = registerPlugin<AppLauncherPlugin>('AppLauncher');
/**
 * The native side has the package's `authenticate` under the name `internalAuthenticate`, with the
 * same parameters, so its type is borrowed from there.
 */
export const BiometricAuth = registerPlugin<
  Pick<BiometricAuthPlugin, 'checkBiometry'> & {
    internalAuthenticate: BiometricAuthPlugin['authenticate'];
  }
>('BiometricAuthNative');
export const CapacitorZip = registerPlugin<CapacitorZipPlugin>('CapacitorZip');
/**
 * `startCrashReporting` asks `hasPlugin` for this same name, so the two have to change together.
 */
export const Crashlytics = registerPlugin<FirebaseCrashlyticsPlugin>('FirebaseCrashlytics');
/**
 * `Device` is already the app's own class where this is used, hence the different name for the
 * constant.
 */
export const DeviceFacts = registerPlugin<DevicePlugin>('Device');
export const FileOpener = registerPlugin<FileOpenerPlugin>('FileOpener');
export const FileTransfer = registerPlugin<FileTransferPlugin>('FileTransfer');
export const Filesystem = registerPlugin<FilesystemPlugin>('Filesystem');
export const Geolocation = registerPlugin<GeolocationPlugin>('Geolocation');
export const IsRoot = registerPlugin<IsRootPlugin>('IsRoot');
export const Network = registerPlugin<NetworkPlugin>('Network');
export const ScreenOrientation = registerPlugin<ScreenOrientationPlugin>('ScreenOrientation');
export const Screenshot = registerPlugin<ScreenshotPlugin>('Screenshot');
export const Share = registerPlugin<SharePlugin>('Share');
export const SplashScreen = registerPlugin<SplashScreenPlugin>('SplashScreen');

/**
 * Registering succeeds even for a plug-in that the shell lacks, and only its calls fail; this
 * tells beforehand.
 */
export const hasPlugin = (name: string) => Capacitor.isPluginAvailable(name);
export const isIos = () => Capacitor.getPlatform() === 'ios';
/** An address at which the app's own page can load a file, from the file's "file:" address. */
export const addressInApp = (uri: string) => Capacitor.convertFileSrc(uri);

/** What the plug-ins' codes mean; a refused call and a full disk come with several of them. */
const codes: Partial<Record<string, DeviceError['code']>> = {
  UNAVAILABLE: 'unavailable',
  UNIMPLEMENTED: 'unavailable',
  // files
  'OS-PLUG-FILE-0006': 'refused',
  'OS-PLUG-FILE-0007': 'refused',
  'OS-PLUG-FILE-0008': 'missing',
  // downloads
  'OS-PLUG-FLTR-0006': 'refused',
  'OS-PLUG-FLTR-0008': 'network',
  'OS-PLUG-FLTR-0010': 'network',
  'OS-PLUG-FLTR-0011': 'network',
  // the position
  'OS-PLUG-GLOC-0003': 'refused',
  'OS-PLUG-GLOC-0009': 'refused',
  // opening a file
  '8': 'unavailable',
  '9': 'missing',
  // finger and face
  appCancel: 'cancelled',
  systemCancel: 'cancelled',
  userCancel: 'cancelled',
  userFallback: 'cancelled',
  authenticationFailed: 'refused',
  biometryLockout: 'refused',
  biometryNotAvailable: 'refused',
  biometryNotEnrolled: 'refused',
  noDeviceCredential: 'refused',
  passcodeNotSet: 'refused',
};

/**
 * Plug-ins reject with objects of different shapes, so no field can be relied on.
 */
interface PluginFailure {
  readonly code?: string;
  readonly message?: string;
  readonly data?: { readonly httpStatus?: number };
}

/**
 * An error that was translated before passes unchanged, so a `native` within another keeps the
 * first, more precise meaning.
 */
export function deviceError(cause: unknown, otherwise: DeviceError['code'] = 'unavailable') {
  if (cause instanceof DeviceError) return cause;
  const { code = '', data, message = String(cause) } = cause as PluginFailure;
  const isFull = /ENOSPC|no space left|out of space|volume .* full/i.test(message);
  const isMissing = data?.httpStatus === 404;
  // The code comes last because the other signs say more: 'OS-PLUG-FLTR-0010' alone means
  // 'network', but with status 404 it gives 'missing', and with "ENOSPC" in the message 'full'. An
  // unknown code gives `otherwise`.
  const meaning = isFull ? 'full' : isMissing ? 'missing' : (codes[code] ?? otherwise);
  return new DeviceError(meaning, message, { cause });
}

/** Waits for a plug-in; its failures become those that callers decide on. */
export async function native<Result>(
  work: Promise<Result>,
  otherwise?: DeviceError['code'],
): Promise<Result> {
  try {
    // Without `await` the promise would leave the `try` before it fails, and callers would get the
    // plug-in's raw error.
    return await work;
  } catch (error) {
    // If the caller gave no meaning, `otherwise` is undefined here and the default of
    // `deviceError`, 'unavailable', applies.
    throw deviceError(error, otherwise);
  }
}
