import { decryptText } from '#protocol/signing/encryption';
import { decoded } from '#protocol/decoded';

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
