import { type SchemaPath, validate } from '@angular/forms/signals';
import { namePattern } from '#core/common.service';

const kinds = {
  name: { allowed: new RegExp(namePattern, 'u'), message: 'NAME_LETTERS' },
  title: { allowed: /^[\p{L}\p{M}\d/!@#$&)(+.:,'’\s-]*$/u, message: 'TITLE_SIGNS' },
} as const;

/** What is wrong with a name or a title that somebody has typed. */
export function signFault(text: string, kind: keyof typeof kinds) {
  const { allowed, message } = kinds[kind];
  return allowed.test(text) ? undefined : { kind: 'signs', message };
}

/** Refuses signs that no name or title has; what is stored already may have them. */
export function onlySigns(
  path: SchemaPath<string>,
  kind: keyof typeof kinds,
  stored: () => string = () => '',
): void {
  validate(path, ({ value }) => (value() === stored() ? undefined : signFault(value(), kind)));
}
