/*
 * Answers calls to file plug-ins with Node's own file functions. Filesystem calls name a directory
 * and a path, which are joined below one folder, while downloads and archives take full paths as
 * given. Failures reach the caller as a Refusal: told translates Node's error codes, and the
 * download and the unpacking throw their own. A finished download also reports its progress
 * through the callback before it resolves.
 */
import { BlobReader, Uint8ArrayWriter, ZipReader } from '@zip.js/zip.js';
import { openAsBlob } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join, resolve, sep } from 'node:path';
import { pathToFileURL } from 'node:url';

/** An error with the code that the real plug-in gives. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code?: string,
    readonly data?: object,
  ) {
    super(message);
  }
}

export type Plugin = Readonly<Record<string, (options: Record<string, string>) => unknown>>;

/**
 * Node's codes lead to those of the plug-in. The type is partial, so a lookup can give nothing and
 * told needs its fallback.
 */
const codes: Partial<Record<string, string>> = {
  ENOENT: 'OS-PLUG-FILE-0008',
  EEXIST: 'OS-PLUG-FILE-0010',
  ENOTEMPTY: 'OS-PLUG-FILE-0012',
  ENOTDIR: 'OS-PLUG-FILE-0009',
  EISDIR: 'OS-PLUG-FILE-0009',
};

async function told<Result>(work: Promise<Result>): Promise<Result> {
  try {
    // The await keeps a failure inside this try; a bare return would let the rejection pass the
    // catch untranslated.
    return await work;
  } catch (error) {
    const { code = '', message } = error as NodeJS.ErrnoException;
    // ENOENT becomes OS-PLUG-FILE-0008, while EACCES, which the table lacks, becomes
    // OS-PLUG-FILE-0013.
    throw new Refusal(message, codes[code] ?? 'OS-PLUG-FILE-0013');
  }
}

/** Stands in for the phone's plug-ins for files, with a real folder. */
export function nativeFiles(
  folder: string,
  tell: (plugin: string, event: string, data: object) => Promise<void>,
): Readonly<Record<string, Plugin>> {
  // The directory "DATA" and the path "a/b.txt" give "DATA/a/b.txt" below the folder; a part left
  // out adds nothing.
  const at = (directory = '', path = '') => join(folder, directory, path);
  const entry = async (path: string) => {
    const found = await told(stat(path));
    const name = path.slice(path.lastIndexOf(sep) + 1);
    const type = found.isDirectory() ? 'directory' : 'file';
    return { name, size: found.size, type, uri: pathToFileURL(path).href };
  };

  return {
    Filesystem: {
      stat: ({ directory, path }) => entry(at(directory, path)),
      getUri: ({ directory, path }) => ({ uri: pathToFileURL(at(directory, path)).href }),
      readFile: async ({ directory, path }) => ({
        data: await told(readFile(at(directory, path), 'utf8')),
      }),
      async writeFile({ data = '', directory, path, recursive }) {
        // Without recursive, a missing parent folder makes the write fail with ENOENT.
        if (recursive) await mkdir(dirname(at(directory, path)), { recursive: true });
        await told(writeFile(at(directory, path), data));
      },
      async readdir({ directory, path }) {
        const names = await told(readdir(at(directory, path)));
        // The entries keep the order of the names, and one that can't be read fails the whole
        // listing.
        return {
          files: await Promise.all(names.map((name) => entry(join(at(directory, path), name)))),
        };
      },
      async mkdir({ directory, path, recursive }) {
        // A recursive mkdir in Node accepts a folder that is already there, so this looks first. A
        // stat that succeeds becomes EEXIST, and one that fails lets the work go on. Both handlers
        // belong to one then, so the second can't swallow the rejection of the first.
        await told(
          stat(at(directory, path)).then(
            () => Promise.reject(exists()),
            () => undefined,
          ),
        );
        await told(mkdir(at(directory, path), { recursive: Boolean(recursive) }));
      },
      rmdir: ({ directory, path, recursive }) =>
        told(rm(at(directory, path), { recursive: Boolean(recursive) })),
      deleteFile: ({ directory, path }) => told(rm(at(directory, path))),
      rename: ({ directory, from, to, toDirectory }) =>
        told(rename(at(directory, from), at(toDirectory ?? directory, to))),
    },
    FileTransfer: {
      async downloadFile({ path = '', url = '' }) {
        // A fetch rejects when no reply comes, but not for a status such as 404, which is why that
        // is tested separately below.
        const reply = await fetch(url).catch(() => {
          throw new Refusal('Failed to connect to server.', 'OS-PLUG-FLTR-0008');
        });
        if (!reply.ok) {
          const data = { httpStatus: reply.status };
          throw new Refusal('The server refuses', 'OS-PLUG-FLTR-0010', data);
        }
        const body = await reply.bytes().catch((error: unknown) => {
          throw new Refusal(
            `The operation failed with an error - ${String(error)}`,
            'OS-PLUG-FLTR-0011',
          );
        });
        await told(writeFile(path, body));
        const { length } = body;
        // The event comes once, after the file is written, with the full size as both numbers.
        await tell('FileTransfer', 'progress', {
          type: 'download',
          url,
          bytes: length,
          contentLength: length,
          lengthComputable: true,
        });
        return { path };
      },
    },
    CapacitorZip: {
      /**
       * Unpacks in the archive's order, and refuses a name that leads out of the folder when its
       * turn comes.
       */
      async unzip({ destination = '', source = '' }) {
        try {
          const zip = new ZipReader(new BlobReader(await openAsBlob(source)), {
            strictness: 'tolerant',
            filenameValidation: 'tolerant',
          });
          await mkdir(destination, { recursive: true });
          for (const file of await zip.getEntries()) {
            const path = resolve(destination, file.filename);
            // The separator matters: for "/x/pack", the path "/x/package/a" would otherwise pass.
            // It also means that the destination has to be absolute and end without a separator.
            if (!path.startsWith(destination + sep)) {
              throw new Error('Entry is outside of the target directory');
            }
            // Folders arise from the paths of their files, so an empty one in the archive isn't
            // made.
            if (file.directory) continue;
            await mkdir(dirname(path), { recursive: true });
            await writeFile(path, await file.getData(new Uint8ArrayWriter()));
          }
        } catch (error) {
          throw new Refusal(`Failed to extract zip archive: ${String(error)}`);
        }
      },
    },
  };
}

const exists = () => Object.assign(new Error('It exists'), { code: 'EEXIST' });
