import { signature, type SignedRequest } from '#protocol/signing/signature';

/** What requests say beside their signature. */
interface Mentioned {
  readonly couponCode: string;
  /** The learning path last opened. */
  readonly learningPath: string;
}

/** The API root, without a "/" at its end. */
export function serviceRoot(configured: string, origin: string): string {
  return new URL(configured, origin).href.replace(/\/$/, '');
}

/** The headers of every request to the service. */
export function serviceHeaders(
  request: SignedRequest,
  { couponCode, learningPath }: Mentioned,
): Record<string, string> {
  return {
    authorization: `amx ${signature(request)}`,
    'X-XSRF-TOKEN': randomId(),
    CouponCode: couponCode,
    LPID: learningPath,
  };
}

/** A random identifier in groups of 8-4-4-4-12 digits. */
export function randomId(): string {
  const digits = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
  return digits.replace(/(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}
