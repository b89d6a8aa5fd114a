import { archive, readArchive } from '#demo-server/archives';
import { perWorld } from '#demo-server/memory';
import type { Call, PageRequest } from '#demo-server/world';
import { typeOf } from '#demo-server/subjects/course-admin/media-types';

interface Package {
  readonly files: ReadonlyMap<string, () => Uint8Array>;
  /** As its manifest names it. */
  readonly startFile: string;
}

/** What courses consist of, by its folder. It lies where scripts may run, as packages need it. */
const packagesOf = perWorld(() => new Map<string, Package>());

/** The page that a package begins with; without one in its manifest the first there is. */
function startOf(manifest: string): string {
  const first = /<item\b[^>]*\bidentifierref="([^"]+)"/.exec(manifest)?.[1] ?? '';
  const resources = [...manifest.matchAll(/<resource\b[^>]*>/g)].map(([tag]) => tag);
  const resource = resources.find((tag) => tag.includes(`identifier="${first}"`)) ?? resources[0];
  return /\bhref="([^"]+)"/.exec(resource ?? '')?.[1] ?? '';
}

const leadsOut = (name: string) =>
  /^([/\\]|[a-z]:)/i.test(name) || name.split(/[/\\]/).includes('..');

/** Keeps the file of a course. Of a package the reply tells whether it can run as one. */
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

/** What was uploaded as a package, for phones to take with them. */
export function archiveOf({ world }: Pick<Call, 'world'>, folder: string): Uint8Array | undefined {
  const files = packagesOf(world).get(folder)?.files;
  return files && archive([...files].map(([name, read]) => ({ name, bytes: read() })));
}

/** Serves what was unpacked; what lies on the disk is found after it. */
export function courseFile({ url, world }: PageRequest) {
  const [, folder = '', name = ''] =
    /^\/(Courses\/[^/]+)\/(.+)$/.exec(decodeURIComponent(url.pathname)) ?? [];
  const bytes = packagesOf(world).get(folder)?.files.get(name)?.();
  return bytes && { type: typeOf(name), bytes };
}
