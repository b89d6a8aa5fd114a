/*
 * Checks the plain functions behind a request form, without a page: how records turn into
 * questions and slides, how an answer is judged, how stored answers of several parts are read, and
 * where jumps lead. The tables hold one case per row, and the test body below each builds its
 * input from the row.
 */
import type { FormFieldRecord, RequestFormSection } from '#protocol/product-requests/forms';
import { faultIn, readChoices, readSizes } from './answers';
import { type FieldKind, type Question, readQuestion, splitIntoSlides } from './questions';
import { nextSlide, type PlacedQuestion, wayThrough } from './way-through';

/**
 * It has no options and no settings, so a test that spreads it sets only what matters to its case.
 */
const plain: Question = {
  code: 'Q',
  text: 'Q',
  kind: 'text',
  isMandatory: false,
  info: '',
  options: [],
  settings: new Map(),
};

// The first field of a section opens a slide whatever its number, so [3, 3] is one slide of two
// fields. After that a slide begins where the number differs from the field before: [2, 3] gives
// two slides of one field. A section without fields has no slides, but keeps its place in the
// result.
it.each([
  {
    indexes: [
      [0, 0, 1],
      [2, 3],
    ],
    slides: [
      [2, 1],
      [1, 1],
    ],
  }, // the numbers continue
  {
    indexes: [
      [0, 0, 1],
      [0, 0, 1],
    ],
    slides: [
      [2, 1],
      [2, 1],
    ],
  }, // the numbers start again
  { indexes: [[], [0, 0]], slides: [[], [2]] },
  { indexes: [[3, 3]], slides: [[2]] },
])('splits sections with the breaks $indexes', ({ indexes, slides }) => {
  const sections = indexes.map((fields) => ({
    objFormCreatorFieldInfoList: fields.map((PageBreakIndex) => ({ PageBreakIndex })),
  }));
  // The records hold nothing but the page break, which is all that the function reads, hence the
  // cast.
  const found = splitIntoSlides(sections as unknown as RequestFormSection[]);
  expect(found.map((section) => section.map((slide: FormFieldRecord[]) => slide.length))).toEqual(
    slides,
  );
});

interface Judged {
  readonly answer: string;
  readonly settings?: Readonly<Record<string, string>>;
  readonly kind?: FieldKind;
  /**
   * The key of the expected message; undefined for a valid answer.
   */
  readonly fault: string | undefined;
}

// Lengths count whole characters: '🔩🔩' has a `length` of 4 in JavaScript, yet is too short for a
// minimum of 3 and fits a maximum of 2. With both Numerical and Alphabetical on, neither restricts
// the answer, so "M8!" passes.
it.each<Judged>([
  { answer: '', settings: { Mandatory: '' }, fault: 'FIELD_MISSING' },
  { answer: '  ', settings: { Mandatory: '' }, fault: 'FIELD_MISSING' },
  { answer: 'Größe M', settings: { Alphabetical: '' }, fault: undefined },
  { answer: 'M8', settings: { Alphabetical: '' }, fault: 'ANSWER_NO_DIGITS' },
  { answer: '12 500', settings: { Numerical: '' }, fault: undefined },
  { answer: 'M8', settings: { Numerical: '' }, fault: 'NO_NUMBER' },
  { answer: 'M8!', settings: { Numerical: '', Alphabetical: '' }, fault: undefined },
  { answer: '🔩🔩', settings: { 'Minimum Length': '3' }, fault: 'ANSWER_TOO_SHORT' },
  { answer: '🔩🔩', settings: { 'Maximum Length': '2' }, fault: undefined },
  { answer: 'abc', settings: { 'Maximum Length': '2' }, fault: 'ANSWER_TOO_LONG' },
  { answer: 'a@b', kind: 'email', fault: 'ANSWER_NO_EMAIL' },
  { answer: '+31 70 555-0142', kind: 'phone', fault: undefined },
  { answer: '030 12345–67 ext. 12', kind: 'phone', fault: undefined },
  { answer: 'none, 24h', kind: 'phone', fault: 'ANSWER_NO_PHONE' },
])('judges "$answer" by $settings', ({ answer, fault, kind = 'text', settings = {} }) => {
  // `readQuestion` drops settings that aren't ticked. An empty value still counts as on, since
  // Mandatory is found by its name alone.
  const Settings = Object.entries(settings).map(([SettingName, SelectedValue]) => ({
    SettingName,
    SelectedValue,
    IsChecked: true,
  }));
  // The kind comes after the spread, because a record without a control type is read as 'text'.
  const question = {
    ...readQuestion({ FormCreatorFieldCode: 'Q', Settings }),
    kind,
  };
  expect(faultIn(question, answer)?.text).toBe(fault);
});

it('offers only options that have a text', () => {
  const OptionList = ['Oak', ''].map((DefaultValue) => ({ DefaultValue }));
  const { options } = readQuestion({ FormCreatorFieldCode: 'Q', OptionList });
  expect(options.map(({ text }) => text)).toEqual(['Oak']);
});

it('reads stored answers of several parts, also damaged ones', () => {
  // A text that isn't a list counts as one choice. Of damaged sizes only the unreadable part is
  // lost: "?" goes, while 12 and "3.5" stay.
  expect(readChoices('["A, B","C"]')).toEqual(['A, B', 'C']);
  expect(readChoices('Yes')).toEqual(['Yes']);
  expect(readSizes('{"Length":12,"Width":"3.5","Height":"?"}')).toEqual({ Length: 12, Width: 3.5 });
  expect(readSizes('12')).toEqual({});
});

describe('a form with jumps', () => {
  // With a jump, the question gets the single option "Yes", so the answer "No" matches no option
  // and leads on to the next question.
  const place = (code: string, section: number, slide: number, jump = ''): PlacedQuestion => ({
    question: { ...plain, code, options: jump ? [{ text: 'Yes', jumpsTo: jump }] : [] },
    section,
    sectionCode: `S${section}`,
    slide,
  });
  const all = (jump: string) => [
    place('A', 0, 0, jump),
    place('B', 0, 1),
    place('C', 1, 0),
    place('D', 1, 1),
  ];

  // Positions count from 0 across all sections. The jump to S1 lands on C at 2, the first question
  // of that section. An unknown target, or the question itself, falls back to the next position.
  it.each([
    { jump: 'D', answer: 'Yes', way: [0, 3], next: 3 },
    { jump: 'D', answer: 'No', way: [0, 1, 2, 3], next: 1 },
    { jump: 'S1', answer: 'Yes', way: [0, 2, 3], next: 2 },
    { jump: 'gone', answer: 'Yes', way: [0, 1, 2, 3], next: 1 },
    { jump: 'A', answer: 'Yes', way: [0, 1, 2, 3], next: 1 },
  ])('leads from "$answer" with a jump to $jump', ({ jump, answer, way, next }) => {
    const answerOf = (code: string) => (code === 'A' ? answer : '');
    expect([...wayThrough(all(jump), answerOf)]).toEqual(way);
    expect(nextSlide(all(jump), 0, answerOf)).toBe(next);
  });

  it('ends after the last slide, and never runs in a circle', () => {
    // A and B share a slide, and B leads back to A. The walk goes 0, 1, 0 and stops at the place
    // it has seen, still on the same slide, so no next one exists.
    const circle = [place('A', 0, 0), place('B', 0, 0, 'A')];
    expect(nextSlide(circle, 0, () => 'Yes')).toBeUndefined();
    expect(nextSlide(all('D'), 3, () => '')).toBeUndefined();
  });
});
