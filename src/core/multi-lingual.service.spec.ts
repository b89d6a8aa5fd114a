/*
 * Runs the language service inside a whole test client and reads the outcome in two places: the
 * translation of BACK, and the attributes and classes of the html element. That element is one
 * object shared by the tests, whereas each test makes its own client.
 */
import { readdirSync } from 'node:fs';
import { Component } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { encryptText } from '#protocol/signing/encryption';
import { languages } from '#protocol/languages';
import { TestClient } from '#testing/test-client';
import { MultiLingualService } from './multi-lingual.service';

@Component({ template: '' })
class AnyPage {}

const back = (client: TestClient) => client.get(TranslateService).instant('BACK') as string;
const stored = (code: string) => ({ '32': encryptText(code) });
const page = document.documentElement;

it('offers the languages that have texts', () => {
  expect(readdirSync('texts').sort()).toEqual(Object.keys(languages).sort());
});

// The key 'ua' names the texts, while the page gets the standard code that languages holds for it,
// 'uk'. As 'tlh' is no key there, changeLanguage takes English.
it.each([
  [stored('de'), 'Zurück', 'de', 'ltr'],
  [stored('ar'), 'رجوع', 'ar', 'rtl'],
  [stored('he'), 'חזרה', 'he', 'rtl'],
  [stored('ua'), 'Назад', 'uk', 'ltr'],
  [stored('tlh'), 'Back', 'en', 'ltr'],
  [{ '32': 'damaged' }, 'Back', 'en', 'ltr'],
  [{}, 'Back', 'en', 'ltr'],
])('begins in the stored language (%#)', async (entry, text, lang, dir) => {
  const client = new TestClient({ stored: entry });
  await client.open('/login');
  expect([back(client), page.lang, page.dir]).toEqual([text, lang, dir]);
});

// The second initLanguage still finds 'fr', since changeLanguage stores the choice before it
// loads, and requests the file again, since a failed one is dropped from the map.
it('shows English while a language cannot be had, and keeps the choice', async () => {
  const client = new TestClient({ stored: stored('fr') });
  client.missing.add('/assets/i18n/fr.json');
  await client.open('/login');
  expect([back(client), page.lang]).toEqual(['Back', 'en']);

  client.missing.clear();
  await client.get(MultiLingualService).initLanguage();

  expect([back(client), page.lang]).toEqual(['Retour', 'fr']);
});

it('speaks English in the administration only', async () => {
  const client = new TestClient({ stored: stored('de') });
  client.get(Router).resetConfig([{ path: '**', component: AnyPage }]);
  // The '/admin' in the query mustn't count: followSide cuts the address at '?' before it
  // determines the side.
  await client.open('/b2b/index?from=/admin');
  expect(back(client)).toBe('Zurück');

  await client.open('/admin/subpagelist/4');
  // Nothing is stored on this side, so 'fr' is dropped and 'de' returns on the way out.
  await client.get(MultiLingualService).changeLanguage('fr');
  expect(back(client)).toBe('Back');

  await client.open('/b2b/index');
  expect(back(client)).toBe('Zurück');
});

it('lets the newest choice win, and marks the page with each language used', async () => {
  const client = new TestClient();
  await client.open('/login');
  const multiLingual = client.get(MultiLingualService);

  client.missing.add('/assets/i18n/ar.json'); // so that English follows, later than the next choice
  // Both calls set the wanted language before they wait, so 'de' already stands when English
  // arrives in place of 'ar'.
  await Promise.all([multiLingual.changeLanguage('ar'), multiLingual.changeLanguage('de')]);
  expect(back(client)).toBe('Zurück');

  client.missing.clear();
  await multiLingual.changeLanguage('ar');
  await multiLingual.changeLanguage('en');
  expect([...page.classList]).toEqual(expect.arrayContaining(['ar', 'en', 'ltr']));
  expect(page.classList).not.toContain('rtl');
});
