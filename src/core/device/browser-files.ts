/*
 * Stores the app's files in the browser's private file system, under paths that `filePath` and
 * `folderPath` check first. `place` splits a path into its folder and last name, and `folderAt`
 * walks there from the storage's top folder, creating folders only for work that writes. `told`
 * wraps the work so that failures reach callers as a `DeviceError`, and `ifThere` turns the code
 * 'missing' into a plain undefined. Downloads and archives build on the same helpers.
 */
import { DeviceError, type DownloadProgress } from './device';
import { filePath, folderPath } from './file-path';
import { fileAddress, fileWorker } from './file-worker';

/** The phone's files, in the browser's private file system. */

type Folder = FileSystemDirectoryHandle;

/** Browsers can do it, but their types don't know yet. */
type MovableFile = FileSystemFileHandle & { move(folder: Folder, name: string): Promise<void> };

/**
 * Files and folders both count. Only 'missing' gives false: a root such as `data` is refused by
 * `filePath`, and that error reaches the caller.
 */
export async function exists(path: string): Promise<boolean> {
  return Boolean(await ifThere(entryAt(path)));
}

/**
 * Takes `folderPath`, not `filePath`, so that a root can be listed too. Folders report a size of
 * 0.
 */
export const list = told(async (path: string) => {
  const folder = await folderAt(folderPath(path));
  const entries: { name: string; isFolder: boolean; size: number }[] = [];
  for await (const entry of folder.values()) {
    const size = entry.kind === 'file' ? (await entry.getFile()).size : 0;
    entries.push({ name: entry.name, isFolder: entry.kind === 'directory', size });
  }
  return entries;
});

export const read = told(async (path: string) => (await fileAt(path)).text());

export const write = told(async (path: string, text: string) => {
  // `pipeTo` closes the file at the end, and only closing puts the new text in place of the old.
  await new Blob([text]).stream().pipeTo(await writable(path));
});

export const createFolder = told(async (path: string) => {
  await folderAt(folderPath(path), true);
});

export const move = told(async (from: string, to: string) => {
  const source = await place(from);
  const file = (await source.folder.getFileHandle(source.name)) as MovableFile;
  // Comes after the source is found, so that a missing source leaves no new folders behind.
  const target = await place(to, true);
  await file.move(target.folder, target.name);
});

export async function remove(path: string): Promise<void> {
  await ifThere(removeEntry(path));
}

let downloads = 0;

/** Downloads into a file beside `path`, which takes its place once it is whole. */
export const download = told(
  async (url: string, path: string, progress?: (progress: DownloadProgress) => void) => {
    // The counter gives each call its own part: `data/a.zip.1.part`, then `data/a.zip.2.part`.
    const part = `${path}.${++downloads}.part`; // two may fetch the same file
    const { body, ok, status, headers } = await fetch(url);
    if (!ok || !body) {
      throw new DeviceError(status === 404 ? 'missing' : 'network', `The server says ${status}`);
    }
    // What is sent compressed arrives longer than announced.
    const total = headers.has('content-encoding') ? 0 : Number(headers.get('content-length') ?? 0);
    let loaded = 0;
    const count = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(chunk, out) {
        loaded += chunk.byteLength;
        // A total of 0 stands for an unknown length, so `lengthComputable` is then false while
        // `loaded` still grows.
        progress?.({ lengthComputable: total > 0, loaded, total });
        out.enqueue(chunk);
      },
    });
    try {
      await body.pipeThrough(count).pipeTo(await writable(part));
      // Runs only after the part is closed, so a broken download never touches an older file at
      // `path`.
      await move(part, path);
    } catch (error) {
      // Accepts that the part may not exist, as when opening it failed, so the first error is the
      // one thrown.
      await remove(part);
      throw error;
    }
  },
);

