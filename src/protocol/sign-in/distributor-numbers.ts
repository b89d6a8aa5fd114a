import { fromBase64, toBase64 } from '#protocol/signing/encryption';

/** A distributor has an ARN; an investment adviser is known by an RIA number. */
export type NumberKind = 'ARN' | 'RIA';

const prefixes = { ARN: 'ARN-', RIA: 'IN' } as const;

/** By its place in the list, as it is stored and travels in links. */
export const numberKinds: readonly NumberKind[] = ['ARN', 'RIA'];

/** The number without the prefix that stands before it on papers, and with at least four digits. */
export function paddedNumber(typed: string): string {
  const number = typed.trim().replace(/^(ARN-?|IN)\s*(?=\w)/i, '');
  return number && number.padStart(4, '0');
}

/** The number as the server knows it. */
export function numberWithPrefix(kind: NumberKind, number: string): string {
  return prefixes[kind] + paddedNumber(number);
}

/** An e-mail address or mobile number stands for itself, everything else is an EUIN. */
export const isEuin = (text: string) => !text.includes('@') && text.length !== 10;

/** An EUIN with its prefix, whether or not that was typed. */
export const euinWithPrefix = (text: string) => `E${text.replace(/^E(?=\d)/i, '')}`;

/** The second identifier as the server knows it. */
export const identifierWithPrefix = (text: string) => (isEuin(text) ? euinWithPrefix(text) : text);

/** The second identifier as it was typed; an EUIN or a mobile number may have blanks. */
export function typedIdentifier(text: string): string {
  const number = text.replace(/\s/g, '');
  return /^E?\d+$/i.test(number) ? number : text.trim();
}

/** What a sign-out has left of a number; its prefix says more than the kind stored beside it. */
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

/** What the registration page of a distributor begins with. */
export interface DistributorLink {
  readonly kind: NumberKind;
  readonly number: string;
  readonly identifier: string;
  /** Of what the server keeps about him; "" for nothing. */
  readonly reference: string;
}

const write = (text: string) => toBase64(new TextEncoder().encode(text));

/** The words of the page's address. The ARN's prefix stands before the other number, too. */
export function distributorLink(link: Omit<DistributorLink, 'reference'>): readonly string[] {
  const kind = String(numberKinds.indexOf(link.kind));
  const words = [`ARN-${link.number}`, 'ref-undefined', kind, `E-${link.identifier}`];
  return ['/b2cdistributor', ...words.map(write)];
}

/** A word that isn't readable counts as empty. */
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
    // Without a number nobody can say whose the data are.
    reference: isMissing(number) || isMissing(reference) ? '' : reference,
    identifier: read(words.euin, 'E-'),
  };
}
