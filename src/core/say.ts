import { inject } from '@angular/core';
import { type InterpolationParameters, TranslateService } from '@ngx-translate/core';

/** The text of a key in the user's present language; "" without a key. */
export type Say = (key: string, values?: InterpolationParameters) => string;

/** For texts that code puts together. Templates have the pipe, messages take the key. */
export function injectSay(): Say {
  const translate = inject(TranslateService);
  return (key, values) => (key ? (translate.instant(key, values) as string) : '');
}
