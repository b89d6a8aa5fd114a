import { tenantFile } from '#core/file-address';
import type { DocumentLook } from '../document-dialog/document-look';

interface Tenant {
  readonly domainUrl: string;
  /** "https://" */
  readonly protocol: string;
}

/** A path below the tenant's address, a host with its path, or a whole address. */
export function attachmentAddress(path: string, { domainUrl, protocol }: Tenant): string {
  if (/^[a-z][a-z\d+.-]*:/i.test(path) && !/^[^/]+:\d+(\/|$)/.test(path)) return path;
  return path.startsWith('/') ? tenantFile(domainUrl, path) : protocol + path;
}

const looks: readonly (readonly [DocumentLook, readonly string[]])[] = [
  ['pdf', ['.pdf']],
  ['film', ['.mp4']],
  ['sound', ['.mp3']],
  ['picture', ['.jpg', '.gif', '.png']],
];

/** How the page shows it; undefined for what opens outside. */
export function attachmentLook(address: string): DocumentLook | undefined {
  const known = address.toLowerCase();
  return looks.find(([, endings]) => endings.some((ending) => known.includes(ending)))?.[0];
}
