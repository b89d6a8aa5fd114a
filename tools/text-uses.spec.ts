/*
 * Runs `textUses` on small templates and pieces of code held in strings, so no project file is
 * read. Two tables compare the keys found, order included, and the last test compares the words
 * reported as bare.
 */
import { textUses } from '#tools/text-uses';

/**
 * Translating `label()` marks `label` as a name whose texts are keys. Without it, `label="NAME"`
 * would yield nothing, just as `id="FIELD"` does.
 */
const label = `{{ label() | translate }}`;

it.each([
  [`{{ 'SAVE' | translate }}`, ['SAVE']],
  [`<b [title]="(old ? 'A_B' : name ?? 'C_D') | translate">x</b>`, ['A_B', 'C_D']],
  [`@if (open) { <i>{{ 'A whole sentence.' | translate }}</i> }`, ['A whole sentence.']],
  [`${label}<app-row label="NAME" id="FIELD" />`, ['NAME']],
  [`${label}<app-row [label]="isNew ? 'ADD' : 'EDIT'" (done)="tell('DONE')" />`, ['ADD', 'EDIT']],
  [`@switch (state) { @case ('OPEN') { {{ state === 'OPEN' }} } }`, []],
])('finds what the template %s shows', (template, keys) => {
  expect(textUses([['page.html', template]]).keys.map(({ key }) => key)).toEqual(keys);
});

it.each([
  [`this._base._alertService.error(isLate ? 'TOO_LATE' : 'FAILED');`, ['TOO_LATE', 'FAILED']],
  [`this.say('HELLO');`, ['HELLO']],
  [`const replies = { INSERTED: { type: 'success', label: 'SAVED' } };`, ['SAVED']],
  [`const replies = { WRONG: { label: 'This code is wrong.' } };`, ['This code is wrong.']],
  [`class Row { readonly label = input('LOADING'); }`, ['LOADING']],
  [`page.log({ module: 'COURSES', status: 'SUCCESS' });`, ['COURSES']],
  [`@Component({ template: "{{ 'INLINE' | translate }}" }) class Page {}`, ['INLINE']],
  [`send({ Flag: 'ACTIVE' }); if (word === 'LABEL') go('AWAY');`, []],
])('finds what the code %s shows', (code, keys) => {
  // The template yields no key itself, but its `label` counts for the code too, since names are
  // gathered from all files before the texts are filtered.
  const files = [['row.html', label] as const, ['page.ts', code] as const];
  expect(textUses(files).keys.map(({ key }) => key)).toEqual(keys);
});

it('finds words that cannot be translated', () => {
  // A bare text needs four letters in a row, so "3 kB" is passed over, while 'SAVE' goes to the
  // keys.
  const template = `<p>Hello {{ name }}</p><b>Welcome</b>{{ 'SAVE' | translate }} 3 kB`;
  expect(textUses([['page.html', template]]).bare.map(({ key }) => key)).toEqual([
    'Hello',
    'Welcome',
  ]);
});
