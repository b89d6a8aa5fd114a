import { existsSync } from 'node:fs';
import { environment, type Environment } from '#protocol/environment';

/** What a company's phone app is built from. */
export interface PhoneSettings {
  /** The app's name in the stores, such as "com.example.learning". It can never change again. */
  readonly appId: string;
  readonly appName: string;
  /** What people see as the version, such as "9.0.0". */
  readonly version: string;
  /** Higher with each build that a store gets. */
  readonly buildNumber: number;
  /** One SVG; all icons and the splash pictures are drawn from it. */
  readonly icon: string;
  /** "#rrggbb" behind it. */
  readonly background: string;
  /** Lets the phone itself send requests, for a server that refuses the app's origins. */
  readonly nativeRequests?: boolean;
  /** The client's build settings. */
  readonly build: Partial<Environment>;
}

const wanted: readonly [name: Exclude<keyof PhoneSettings, 'build'>, form: RegExp][] = [
  ['appId', /^[a-zA-Z]\w*(\.[a-zA-Z]\w*)+$/],
  ['appName', /\S/],
  ['version', /^\d+(\.\d+){0,2}$/],
  ['buildNumber', /^[1-9]\d*$/],
  ['icon', /\.svg$/],
  ['background', /^#[\da-f]{6}$/i],
];

/** The settings that the client is built with: nobody simulates a phone on a phone. */
export function buildSettings({ build, version }: PhoneSettings): Environment {
  return { ...environment, ...build, simulatedPhone: false, version };
}

/** What a phone can't use. */
export function phoneFaults(settings: PhoneSettings): string[] {
  return [
    ...wanted
      .filter(([name, form]) => !form.test(String(settings[name] ?? '')))
      .map(([name]) => `"${name}" is missing, or not as an app needs it`),
    ...insideAddresses(buildSettings(settings), '').map(
      ([name, address]) => `"${name}" leads into the app itself: ${address}`,
    ),
  ];
}

/** The app's pages lie at an address of their own, so a server's must be whole. */
function insideAddresses(value: unknown, name: string): [name: string, address: string][] {
  if (typeof value === 'string') {
    const isFile = existsSync(`public${value.split('?')[0]}`) && value !== '/';
    return value.startsWith('/') && !isFile ? [[name, value]] : [];
  }
  if (typeof value !== 'object' || value === null) return [];
  return Object.entries(value).flatMap(([key, inner]) =>
    insideAddresses(inner, name ? `${name}.${key}` : key),
  );
}

const xml = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
/** Android reads signs of its own in texts. */
const androidText = (text: string) => xml(text.replace(/[\\'"]/g, '\\$&').replace(/^[@?]/, '\\$&'));

type Change = readonly [place: RegExp, text: (settings: PhoneSettings) => string];

const string = (name: string): RegExp => new RegExp(`(?<=<string name="${name}">)[^<]*`);

/** Where the projects name the app; their own tools leave what stands there. */
export const appNames: Readonly<Record<string, readonly Change[]>> = {
  'android/app/build.gradle': [
    [/(?<=applicationId ").*?(?=")/, ({ appId }) => appId],
    [/(?<=versionCode )\d+/, ({ buildNumber }) => `${buildNumber}`],
    [/(?<=versionName ").*?(?=")/, ({ version }) => version],
  ],
  'android/app/src/main/res/values/strings.xml': [
    [string('app_name'), ({ appName }) => androidText(appName)],
    [string('title_activity_main'), ({ appName }) => androidText(appName)],
    [string('package_name'), ({ appId }) => appId],
    [string('custom_url_scheme'), ({ appId }) => appId],
  ],
  'ios/App/App/Info.plist': [
    [/(?<=<key>CFBundleDisplayName<\/key>\s*<string>)[^<]*/, ({ appName }) => xml(appName)],
  ],
  'ios/App/App.xcodeproj/project.pbxproj': [
    [/(?<=PRODUCT_BUNDLE_IDENTIFIER = ).*?(?=;)/g, ({ appId }) => `"${appId}"`],
    [/(?<=CURRENT_PROJECT_VERSION = ).*?(?=;)/g, ({ buildNumber }) => `${buildNumber}`],
    [/(?<=MARKETING_VERSION = ).*?(?=;)/g, ({ version }) => version],
  ],
};

/** One of these files, with the names of this app. */
export function renamed(path: string, content: string, settings: PhoneSettings): string {
  return (appNames[path] ?? []).reduce((text, [place, named]) => {
    if (text.search(place) < 0) throw new Error(`${path} has no place for ${place.source}`);
    return text.replace(place, () => named(settings));
  }, content);
}
