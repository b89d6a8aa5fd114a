import { archive, readArchive } from '#demo-server/archives';
import { perWorld } from '#demo-server/memory';
import type { Call, PageRequest } from '#demo-server/world';
import { typeOf } from '#demo-server/subjects/course-admin/media-types';

interface Package {
  readonly files: ReadonlyMap<string, () => Uint8Array>;
  /** The path of its first page, as the manifest names it. */
  readonly startFile: string;
}

/** Uploaded courses by their folders. They are served from where scripts may run. */
const packagesOf = perWorld(() => new Map<string, Package>());

/** The first page of a package: that of its manifest, or of the first entry there. */
function startOf(manifest: string): string {
  const first = /<item\b[^>]*\bidentifierref="([^"]+)"/.exec(manifest)?.[1] ?? '';
  const resources = [...manifest.matchAll(/<resource\b[^>]*>/g)].map(([tag]) => tag);
  const resource = resources.find((tag) => tag.includes(`identifier="${first}"`)) ?? resources[0];
  return /\bhref="([^"]+)"/.exec(resource ?? '')?.[1] ?? '';
}

const leadsOut = (name: string) =>
  /^([/\\]|[a-z]:)/i.test(name) || name.split(/[/\\]/).includes('..');

/** Stores a course's file. For a package, the reply says whether it is one that can play. */
export function storeCourseFile({ file, query, world }: Call) {
  const refused = { Key: 0, Value: 'Input file is not proper!!' };
  if (!file?.bytes.length) return refused;
  const packages = packagesOf(world);
  const id = packages.size + 1;
  const name = file.name.replace(/[^\w.]+/g, '-');
  if (query.get('CourseType') !== 'SCORM') {
    const folder = `Courses/file-${id}`;
    packages.set(folder, { files: new Map([[name, () => file.bytes]]), startFile: name });
    return { Key: 1, Value: `${folder}/${name}` };
  }
  const files = readArchive(file.bytes);
  if (!files || [...files.keys()].some(leadsOut)) return refused;
  const folder = `Courses/package-${id}`;
  const manifest = files.get('imsmanifest.xml')?.();
  const startFile = manifest ? startOf(Buffer.from(manifest).toString()) : '';
  packages.set(folder, { files, startFile });
  return { Key: 1, Value: `${folder}|${manifest && files.has(startFile) ? 5000 + id : 0}` };
}

export function startFileOf({ world }: Pick<Call, 'world'>, folder: string): string | undefined {
  return packagesOf(world).get(folder)?.startFile;
}

/** The uploaded package in this folder, for phones to download. */
export function archiveOf({ world }: Pick<Call, 'world'>, folder: string): Uint8Array | undefined {
  const files = packagesOf(world).get(folder)?.files;
  return files && archive([...files].map(([name, read]) => ({ name, bytes: read() })));
}

/** Serves a file of an uploaded package; undefined for courses that lie on the disk. */
export function courseFile({ url, world }: PageRequest) {
  const [, folder = '', name = ''] =
    /^\/(Courses\/[^/]+)\/(.+)$/.exec(decodeURIComponent(url.pathname)) ?? [];
  const bytes = packagesOf(world).get(folder)?.files.get(name)?.();
  return bytes && { type: typeOf(name), bytes };
}
