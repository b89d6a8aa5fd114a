import { Component, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TestClient } from '#testing/test-client';
import { LanguageTexts, type TextLanguage } from './language-texts';

@Component({
  template: `
    <app-language-texts [formField]="form.texts" [languages]="languages()">
      <ng-template let-text let-language="language">
        <label>
          Text in {{ language.name }}
          <input [formField]="text" />
        </label>
      </ng-template>
    </app-language-texts>
  `,
  imports: [FormField, LanguageTexts],
})
class Page {
  readonly languages = signal<readonly TextLanguage[]>([
    { id: 1, name: 'English' },
    { id: 7, name: 'German' },
    { id: 9, name: 'Hindi' },
  ]);
  readonly form = form(signal({ texts: ['Hello', ' ', ''] }));
}

it('shows one language at a time, and says which are still empty', async () => {
  const client = new TestClient({ user: 'admin' });
  const { form, languages } = await client.show(Page);
  const input = () => client.element().querySelector('input') as HTMLInputElement;
  expect(client.text()).toContain('Still empty: German, Hindi');
  expect(input().value).toBe('Hello');

  await client.click('Hindi');
  expect(client.text()).toContain('Text in Hindi');
  input().value = 'नमस्ते';
  input().dispatchEvent(new Event('input'));
  await client.settle();
  expect(client.text()).toContain('Still empty: German');
  expect(form().value().texts).toEqual(['Hello', ' ', 'नमस्ते']);

  languages.set([...languages()]);
  await client.settle();
  expect(input().value).toBe('नमस्ते'); // the language that the user types in stays open

  languages.set(Array.from({ length: 31 }, (_, id) => ({ id, name: `No. ${id}` })));
  await client.settle();
  expect(client.text()).toContain('Languages without a text: 29 of 31');
  expect(client.text()).toContain('Text in No. 0');

  languages.set([{ id: 1, name: 'English' }]);
  await client.settle();
  expect(client.text()).toBe('Text in English');

  form.texts().value.set(['', '', '']);
  languages.set([
    { id: 2, name: 'Arabic', code: 'ar' },
    { id: 5, name: 'English', code: 'en' },
  ]);
  await client.settle();
  // English comes first, though Arabic is first in the list.
  expect(client.text()).toContain('Text in English');

  form.texts().value.set(['مرحبا', 'Hello']);
  languages.set([
    { id: 3, name: 'Arabic', code: 'ar' },
    { id: 6, name: 'English', code: 'en' },
  ]);
  await client.settle();
  expect(client.text()).toContain('Text in English');
});
