import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Languages that the service calls by their country. */
const languages: Readonly<Record<string, string>> = { by: 'be', ua: 'uk' };

/** Writes days, or parts of them, in the user's language. */
export function injectDayText(): (day: Date, options: Intl.DateTimeFormatOptions) => string {
  const translate = inject(TranslateService);
  return (day, options) => {
    const language = translate.getCurrentLang()?.replace('_', '-');
    return day.toLocaleDateString(language && (languages[language] ?? language), options);
  };
}
