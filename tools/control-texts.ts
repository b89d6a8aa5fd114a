import '@angular/compiler';
import { mkdirSync, writeFileSync } from 'node:fs';
import * as library from 'ng-zorro-antd/i18n';
import { languages } from '#protocol/languages';

/**
 * The texts of the controls' library for a language. They become files of their own, since the
 * build would put all languages into the code of the first page.
 */
function controlTexts(code: string, standard: string): unknown {
  const { language, region = '' } = new Intl.Locale(standard).maximize();
  const known = library as Record<string, unknown>;
  return known[`${language}_${region}`] ?? known[`${code}_${region}`] ?? library.en_US;
}

const folder = 'public/assets/i18n/controls';
mkdirSync(folder, { recursive: true });
for (const [code, standard] of Object.entries(languages)) {
  writeFileSync(`${folder}/${code}.json`, JSON.stringify(controlTexts(code, standard)));
}
