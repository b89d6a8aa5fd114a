/*
 * Builds and reads zip archives in memory. `archive` puts each file behind a header of its own and
 * lists them all again in a directory at the end. `readArchive` goes the other way: from the end
 * record to the directory, and from there to each file when its function is called.
 */
import { crc32, inflateRawSync } from 'node:zlib';

interface ArchivedFile {
  /** The file's path in the archive. */
  readonly name: string;
  readonly bytes: Uint8Array;
}

/** A zip archive of these files, without compression. */
export function archive(files: readonly ArchivedFile[]): Uint8Array {
  const bodies: Buffer[] = [];
  const entries: Buffer[] = [];
  // Where the next file's header will begin; the directory points back to it.
  let offset = 0;
  for (const { name, bytes } of files) {
    const path = Buffer.from(name);
    const about = Buffer.alloc(26); // what the file's two headers have in common
    about.writeUInt16LE(20, 0);
    about.writeUInt16LE(0x0800, 2); // the name is UTF-8
    about.writeUInt32LE(0x00210000, 6); // 1 January 1980
    about.writeUInt32LE(crc32(bytes), 10);
    about.writeUInt32LE(bytes.length, 14);
    about.writeUInt32LE(bytes.length, 18);
    about.writeUInt16LE(path.length, 22);
    // Fields that only the directory has; the last four bytes are the file's offset.
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    const body = Buffer.concat([Buffer.from('PK\x03\x04'), about, path, bytes]);
    entries.push(Buffer.concat([Buffer.from('PK\x01\x02\x14\0'), about, place, path]));
    bodies.push(body);
    offset += body.length;
  }
  const directory = Buffer.concat(entries);
  const end = Buffer.alloc(18);
  end.writeUInt16LE(files.length, 4);
  end.writeUInt16LE(files.length, 6);
  end.writeUInt32LE(directory.length, 8);
  end.writeUInt32LE(offset, 12);
  return Buffer.concat([...bodies, directory, Buffer.from('PK\x05\x06'), end]);
}

/** The files of a zip archive, each unpacked when it is read; undefined if it is no archive. */
export function readArchive(bytes: Uint8Array): ReadonlyMap<string, () => Uint8Array> | undefined {
  // A view of the same memory, not a copy, so the bytes must stay unchanged while files are still
  // to be read.
  const file = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  const end = file.lastIndexOf('PK\x05\x06');
  if (end < 0) return undefined;
  const files = new Map<string, () => Uint8Array>();
  let at = file.readUInt32LE(end + 16);
  for (let left = file.readUInt16LE(end + 10); left > 0; left--) {
    // Method 8 is deflate; anything else is handed out as it stands.
    const isPacked = file.readUInt16LE(at + 10) === 8;
    const size = file.readUInt32LE(at + 20);
    const nameEnd = at + 46 + file.readUInt16LE(at + 28);
    const place = file.readUInt32LE(at + 42);
    const name = file.toString('utf8', at + 46, nameEnd);
    const read = () => {
      // The lengths come from the file's own header, since its extra field may differ from the
      // directory's.
      const start = place + 30 + file.readUInt16LE(place + 26) + file.readUInt16LE(place + 28);
      const content = file.subarray(start, start + size);
      return isPacked ? inflateRawSync(content) : content;
    };
    // Names that end in "/" are folders and have no content.
    if (!name.endsWith('/')) files.set(name, read);
    at = nameEnd + file.readUInt16LE(at + 30) + file.readUInt16LE(at + 32);
  }
  return files;
}
