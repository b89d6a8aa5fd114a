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

/** Files that users have sent, by the path at which they are served. */
const uploadsOf = perWorld(() => new Map<string, UploadedFile>());

/** How the content of a type begins. */
const beginnings: Readonly<Record<string, string>> = {
  'image/png': '\x89PNG',
  'image/jpeg': '\xff\xd8\xff',
  'image/gif': 'GIF8',
  'application/pdf': '%PDF',
};

/** The file in a form, read; the replies themselves can't wait for it. */
export async function uploadedFile(body: unknown): Promise<UploadedFile | undefined> {
  const form = body instanceof FormData ? body : undefined;
  const file = form?.get('uploadFile') ?? form?.get('canvasImage'); // the second of a screenshot
  if (!(file instanceof File)) return undefined;
  const { name, type } = file;
  return { name, type, bytes: new Uint8Array(await file.arrayBuffer()) };
}

function fitsType({ type, bytes }: UploadedFile): boolean {
  const start = String.fromCharCode(...bytes.subarray(0, 1000));
  return type.includes('svg') ? start.includes('<svg') : start.startsWith(beginnings[type] ?? '');
}

/** Tenants may have paths in replies wrapped in Base64, eleven times. */
export function wrapPath({ settings }: Tenant, path: string): string {
  const layers = settings['rbtEncryptedurlinresponse'] === 'Yes' ? 11 : 0;
  return Array.from({ length: layers }).reduce<string>((text) => btoa(text), path);
}

/** Whoever sends the path back may have left it as it came. */
export function unwrapped(path: string): string {
  let text = path;
  for (let layer = 0; layer < 11 && !text.startsWith('Download/'); layer++) {
    text = decoded(text, atob);
  }
  return text;
}

/** Keeps the file; the reply holds its path below the tenant's address, as the tenant wants it. */
function storeFile({ account, world, tenant, query, file }: Call) {
  if (file?.bytes.length === 0) return { Key: 0, Value: 'The file is empty.' };
  if (!file || !fitsType(file)) return { Key: 0, Value: 'Input file is not proper!!' };
  const name = file.name.replace(/[^\w.]+/g, '-');
  const uploads = uploadsOf(world);
  const path = `Download/${query.get('ModuleName') ?? ''}/${uploads.size + 1}/${name}`;
  uploads.set(`/${path}`, file);
  // Profiles name their user first; whoever edits others names the module, and keeps his own photo.
  const [, second] = query.keys();
  if (account && second === 'Ref_User_Id' && query.get('ModuleName') === 'User') {
    account.person = { ...account.person, UserPhoto: path };
  }
  return { Key: 1, Value: wrapPath(tenant, path) };
}

/** Each page's right counts. Who can't get in may still send something with his question. */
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
      // A picture may hold a script, which must not run here.
      const headers = { 'content-security-policy': "default-src 'none'; sandbox" };
      return file && { type: file.type, bytes: file.bytes, headers };
    },
  },
};
