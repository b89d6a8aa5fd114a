import { hmacSha256, md5Base64, toBase64 } from '#protocol/signing/encryption';

export interface SignedRequest {
  readonly userCode: string;
  /** The user's secret. It is part of the digest, but never sent. */
  readonly secret: string;
  readonly domainID: string | number;
  readonly apiId: string;
  readonly apiSecretKey: string;
  readonly method: string;
  /** The whole address, exactly as it will be sent. */
  readonly address: string;
  readonly seconds: string | number;
  readonly body?: unknown;
}

/** The signature for the `authorization` header, where it follows "amx ". */
export function signature(request: SignedRequest): string {
  const { userCode, secret, domainID, apiId, apiSecretKey, method, address, seconds } = request;
  const signed = [
    userCode,
    secret,
    domainID,
    apiId,
    method.toUpperCase(),
    encodeURIComponent(address).toLowerCase(),
    seconds,
  ].join('');
  const digest = hmacSha256(signed, apiSecretKey);
  return [userCode, domainID, apiId, digest, seconds, bodyHash(request.body)].join(':');
}

function bodyHash(body: unknown): string {
  const empty = !body || (Array.isArray(body) && !body.join()) || body instanceof FormData;
  return empty ? '' : md5Base64(JSON.stringify(body));
}

/**
 * The `authorization` header of requests that aren't signed, but must name an API id and its key.
 */
export function credentials(apiId: string, apiSecretKey: string): string {
  const base64 = (text: string) => toBase64(new TextEncoder().encode(text));
  return `amx ${base64(apiId)}:${base64(apiSecretKey)}`;
}
