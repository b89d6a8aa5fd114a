import { decryptText } from '#protocol/encryption';

/** The partner through whom the visitor came; some pages store the name plain, some encrypted. */
export function partnerName(): string {
  const stored = localStorage.getItem('tp') ?? '';
  if (!stored || stored === 'null') return '';
  try {
    return decryptText(stored);
  } catch {
    return decoded(stored);
  }
}

/** A name out of an address, escaped or not. */
export function decoded(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}
