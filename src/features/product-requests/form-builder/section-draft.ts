import { numberOf } from '#protocol/number-of';
import type { FormSectionRecord } from '#protocol/product-requests/forms';

/** A section of the form that is being built. */
export interface SectionDraft {
  readonly key: string;
  /** "" until the server has it. */
  readonly code: string;
  readonly name: string;
  /** Given once, and never again. */
  readonly sequence: number;
  /** The row in which its name is typed. */
  readonly row?: string;
  /** The section of another form whose questions it takes. */
  readonly source?: string;
}

export interface SectionRow {
  readonly key: number | string;
  readonly text: string;
}

let last = 0;
const newKey = () => `section-${++last}`;

/** Whether another section has this name; case counts. */
export function isNameTaken(
  sections: readonly SectionDraft[],
  name: string,
  own?: SectionDraft,
): boolean {
  return sections.some((one) => one !== own && one.name === name);
}

/**
 * The sections after somebody has typed into a row. An emptied row keeps the last name, and so does
 * one whose new name is taken.
 */
export function typeSection(
  sections: readonly SectionDraft[],
  { key, text }: SectionRow,
  at: number,
): readonly SectionDraft[] {
  const row = String(key);
  const own = sections.find((one) => one.row === row);
  if (!text.trim() || isNameTaken(sections, text, own)) return sections;
  if (own) return sections.map((one) => (one === own ? { ...one, name: text } : one));
  return [...sections, { key: newKey(), code: '', name: text, sequence: at + 1, row }];
}

/** A section that takes the questions of another form's. */
export function copySection(name: string, source: string): SectionDraft {
  return { key: newKey(), code: '', name, sequence: 0, source };
}

/** The only section of a form without sections of its own. It stays the same under a new name. */
export function soleSection(sections: readonly SectionDraft[], name: string): SectionDraft {
  return { key: newKey(), code: '', sequence: 0, ...sections[0], name };
}

type ListedSection = Partial<FormSectionRecord>;

/** Gives new sections the codes that the server has given to their names. */
export function withCodes(
  sections: readonly SectionDraft[],
  listed: readonly ListedSection[],
): readonly SectionDraft[] {
  const codeOf = (name: string) =>
    listed.find(({ FormSectionName }) => FormSectionName === name)?.FormSectionCode ?? '';
  return sections.map((one) => (one.code ? one : { ...one, code: codeOf(one.name) }));
}

/** The sections in the server's order, with those that only the server knows, once it lists all. */
export function asListed(
  sections: readonly SectionDraft[],
  listed: readonly ListedSection[],
): readonly SectionDraft[] {
  const known = new Map(sections.map((one) => [one.code, one]));
  const codes = new Set(listed.map(({ FormSectionCode }) => FormSectionCode));
  if (sections.some(({ code }) => !codes.has(code))) return sections;
  return listed.map(
    ({ FormSectionCode: code = '', FormSectionName: name = '', Sequence = 0 }) =>
      known.get(code) ?? { key: newKey(), code, name, sequence: numberOf(Sequence) },
  );
}
