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

/** The standard code of the interface's language, which the page bears. */
export const pageLanguage = () => document.documentElement.lang || 'en';

/** "Mon, 09 Mar 2026" in the user's language. */
export function writtenDay(day: Date): string {
  const say = (options: Intl.DateTimeFormatOptions) =>
    day.toLocaleDateString(pageLanguage(), options);
  const number = String(day.getDate()).padStart(2, '0');
  return `${say({ weekday: 'short' })}, ${number} ${say({ month: 'short' })} ${day.getFullYear()}`;
}
