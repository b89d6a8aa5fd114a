/*
 * Serves courses as ZIP files for phones to download, and remembers when a package was replaced. A
 * download takes the archive from the course administration if there is one, and otherwise builds
 * one from the content folder on each request. The addresses given to phones and the route that
 * answers them share one folder, so they must change together. A post to the demo route stamps a
 * course for every tenant, and from then on its version is reported as updated.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { archive } from '#demo-server/archives';
import { root } from '#demo-server/client-files';
import { perTenant } from '#demo-server/memory';
import { json } from '#demo-server/page-replies';
import { archiveOf } from '#demo-server/subjects/course-admin/packages';
import type { DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import type { Subject, Tenant } from '#demo-server/world';
import type { CourseRecord } from '#protocol/courses/paths';

const contents = join(root, 'demo-server/content/Courses');
const folder = '/Download/Offline/Courses/';

/** The moment when a course's package was replaced, by course id. */
const versionsOf = perTenant(() => new Map<number, string>());

export function versionOf(tenant: Tenant, courseID: number): Partial<CourseRecord> {
  const latest = versionsOf(tenant).get(courseID);
  return { courseUpdatedDate: latest ?? '05/01/2026', IsPackageUpdate: latest ? 1 : 0 };
}

/**
 * The address where phones download the package. Its folder must be the fourth part of the path.
 */
export function packageAddress({ launchURL, name, type = '' }: DemoCourse): string | undefined {
  const isPackage = ['SCORM Course', 'Microlearning Course'].includes(type);
  // With the launch URL "Courses/fire" and the name "Fire Safety", the address ends in "fire/Fire
  // Safety.zip". Any other form of launch URL leaves this empty, and the course has no address.
  const [, own = ''] = /^Courses\/(.+)$/.exec(launchURL ?? '') ?? [];
  return isPackage && own ? `{host}${folder}${own}/${name}.zip` : undefined;
}

/** A course of the demo as a package, with the files that it uses from outside its folder. */
function packageOf(name: string): Uint8Array {
  const files = new Map<string, Uint8Array>();
  // Files are kept by their name in the archive, so one that several pages use is packed once.
  const add = (file: string, path: string) => files.set(file, readFileSync(path));
  for (const file of readdirSync(join(contents, name))) {
    // Everything in the folder is read as UTF-8 text, so it must hold only text files and no
    // folders.
    const text = readFileSync(join(contents, name, file), 'utf8');
    for (const [, shared = ''] of text.matchAll(/\/Courses\/(player\.\w+)/g)) {
      add(shared, join(contents, shared));
    }
    for (const [, picture = ''] of text.matchAll(/\/assets\/demo\/([\w-]+\.svg)/g)) {
      add(picture, join(root, 'public/assets/demo', picture));
    }
    // Shared files lie beside the page in the archive, so "/Courses/player.js" becomes
    // "player.js". The lookahead asks for a file name directly after the folder, which leaves
    // "/Courses/fire/index.html" as it is.
    files.set(file, Buffer.from(text.replace(/\/(Courses|assets\/demo)\/(?=[\w-]+\.)/g, '')));
  }
  const bytes = archive([...files].map(([file, content]) => ({ name: file, bytes: content })));
  // A ZIP has its directory at the end, so the first half alone cannot be unpacked.
  return name === 'broken' ? bytes.slice(0, bytes.length / 2) : bytes;
}

/** The package of a course that comes with the server; undefined for others. */
function ownPackage(name: string): Uint8Array | undefined {
  // The name comes from the address. One with dots or slashes never reaches the disk, which keeps
  // the path within the content folder.
  const isName = /^[\w-]+$/.test(name);
  const isThere =
    isName && statSync(join(contents, name), { throwIfNoEntry: false })?.isDirectory();
  return isThere ? packageOf(name) : undefined;
}

export const packages: Subject = {
  beside: {
    [`GET ${folder}`]: ({ url, world }) => {
      // Only the folder counts here; the name of the ZIP file after it is ignored.
      const [name = ''] = url.pathname.slice(folder.length).split('/');
      const bytes = archiveOf({ world }, `Courses/${name}`) ?? ownPackage(name);
      if (!bytes) return undefined;
      const headers = { 'content-length': String(bytes.length) };
      return { type: 'application/zip', bytes, headers };
    },
    'POST /demo/packages': ({ body, world }) => {
      const { courseID } = JSON.parse(body) as { courseID: string };
      const now = new Date().toISOString().slice(0, 16).split(/\D/);
      const [year = '', month = '', day = '', hour = '', minute = ''] = now;
      const stamp = `${day}/${month}/${year} ${hour}:${minute}`;
      // The id arrives as text but must be stored as a number, since versionOf looks it up as one.
      // The stamp has the form "09/03/2026 14:05", in UTC.
      for (const tenant of world.tenants) versionsOf(tenant).set(Number(courseID), stamp);
      return json(stamp);
    },
  },
};
