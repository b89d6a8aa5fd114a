/** A colour as browsers' pickers hold it, "#cba0a0", out of "rgb(203,160,160)"; "" for others. */
export function pickedColor(stored: string): string {
  if (/^#[\da-f]{6}$/i.test(stored)) return stored.toLowerCase();
  const parts = /^rgba?\(\s*(\d{1,3})[\s,]+(\d{1,3})[\s,]+(\d{1,3})\b/i.exec(stored)?.slice(1);
  const hex = parts?.map((part) => Math.min(255, Number(part)).toString(16).padStart(2, '0'));
  return hex ? `#${hex.join('')}` : '';
}

/** The colour of a picker as the server stores it. */
export function storedColor(picked: string): string {
  const parts = [1, 3, 5].map((at) => parseInt(picked.slice(at, at + 2), 16));
  return `rgb(${parts.join()})`;
}
