import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Writes days in the user's language: "Monday, 9 March 2026". */
export function injectDayName(): (day: Date | undefined) => string {
  const translate = inject(TranslateService);
  return (day) =>
    day?.toLocaleDateString(translate.getCurrentLang()?.replace('_', '-'), {
      weekday: 'long',
      day: 'numeric',
      month: 'long',
      year: 'numeric',
    }) ?? '';
}
