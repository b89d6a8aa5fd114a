import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync, readFileSync } from 'node:fs';

/** `npm run phone` names the settings of the app that it builds. */
const file = process.env['PHONE_SETTINGS'] ?? 'phone/demo.json';
const { appId, appName, nativeRequests } = JSON.parse(readFileSync(file, 'utf8')) as {
  appId: string;
  appName: string;
  nativeRequests?: boolean;
};

/** Crash reports need an account; whoever has one has put its file there. */
const hasCrashReports = existsSync('android/app/google-services.json');
const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as {
  dependencies: Record<string, string>;
};
const plugins = Object.keys(dependencies).filter((name) =>
  /capacitor-|cordova-plugin|^@capacitor\/(?!core|android|ios)/.test(name),
);
const common = plugins.filter((name) => name !== '@capacitor-firebase/crashlytics');

const config: CapacitorConfig = {
  appId,
  appName,
  webDir: 'dist/client/browser',
  android: { includePlugins: hasCrashReports ? plugins : common },
  ios: { includePlugins: common },
  plugins: {
    CapacitorHttp: { enabled: nativeRequests ?? false },
    // The app hides it when its first page stands; one that can't start shows why after a while.
    SplashScreen: { launchShowDuration: 10_000 },
  },
};
export default config;
