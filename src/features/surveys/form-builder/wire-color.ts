/**
 * A stored colour, such as "rgb(203,160,160)", as "#cba0a0" for the browser's field; "" for others.
 */
export function pickedColor(stored: string): string {
  if (/^#[\da-f]{6}$/i.test(stored)) return stored.toLowerCase();
  const parts = /^rgba?\(\s*(\d{1,3})[\s,]+(\d{1,3})[\s,]+(\d{1,3})\b/i.exec(stored)?.slice(1);
  const hex = parts?.map((part) => Math.min(255, Number(part)).toString(16).padStart(2, '0'));
  return hex ? `#${hex.join('')}` : '';
}

/** The colour of the browser's field in its stored form. */
export function storedColor(picked: string): string {
  const parts = [1, 3, 5].map((at) => parseInt(picked.slice(at, at + 2), 16));
  return `rgb(${parts.join()})`;
}
