/** The values of further headers. */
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
  signature: string,
  { couponCode, learningPath }: Mentioned,
): Record<string, string> {
  return {
    authorization: `amx ${signature}`,
    'X-XSRF-TOKEN': randomId(),
    CouponCode: couponCode,
    LPID: learningPath,
  };
}

/** Eight random digits, or "-1234-5678" with dashes. */
export function randomDigits(withDashes: boolean): string {
  const digits = Array.from(crypto.getRandomValues(new Uint8Array(4)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
  return withDashes ? digits.replace(/(.{4})(.{4})/, '-$1-$2') : digits;
}

/** A random identifier in groups of 8-4-4-4-12 digits. */
export function randomId(): string {
  return [false, true, true, false].map(randomDigits).join('');
}