/** Unpacks an archive, eight files at a time. First it checks the names of all. */
export const unzip = told(async (path: string, folder: string) => {
  const archive = await fileAt(path);
  const { BlobReader, ZipReader } = await import('@zip.js/zip.js');
  // Stricter, it refuses sound archives; the names it lets through stay inside the folder.
  const options = { strictness: 'tolerant', filenameValidation: 'balanced' } as const;
  const zip = new ZipReader(new BlobReader(archive), options);
  try {
    const files = (await zip.getEntries()).filter((entry) => !entry.directory);
    // All targets are worked out before the first write, so one refused name, such as `../a`,
    // stops the archive with nothing unpacked. In `data/x`, the name `./img//a.png` becomes
    // `data/x/img/a.png`.
    const targets = files.map(({ filename }) => {
      const names = filename.split(/[/\\]/).filter((name) => name && name !== '.');
      return filePath([folder, ...names].join('/')).join('/');
    });
    let next = 0;
    const writeSome = async () => {
      try {
        // The writers share `next`. No await lies between reading and raising it, so no two take
        // the same entry.
        for (let at = next++; at < files.length; at = next++) {
          await files[at]?.getData(await writable(targets[at] ?? ''));
        }
      } finally {
        next = files.length; // after a failure the others stop as well
      }
    };
    const writers = Array.from({ length: 8 }, writeSome);
    // Waits until every writer has ended, since the archive must stay open while one still reads.
    // The next line then throws if one of them failed.
    await Promise.allSettled(writers);
    await Promise.all(writers);
  } catch (cause) {
    const error = deviceError(cause);
    // Callers can still tell a full disk from a bad archive; other failures in here, refused names
    // among them, count as damage. A missing archive fails before the `try` and stays 'missing'.
    throw error.code === 'full' ? error : new DeviceError('damaged', error.message, { cause });
  } finally {
    await zip.close();
  }
});

export const address = told(async (path: string) => {
  const found = fileAddress(path);
  await fileWorker();
  return found;
});

const entryAt = told(async (path: string) => {
  const { folder, name } = await place(path);
  // A folder of this name makes the first lookup fail, so the second one decides. If neither is
  // there, its error becomes 'missing'.
  return folder.getFileHandle(name).catch(() => folder.getDirectoryHandle(name));
});

const removeEntry = told(async (path: string) => {
  const { folder, name } = await place(path);
  await folder.removeEntry(name, { recursive: true });
});

async function fileAt(path: string): Promise<File> {
  const { folder, name } = await place(path);
  return (await folder.getFileHandle(name)).getFile();
}

async function writable(path: string): Promise<FileSystemWritableFileStream> {
  const { folder, name } = await place(path, true);
  return (await folder.getFileHandle(name, { create: true })).createWritable();
}

/**
 * Splits `data/a/b.txt` into the folder `data/a` and the name `b.txt`. `filePath` ensures at least
 * two names, so a folder always remains.
 */
async function place(path: string, create = false): Promise<{ folder: Folder; name: string }> {
  const names = filePath(path);
  const name = names.pop() ?? '';
  return { folder: await folderAt(names, create), name };
}

async function folderAt(names: readonly string[], create = false): Promise<Folder> {
  const { storage } = navigator as { storage?: Partial<StorageManager> };
  if (!storage?.getDirectory) {
    throw new DeviceError(
      'unavailable',
      'This browser keeps no files for the page: it needs https',
    );
  }
  let folder = await storage.getDirectory();
  // Goes one level at a time, as each handle comes from its parent. Without `create`, the first
  // absent folder ends the walk with an error.
  for (const name of names) folder = await folder.getDirectoryHandle(name, { create });
  return folder;
}

/** What the work gives; undefined if it fails because a file doesn't exist. */
async function ifThere<Found>(work: Promise<Found>): Promise<Found | undefined> {
  try {
    return await work;
  } catch (error) {
    if (deviceError(error).code === 'missing') return undefined;
    throw error;
  }
}

/** Turns the browser's errors into a `DeviceError`, whose code callers decide on. */
function told<Values extends unknown[], Result>(work: (...values: Values) => Promise<Result>) {
  return async (...values: Values): Promise<Result> => {
    try {
      // The await matters: a promise returned without it would reject outside this `try`.
      return await work(...values);
    } catch (error) {
      throw deviceError(error);
    }
  };
}

function deviceError(cause: unknown): DeviceError {
  // Calls nest, as when `download` uses `move`, so an error that already has its code keeps it.
  if (cause instanceof DeviceError) return cause;
  const { name, message } = cause as Error;
  const codes: Partial<Record<string, DeviceError['code']>> = {
    NotFoundError: 'missing',
    TypeMismatchError: 'missing', // a file where a folder was meant, or the reverse
    QuotaExceededError: 'full',
    TypeError: 'network',
  };
  // `fetch` rejects with a TypeError when the network fails, hence 'network' above. Names not in
  // the table become 'unavailable'.
  return new DeviceError(codes[name] ?? 'unavailable', message, { cause });
}
