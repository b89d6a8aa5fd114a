import { required, type SchemaPath, validate } from '@angular/forms/signals';

/** Marks a field as needed; blanks alone don't fill it. Not for passwords, which may begin with one. */
export function needed(field: SchemaPath<string>, message = 'FIELD_MISSING'): void {
  required(field, { message });
  validate(field, ({ value }) =>
    value() && !value().trim() ? { kind: 'blank', message } : undefined,
  );
}
