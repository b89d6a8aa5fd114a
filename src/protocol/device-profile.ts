/** The properties by which a browser describes itself. */
export interface BrowserTexts {
  readonly userAgent: string;
  readonly appVersion: string;
  readonly appName: string;
  readonly cookieEnabled: boolean;
}

/** Browser and system, as the event log and device records name them. */
export interface DeviceProfile {
  /**
   * Width and height as "1920 x 1080", or empty if no screen or a width of 0 was given.
   */
  readonly screen: string;
  readonly browser: string;
  readonly browserVersion: string;
  readonly browserMajorVersion: number;
  readonly mobile: boolean;
  /**
   * "Windows" for all its editions, whose name goes to `osVersion`; "-" if no pattern matches.
   */
  readonly os: string;
  readonly osVersion: string;
  readonly cookies: boolean;
  readonly flashVersion: string;
}

declare global {
  interface Window {
    /** Set by the start page before the app begins. */
    deviceSpec?: DeviceProfile;
  }
}

/**
 * Names of browsers and the words that stand for them. The first that occurs counts; the version
 * follows it.
 */
const browsers = [
  ['OPR', 'Opera'],
  ['Edge', 'Microsoft Edge'],
  ['MSIE', 'Microsoft Internet Explorer'],
  ['Chrome', 'Chrome'],
  ['Safari', 'Safari'],
  ['Firefox', 'Firefox'],
  ['Trident/', 'Microsoft Internet Explorer'],
] as const;

/**
 * Names of systems. The first pattern that matches counts, since phones also call themselves
 * "Linux" or "like Mac OS X".
 */
const systems: readonly (readonly [string, RegExp])[] = [
  ['Windows 10', /(Windows 10.0|Windows NT 10.0)/],
  ['Windows 8.1', /(Windows 8.1|Windows NT 6.3)/],
  ['Windows 8', /(Windows 8|Windows NT 6.2)/],
  ['Windows 7', /(Windows 7|Windows NT 6.1)/],
  ['Windows Vista', /Windows NT 6.0/],
  ['Windows Server 2003', /Windows NT 5.2/],
  ['Windows XP', /(Windows NT 5.1|Windows XP)/],
  ['Windows 2000', /(Windows NT 5.0|Windows 2000)/],
  ['Windows ME', /(Win 9x 4.90|Windows ME)/],
  ['Windows 98', /(Windows 98|Win98)/],
  ['Windows 95', /(Windows 95|Win95|Windows_95)/],
  ['Windows NT 4.0', /(Windows NT 4.0|WinNT4.0|WinNT|Windows NT)/],
  ['Windows CE', /Windows CE/],
  ['Windows 3.11', /Win16/],
  ['Android', /Android/],
  ['Open BSD', /OpenBSD/],
  ['Sun OS', /SunOS/],
  ['Linux', /(Linux|X11)/],
  ['iOS', /(iPhone|iPad|iPod)/],
  ['Mac OS X', /Mac OS X/],
  ['Mac OS', /(MacPPC|MacIntel|Mac_PowerPC|Macintosh)/],
  ['QNX', /QNX/],
  ['UNIX', /UNIX/],
  ['BeOS', /BeOS/],
  ['OS/2', /OS\/2/],
  ['Search Bot', /(nuhk|Googlebot|Yammybot|Openbot|Slurp|MSNBot|Ask Jeeves\/Teoma|ia_archiver)/],
];

/**
 * Builds the profile from the given texts alone, without touching browser globals, so it also runs
 * in tests.
 */
export function deviceProfile(
  texts: BrowserTexts,
  screen?: { readonly width: number; readonly height: number },
): DeviceProfile {
  const { appVersion, cookieEnabled, userAgent } = texts;
  const system = systems.find(([, pattern]) => pattern.test(userAgent))?.[0] ?? '-';
  return {
    screen: screen?.width ? `${screen.width} x ${screen.height}` : '',
    ...browserOf(texts),
    mobile: /Mobile|mini|Fennec|Android|iP(ad|od|hone)/.test(appVersion),
    os: system.startsWith('Windows') ? 'Windows' : system,
    osVersion: systemVersion(system, userAgent, appVersion),
    cookies: cookieEnabled,
    flashVersion: 'no check',
  };
}

function browserOf({ appName, appVersion, userAgent }: BrowserTexts) {
  // Searches in the order of the list, not of the text. Edge's user agent also contains "Chrome"
  // and "Safari", so "Edge" must come before them, and "Chrome" before "Safari".
  const [word, known] = browsers.find(([name]) => userAgent.includes(name)) ?? [];
  // Skips one more character after the word, whichever separator it is: "/" in "Chrome/130.0", ":"
  // in "rv:11.0". The rest of the text stays attached until the version is cut below.
  const behind = (text: string) => userAgent.slice(userAgent.indexOf(text) + text.length + 1);
  const slash = userAgent.lastIndexOf('/');
  const blank = userAgent.lastIndexOf(' ') + 1;

  let browser: string = known ?? appName;
  let version = '';
  // The number after "Trident/" or "Safari/" isn't the browser's version. An iPhone with
  // "Version/13.0 ... Safari/604.1" has Safari 13.0.
  if (word === 'Trident/') version = behind('rv');
  else if (word === 'Safari' && userAgent.includes('Version')) version = behind('Version');
  else if (word) version = behind(word);
  else if (userAgent.includes('Opera')) {
    browser = 'Opera';
    version = behind(userAgent.includes('Version') ? 'Version' : 'Opera');
  } else if (blank > 0 && blank < slash) {
    // For unknown browsers, takes the last word before the last slash: "Browser/9x" gives
    // "Browser" and "9x". A name without letters is the same in both cases, and `appName` replaces
    // it.
    const name = userAgent.slice(blank, slash);
    browser = name.toLowerCase() === name.toUpperCase() ? appName : name;
    version = userAgent.slice(slash + 1);
  }
  // Ends the version at the first semicolon, blank or bracket: "11.0) like Gecko" becomes "11.0".
  version = version.split(/[; )]/, 1)[0] ?? '';
  const major = parseInt(version, 10);
  // Without a leading number, the version comes from `appVersion`: "5.0 (X11)" gives "5" and 5.
  // The browser's name is kept.
  return Number.isNaN(major)
    ? {
        browser,
        browserVersion: String(parseFloat(appVersion)),
        browserMajorVersion: parseInt(appVersion, 10),
      }
    : { browser, browserVersion: version, browserMajorVersion: major };
}

function systemVersion(system: string, userAgent: string, appVersion: string): string {
  // Relies on the names in `systems`: "Windows 8.1" gives "8.1", and "Windows NT 4.0" gives "NT
  // 4.0".
  if (system.startsWith('Windows ')) return system.slice('Windows '.length);
  if (system === 'Mac OS X') return /Mac OS X (10[._\d]+)/.exec(userAgent)?.[1] ?? '-';
  if (system === 'Android') return /Android ([._\d]+)/.exec(userAgent)?.[1] ?? '-';
  if (system !== 'iOS') return '-';
  // Needs major and minor; a missing patch counts as 0, so "OS 13_3" gives "13.3.0". Unlike the
  // Mac's version, which keeps its underscores, this one is joined by dots.
  const [, major, minor, patch = '0'] = /OS (\d+)_(\d+)_?(\d+)?/.exec(appVersion) ?? [];
  return major && minor ? `${major}.${minor}.${patch}` : '-';
}
