import { perWorld } from '#demo-server/memory';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import {
  type Call,
  Refusal,
  type Subject,
  type Tenant,
  type UploadedFile,
} from '#demo-server/world';
import { AdminLibrary } from '#protocol/course-admin/paths';
import { decoded } from '#protocol/decoded';

/** Uploaded files, by the path at which they are served. */
const uploadsOf = perWorld(() => new Map<string, UploadedFile>());

/** The first bytes of files of each type, by which the content is checked. */
const beginnings: Readonly<Record<string, string>> = {
  'image/png': '\x89PNG',
  'image/jpeg': '\xff\xd8\xff',
  'image/gif': 'GIF8',
  'application/pdf': '%PDF',
};

/** Reads the file in a form ahead, since replies are made without waiting. */
export async function uploadedFile(body: unknown): Promise<UploadedFile | undefined> {
  const form = body instanceof FormData ? body : undefined;
  // The second file of a screenshot.
  const file = form?.get('uploadFile') ?? form?.get('canvasImage');
  if (!(file instanceof File)) return undefined;
  const { name, type } = file;
  return { name, type, bytes: new Uint8Array(await file.arrayBuffer()) };
}

function fitsType({ type, bytes }: UploadedFile): boolean {
  const start = String.fromCharCode(...bytes.subarray(0, 1000));
  return type.includes('svg') ? start.includes('<svg') : start.startsWith(beginnings[type] ?? '');
}

/** A path as the tenant wants it in replies: some have it in Base64, wrapped eleven times. */
export function wrapPath({ settings }: Tenant, path: string): string {
  const layers = settings['rbtEncryptedurlinresponse'] === 'Yes' ? 11 : 0;
  return Array.from({ length: layers }).reduce<string>((text) => btoa(text), path);
}

/** The plain path. Clients may send it back as they got it, wrapped. */
export function unwrapped(path: string): string {
  let text = path;
  for (let layer = 0; layer < 11 && !text.startsWith('Download/'); layer++) {
    text = decoded(text, atob);
  }
  return text;
}

/** Stores a file. The reply has its path below the tenant's address. */
function storeFile({ account, world, tenant, query, file }: Call) {
  if (file?.bytes.length === 0) return { Key: 0, Value: 'The file is empty.' };
  if (!file || !fitsType(file)) return { Key: 0, Value: 'Input file is not proper!!' };
  const name = file.name.replace(/[^\w.]+/g, '-');
  const uploads = uploadsOf(world);
  const path = `Download/${query.get('ModuleName') ?? ''}/${uploads.size + 1}/${name}`;
  uploads.set(`/${path}`, file);
  // A user's own photo names him first in the query. Whoever edits other users names the module
  // first, and keeps his photo.
  const [, second] = query.keys();
  if (account && second === 'Ref_User_Id' && query.get('ModuleName') === 'User') {
    account.person = { ...account.person, UserPhoto: path };
  }
  return { Key: 1, Value: wrapPath(tenant, path) };
}

/**
 * Accepts a file if the caller may change the page that sends it. Visitors may attach one to a
 * question.
 */
function receive(call: Call) {
  const module = call.query.get('ModuleName');
  if (!call.account && module !== 'Support') throw new Refusal(401);
  const senders = call.tenant.pages.filter(({ files }) => files && files === module);
  return senders.length ? onPages('edit', senders, storeFile)(call) : storeFile(call);
}

export const uploads: Subject = {
  visitors: { [`POST ${AdminLibrary.saveFile.replace(/\?.*/, '')}`]: receive },
  beside: {
    'GET /Download/': ({ url, world }) => {
      const file = uploadsOf(world).get(url.pathname);
      // An uploaded picture may contain a script, which must not run here.
      const headers = { 'content-security-policy': "default-src 'none'; sandbox" };
      return file && { type: file.type, bytes: file.bytes, headers };
    },
  },
};
