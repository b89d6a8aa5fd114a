import { numberOf } from '#protocol/number-of';
import type { FormSectionRecord } from '#protocol/product-requests/forms';

/** A section of the form that is being built. */
export interface SectionDraft {
  readonly key: string;
  /** The section's code; "" until it is saved. */
  readonly code: string;
  readonly name: string;
  /** Its number, which never changes and isn't given again. */
  readonly sequence: number;
  /** The key of the row in which its name is typed. */
  readonly row?: string;
  /** The code of the section from which its questions are copied. */
  readonly source?: string;
}

export interface SectionRow {
  readonly key: number | string;
  readonly text: string;
}

let last = 0;
const newKey = () => `section-${++last}`;

/** Whether another section has this name. Capitals matter. */
export function isNameTaken(
  sections: readonly SectionDraft[],
  name: string,
  own?: SectionDraft,
): boolean {
  return sections.some((one) => one !== own && one.name === name);
}

/**
 * The sections after a change in a row. If the row is empty or the name is in use, the section
 * keeps its old name.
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

/** A new section for the questions of another form's section. */
export function copySection(name: string, source: string): SectionDraft {
  return { key: newKey(), code: '', name, sequence: 0, source };
}

/** The only section of a form without sections. It stays the same when the form is renamed. */
export function soleSection(sections: readonly SectionDraft[], name: string): SectionDraft {
  return { key: newKey(), code: '', sequence: 0, ...sections[0], name };
}

type ListedSection = Partial<FormSectionRecord>;

/** Adds the codes that the server has given to new sections. */
export function withCodes(
  sections: readonly SectionDraft[],
  listed: readonly ListedSection[],
): readonly SectionDraft[] {
  const codeOf = (name: string) =>
    listed.find(({ FormSectionName }) => FormSectionName === name)?.FormSectionCode ?? '';
  return sections.map((one) => (one.code ? one : { ...one, code: codeOf(one.name) }));
}

/** The sections in the server's order, with those that only the server has, once it sends all. */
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
