/** What a formatted text says. */
export function plainText(html = ''): string {
  return new DOMParser().parseFromString(html, 'text/html').body.textContent.trim();
}

/** Whether a formatted text shows nothing: it may consist of empty tags. */
export function isBlank(html = ''): boolean {
  return isBlankIn(new DOMParser().parseFromString(html, 'text/html').body);
}

/** Browsers leave paragraphs, breaks and styles behind when everything is deleted. */
export function isBlankIn(body: HTMLElement): boolean {
  if (body.querySelector('img, table, hr, svg, video, audio, iframe, object, embed, input')) {
    return false;
  }
  const words = body.cloneNode(true) as HTMLElement;
  for (const unseen of words.querySelectorAll('style, script, title')) unseen.remove();
  return !words.textContent.trim();
}
