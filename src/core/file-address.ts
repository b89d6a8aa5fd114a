import { decoded } from '#protocol/decoded';

/** What the server answers to an upload: the stored path, or with `Key` 0 why there is none. */
export interface UploadReply {
  readonly Key: number | string;
  readonly Value: string;
}

/** Tenants may have paths in replies wrapped in Base64, eleven times. What isn't wrapped stays. */
export function unwrapPath(text: string, isWrapped: boolean): string {
  let path = text;
  for (let layer = 0; isWrapped && layer < 11; layer++) path = decoded(path, atob);
  if (path === text) return text;
  // names may hold any letter
  return new TextDecoder().decode(Uint8Array.from(path, (letter) => letter.charCodeAt(0)));
}

export function fileName(address: string): string {
  return address.slice(address.lastIndexOf('/') + 1);
}

/** The last value of that name in a query; "" when there is none. */
export function queryValue(name: string, query: string): string {
  const wanted = encodeURIComponent(name).toLowerCase();
  const pair = query
    .slice(query.indexOf('?') + 1 || query.length)
    .split('&')
    .findLast((part) => part.split('=', 1)[0]?.toLowerCase() === wanted);
  return decoded(pair?.slice(wanted.length + 1) ?? '');
}

/** Encodes an address for a request. What is encoded already stays so. */
export function escapeAddress(address: string): string {
  return encodeURI(address).replace(/%25(?=[\da-f]{2})/gi, '%');
}

/** The address of a file or folder whose name may hold a "#", which would end the address there. */
export function escapeHash(address: string): string {
  return address.replaceAll('#', '%23');
}

/**
 * A stored file's address at the tenant, however its path begins. Whole addresses stay, so paths
 * that anybody may have written belong to `fileOfTenant`.
 */
export function tenantFile(domainUrl: string, path: string): string {
  return /^https?:/.test(path) ? path : fileOfTenant(domainUrl, path);
}

/** Like `tenantFile`, but never the address of another host. */
export function fileOfTenant(domainUrl: string, path: string): string {
  const tenant = domainUrl.replace(/\/+$/, '');
  const known = path.startsWith(`${tenant}/`) ? path.slice(tenant.length) : path;
  return `${tenant}/${known.replace(/^[~./]+/, '')}`;
}
