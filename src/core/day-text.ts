import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { languages } from '#protocol/languages';

/** Writes days, or parts of them, in the user's language. */
export function injectDayText(): (day: Date, options: Intl.DateTimeFormatOptions) => string {
  const translate = inject(TranslateService);
  return (day, options) => {
    return day.toLocaleDateString(languages[translate.getCurrentLang() ?? ''], options);
  };
}
