import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { languages } from '#protocol/languages';

/** Writes days, or parts of them, in the user's language; in English the day comes before the month. */
export function injectDayText(): (day: Date, options: Intl.DateTimeFormatOptions) => string {
  const translate = inject(TranslateService);
  return (day, options) => {
    const language = languages[translate.getCurrentLang() ?? ''];
    return day.toLocaleDateString(language === 'en' ? 'en-GB' : language, options);
  };
}
