import { fromBase64, toBase64 } from '#protocol/signing/encryption';

/** The kinds of numbers: distributors have an ARN, investment advisers an RIA number. */
export type NumberKind = 'ARN' | 'RIA';

const prefixes = { ARN: 'ARN-', RIA: 'IN' } as const;

/** The kinds in the order by which they are stored and written in links. */
export const numberKinds: readonly NumberKind[] = ['ARN', 'RIA'];

/** A number without its prefix, filled up with zeros to four digits. */
export function paddedNumber(typed: string): string {
  const number = typed.trim().replace(/^(ARN-?|IN)\s*(?=\w)/i, '');
  return number && number.padStart(4, '0');
}

/** The number with its prefix, as the server has it. */
export function numberWithPrefix(kind: NumberKind, number: string): string {
  return prefixes[kind] + paddedNumber(number);
}

/** Whether the second identifier is an EUIN, not an e-mail address or a mobile number. */
export const isEuin = (text: string) => !text.includes('@') && text.length !== 10;

/** An EUIN with its prefix, even if the user hasn't typed that. */
export const euinWithPrefix = (text: string) => `E${text.replace(/^E(?=\d)/i, '')}`;

/** The second identifier as the server has it. */
export const identifierWithPrefix = (text: string) => (isEuin(text) ? euinWithPrefix(text) : text);

/** The second identifier without the blanks that an EUIN or mobile number may have. */
export function typedIdentifier(text: string): string {
  const number = text.replace(/\s/g, '');
  return /^E?\d+$/i.test(number) ? number : text.trim();
}

/** A mobile number as the server has it: the last ten digits, without country code and signs. */
export const typedMobile = (text: string) => text.replace(/\D/g, '').slice(-10);

/**
 * The number that was remembered at the sign-out. If its prefix contradicts the stored kind, the
 * prefix is right.
 */
export function rememberedNumber(
  stored: string,
  storedKind: string,
): { readonly kind: NumberKind; readonly number: string } {
  const known = numberKinds.find((kind) => stored.startsWith(prefixes[kind]));
  const kind = known ?? numberKinds[Number(storedKind)] ?? 'ARN';
  return { kind, number: known ? stored.slice(prefixes[known].length) : stored };
}

export const rememberedIdentifier = (stored: string) =>
  isEuin(stored) ? stored.replace('E', '') : stored;

/** The numbers in the link to a distributor's registration. */
export interface DistributorLink {
  readonly kind: NumberKind;
  readonly number: string;
  readonly identifier: string;
  /** The id of his data at the server; "" for none. */
  readonly reference: string;
}

const write = (text: string) => toBase64(new TextEncoder().encode(text));

/** The address of the registration page, as words. The other number also gets the ARN's prefix. */
export function distributorLink(link: Omit<DistributorLink, 'reference'>): readonly string[] {
  const kind = String(numberKinds.indexOf(link.kind));
  const words = [`ARN-${link.number}`, 'ref-undefined', kind, `E-${link.identifier}`];
  return ['/b2cdistributor', ...words.map(write)];
}

/** Decodes a word of the link; "" if it can't be read. */
function read(word: string | undefined, prefix: string): string {
  try {
    return new TextDecoder().decode(fromBase64(word ?? '')).replace(prefix, '');
  } catch {
    return '';
  }
}

export function readDistributorLink(
  words: Readonly<Record<'arn' | 'id' | 'type' | 'euin', string | undefined>>,
): DistributorLink {
  const [number, reference] = [read(words.arn, 'ARN-'), read(words.id, 'ref-')];
  const isMissing = (text: string) => text === 'undefined';
  return {
    kind: numberKinds[Number(read(words.type, ''))] ?? 'ARN',
    number: isMissing(number) ? '' : paddedNumber(number),
    // Data without a number could be anybody's.
    reference: isMissing(number) || isMissing(reference) ? '' : reference,
    identifier: read(words.euin, 'E-'),
  };
}
