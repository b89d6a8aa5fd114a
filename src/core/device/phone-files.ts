import { Directory, Encoding } from '@capacitor/filesystem/dist/esm/definitions';
import { environment } from '#protocol/environment';
import { DeviceError, type DeviceFiles, type DownloadProgress } from './device';
import { filePath, folderPath } from './file-path';
import {
  addressInApp,
  CapacitorZip,
  deviceError,
  Filesystem,
  FileTransfer,
  isIos,
  native,
} from './phone-plugins';

/** The files of a real phone. */

/** iOS shows the user all that lies in its documents, where Android has a folder for the app alone. */
const roots = () => ({
  data: isIos() ? Directory.Library : Directory.Data,
  external: Directory.Documents,
  cache: Directory.Cache,
});

function place(names: readonly string[]): { directory: Directory; path: string } {
  const [root, ...rest] = names;
  return { directory: roots()[root as keyof ReturnType<typeof roots>], path: rest.join('/') };
}

async function exists(path: string): Promise<boolean> {
  return Boolean(await ifThere(Filesystem.stat(place(filePath(path)))));
}

async function list(path: string) {
  const { files } = await native(Filesystem.readdir(place(folderPath(path))));
  return files.map(({ name, size, type }) => {
    const isFolder = type === 'directory';
    return { name, isFolder, size: isFolder ? 0 : size };
  });
}

async function read(path: string): Promise<string> {
  const { data } = await native(
    Filesystem.readFile({ ...place(filePath(path)), encoding: Encoding.UTF8 }),
  );
  return data as string; // a phone's are never blobs
}

/** Writes a file as a whole: if the app ends meanwhile, the old one is still there. */
async function write(path: string, text: string): Promise<void> {
  await whole(path, (part) =>
    native(
      Filesystem.writeFile({
        ...place(filePath(part)),
        data: text,
        encoding: Encoding.UTF8,
        recursive: true,
      }),
    ),
  );
}

async function createFolder(path: string): Promise<void> {
  const names = folderPath(path);
  if (names.length < 2 || (await ifThere(Filesystem.stat(place(names))))) return;
  await native(Filesystem.mkdir({ ...place(names), recursive: true })).catch(
    async (error: unknown) => {
      // Somebody else may have made it meanwhile.
      if (!(await ifThere(Filesystem.stat(place(names))))) throw error;
    },
  );
}

async function move(from: string, to: string): Promise<void> {
  const source = place(filePath(from));
  const target = place(filePath(to));
  await createFolder(folderOf(to));
  await native(
    Filesystem.rename({
      from: source.path,
      directory: source.directory,
      to: target.path,
      toDirectory: target.directory,
    }),
  );
}

async function remove(path: string): Promise<void> {
  const found = place(filePath(path));
  const entry = await ifThere(Filesystem.stat(found));
  if (!entry) return;
  const isFolder = entry.type === 'directory';
  await ifThere(
    isFolder ? Filesystem.rmdir({ ...found, recursive: true }) : Filesystem.deleteFile(found),
  );
}

async function download(
  address: string,
  path: string,
  progress?: (progress: DownloadProgress) => void,
): Promise<void> {
  // The app's own files are on the phone: what has no host lies at the tenant's site.
  const site = new URL(environment.appDomainbaseURL, location.href);
  const { href: url } = new URL(address, site);
  await createFolder(folderOf(path));
  // The listener hears the progress of all downloads.
  const hearing = progress
    ? await FileTransfer.addListener('progress', (now) => {
        if (now.url !== url) return;
        const { bytes, contentLength, lengthComputable } = now;
        const total = lengthComputable ? contentLength : 0;
        progress({ lengthComputable: total > 0, loaded: bytes, total });
      })
    : undefined;
  try {
    await whole(path, async (part) =>
      native(
        FileTransfer.downloadFile({
          url,
          path: plainPath(await uriOf(part)),
          progress: Boolean(progress),
        }),
        'network',
      ),
    );
  } finally {
    await hearing?.remove();
  }
}

/** Unpacks an archive. If that fails, its folder is removed, unless it was there before. */
async function unzip(path: string, folder: string): Promise<void> {
  const isNew = !(await exists(folder));
  const source = plainPath(await uriOf(path));
  const destination = plainPath(await uriOf(folder));
  if (!(await exists(path))) throw new DeviceError('missing', `No file "${path}"`);
  try {
    await native(CapacitorZip.unzip({ source, destination }), 'damaged');
    await unfoldNames(folder);
  } catch (error) {
    if (isNew) await remove(folder);
    throw error;
  }
}

/** Android takes "media\a.svg" from an archive as the name of one file. */
async function unfoldNames(folder: string): Promise<void> {
  const { directory, path } = place(folderPath(folder));
  const { files } = await native(Filesystem.readdir({ directory, path }));
  for (const { name } of files) {
    if (!name.includes('\\')) continue;
    const names = name.split('\\').filter((part) => part && part !== '.');
    const to = [folder, ...names].join('/');
    if (names.includes('..')) throw new DeviceError('damaged', `"${name}" leads out of its folder`);
    await createFolder(folderOf(to));
    await native(
      Filesystem.rename({ directory, from: `${path}/${name}`, to: place(filePath(to)).path }),
    );
  }
}

async function address(path: string): Promise<string> {
  return addressInApp(await uriOf(path));
}

/** The "file:" address of a path, whether or not there is a file. */
export async function uriOf(path: string): Promise<string> {
  return (await native(Filesystem.getUri(place(filePath(path))))).uri;
}

const plainPath = (uri: string) => decodeURIComponent(uri.replace(/^file:\/\//, ''));

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/'));

const parts = new Set<string>();

/**
 * Makes a file in another place first, so that one that exists is whole. Two may be made at the same
 * time; what an app's end has left of one makes room for the next.
 */
async function whole(path: string, make: (part: string) => Promise<unknown>): Promise<void> {
  let part = `${path}.part`;
  while (parts.has(part)) part += '.part';
  parts.add(part);
  try {
    await make(part);
    await move(part, path);
  } catch (error) {
    await remove(part).catch(() => undefined); // the first failure says more
    throw error;
  } finally {
    parts.delete(part);
  }
}

/** What the work gives; undefined if it fails because a file doesn't exist. */
async function ifThere<Found>(work: Promise<Found>): Promise<Found | undefined> {
  try {
    return await work;
  } catch (cause) {
    const error = deviceError(cause);
    if (error.code === 'missing') return undefined;
    throw error;
  }
}

export const phoneFiles: DeviceFiles = {
  exists,
  list,
  read,
  write,
  createFolder,
  move,
  remove,
  download,
  unzip,
  address,
};
