/** What may be typed into a field; what stands in a record may hold more. */
const typed = {
  name: /^[\p{L}\p{M}'’\s]*$/u,
  title: /^[\p{L}\p{M}\d/!@#$&)(+.:,'’\s-]*$/u,
} as const;

/** Keeps out what doesn't belong into a field, and a blank at its start. Listens to `beforeinput`. */
export function keepOut(event: InputEvent, kind: keyof typeof typed): void {
  const { data } = event;
  const { selectionStart } = event.target as HTMLInputElement;
  const isFirstBlank = selectionStart === 0 && /^\s/.test(data ?? '');
  if (data && (isFirstBlank || !typed[kind].test(data))) event.preventDefault();
}
