/** What a formatted text says. */
export function plainText(html = ''): string {
  return new DOMParser().parseFromString(html, 'text/html').body.textContent.trim();
}

/** Whether a formatted text shows nothing: it may consist of empty tags. */
export function isBlank(html = ''): boolean {
  return !/<(img|table|hr)\b/i.test(html) && !plainText(html);
}
