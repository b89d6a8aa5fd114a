import { secondsToHms } from '#protocol/dates';
import { environment } from '#protocol/environment';
import { decryptText, encryptText } from '#protocol/signing/encryption';

/** What the app hands to the window that a course runs in. */
export interface LaunchData {
  readonly userId: string;
  readonly student_name: string;
  readonly course_id: string;
  readonly userCode: string;
  readonly apiSecretKey: string;
  readonly apiId: string;
  /** The whole address of the API root, without a "/" at its end: requests are signed over it. */
  readonly API_BaseURL: string;
  /** The address that the window plays. */
  readonly url: string;
  readonly coursetype: string;
  readonly domain_id: string;
  readonly mobileApp: 'mobileapp' | 'web';
  /** The planned duration: HH:MM:SS. */
  readonly duration: string;
  /** The path whose step is launched; else "". */
  readonly learningPathId: string;
}

/** The fields in their order in the text; the one without a name is always empty. */
const fields = [
  'userId',
  'student_name',
  'course_id',
  'userCode',
  'apiSecretKey',
  'apiId',
  'API_BaseURL',
  '',
  'url',
  'coursetype',
  'domain_id',
  'mobileApp',
  'duration',
] as const;

/** The address of the window, below the folder that serves the app's assets. */
export function launchAddress(data: LaunchData, now: number): string {
  const texts = fields.map((field) => (field ? data[field] : ''));
  if (data.learningPathId) texts.push(data.learningPathId);
  const isPackage = ['SCORM Course', 'Microlearning Course'].includes(data.coursetype);
  const page = isPackage ? 'Launch.html' : 'LaunchMedia.html';
  const text = texts.map((value) => encodeURIComponent(value)).join('||');
  return `assets/SCORM/${page}?t=${now}&data=${encryptText(text)}`;
}

/**
 * Reads the launch data from a window's address; null for a text that the app hasn't written, and
 * for an unsafe address in it.
 */
export function readLaunchData(query: string): LaunchData | null {
  try {
    const text = decryptText(withPadding(queryValues(query)['data'] ?? ''));
    if (!text.includes('||')) return null;
    const values = text.split('||').map((value) => decodeURIComponent(value));
    const known = fields.flatMap((field, i) => (field ? [[field, values[i] ?? '']] : []));
    const path = values[fields.length] ?? '';
    const data = Object.fromEntries([
      ...known,
      ['learningPathId', path.includes(':') ? '' : path],
    ]) as unknown as LaunchData;
    return isPlayable(data.url) && isOurs(data) ? data : null;
  } catch {
    return null;
  }
}

/**
 * Anybody can open the launch page with a text of his own: it sends to no other server than the
 * build's, and runs no packages or players from elsewhere. Films and files may lie anywhere.
 */
function isOurs({ API_BaseURL, coursetype, url }: LaunchData): boolean {
  const { origin } = location;
  if (API_BaseURL !== new URL(environment.apiurl, origin).href.replace(/\/$/, '')) return false;
  const player = new URL(environment.videoPlayerUrl, origin).origin;
  const framed: Readonly<Record<string, readonly string[]>> = {
    'SCORM Course': [origin],
    'Microlearning Course': [origin],
    'You Tube Course': [origin, player],
  };
  return framed[coursetype]?.includes(new URL(url).origin) ?? true;
}

/**
 * Whether a window can play the address. "null" stands in it for a part that was missing when it
 * was written.
 */
function isPlayable(address: string): boolean {
  return !address.includes('null') && /^https?:\/\//i.test(address);
}

/**
 * The values of a query by name. Each ends at a second "=", and later ones replace earlier ones.
 */
export function queryValues(query: string): Record<string, string> {
  const pairs = query
    .replace(/^\?/, '')
    .split('&')
    .map((pair) => pair.split('='))
    .filter((pair) => pair.length > 1)
    .map((pair) => pair.map((text) => decodeURIComponent(text.replaceAll('+', ' '))));
  return Object.fromEntries(pairs.map(([name = '', value = '']) => [name, value]));
}

/** Adds the "=" at the end of a Base64 text, which reading the query has dropped. */
function withPadding(base64: string): string {
  return base64.padEnd(Math.ceil(base64.length / 4) * 4, '=');
}

/**
 * Where a package is shown. Micro-learning courses are played by an engine on their own host, which
 * looks for their folder in `resolvePath`.
 */
export function courseFrame(type: string, url: string): { address: string; folder?: string } {
  if (type !== 'Microlearning Course') return { address: url };
  const folder = url.slice(0, url.lastIndexOf('/') + 1);
  return { address: `${new URL(url).origin}/Engines/index.html`, folder };
}

/** Minutes as HH:MM:SS. */
export function durationText(minutes: number): string {
  return secondsToHms(Math.round((Number.isFinite(minutes) ? minutes : 0) * 60));
}
