import { fromBase64 } from '#protocol/signing/encryption';

/** What the server answers to an upload; `Key` 0 means that it failed. */
export interface UploadReply {
  readonly Key: number | string;
  readonly Value: string;
}

/** Tenants may have paths in replies wrapped in Base64, eleven times. */
export function unwrapPath(text: string, isWrapped: boolean): string {
  if (!isWrapped) return text;
  let path = text;
  for (let layer = 0; layer < 10; layer++) path = atob(path);
  return new TextDecoder().decode(fromBase64(path)); // names may hold any letter
}

export function fileName(address: string): string {
  return address.slice(address.lastIndexOf('/') + 1);
}

/** The last value of that name in a query; "" when there is none. */
export function queryValue(name: string, query: string): string {
  const wanted = encodeURIComponent(name).toLowerCase();
  const pair = query
    .split(/[?&]/)
    .slice(1)
    .findLast((part) => part.split('=', 1)[0]?.toLowerCase() === wanted);
  return decoded(pair?.slice(wanted.length + 1) ?? '');
}

/** Encoded for a request; what is encoded already stays so. */
export function escapeAddress(address: string): string {
  return encodeURI(address).replace(/%25(?=[\da-f]{2})/gi, '%');
}

/** A text that isn't valid encoding stays as it is. */
export function decoded(text: string, decode = decodeURIComponent): string {
  try {
    return decode(text);
  } catch {
    return text;
  }
}

/** A stored file's address at the tenant, however its path begins. */
export function tenantFile(domainUrl: string, path: string): string {
  return `${domainUrl.replace(/\/+$/, '')}/${path.replace(/^[./]+/, '')}`;
}
