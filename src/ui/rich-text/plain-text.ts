/** What a formatted text says. */
export function plainText(html = ''): string {
  return new DOMParser().parseFromString(html, 'text/html').body.textContent.trim();
}
