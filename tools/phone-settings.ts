import { existsSync } from 'node:fs';
import { environment, type Environment } from '#protocol/environment';

/** What a company's phone app is built from. */
export interface PhoneSettings {
  /** The app's name in the stores, such as "com.example.learning". It can never change again. */
  readonly appId: string;
  readonly appName: string;
  /** What people see as the version, such as "9.0.0". */
  readonly version: string;
  /** A number that has to grow with each build for the stores. */
  readonly buildNumber: number;
  /** The path of an SVG, from which all icons and splash pictures are drawn. */
  readonly icon: string;
  /** The colour behind the icon, as "#rrggbb". */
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

/** What is wrong in the settings. */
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

/**
 * Finds settings whose address starts at the site's root. An app's pages lie on the phone, so it
 * needs the server's whole address.
 */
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
/** A text for Android's resources, in which some characters have a meaning of their own. */
const androidText = (text: string) => xml(text.replace(/[\\'"]/g, '\\$&').replace(/^[@?]/, '\\$&'));

type Change = readonly [place: RegExp, text: (settings: PhoneSettings) => string];

const string = (name: string): RegExp => new RegExp(`(?<=<string name="${name}">)[^<]*`);

/** The places in both projects that name the app, since their own tools don't change these. */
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
