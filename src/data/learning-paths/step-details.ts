import { withoutNulls } from '#core/without-nulls';

/**
 * The entries within the text of a step's details. The server doesn't escape what stands in a
 * course's description, and maybe in its keywords; what can't be mended goes without it, and all else
 * is no entry.
 */
export function readStepDetails(text: string | null | undefined): readonly unknown[] {
  if (!text || text === '-') return [];
  for (const form of [text, mended(text), withoutAbout(text)]) {
    try {
      return withoutNulls([(JSON.parse(form) as unknown) ?? []].flat());
    } catch {
      // the next form says less
    }
  }
  return [];
}

function mended(text: string): string {
  return text
    .replace(/\r\n?\t?|\n/g, '')
    .replace(/\t/g, ' ')
    .replace(
      /("Description":")(.*?)(","Course_Keyword")/g,
      (_, start: string, about: string, end: string) => start + about.replace(/\\?"/g, '\\"') + end,
    )
    .replace(/\\(["\\/bfnrt]|u[\da-f]{4})?/gi, (all, known) => (known ? all : '\\\\'));
}

function withoutAbout(text: string): string {
  return text
    .replace(/("Description":").*?(","Course_Keyword")/s, '$1$2')
    .replace(/("Course_Keyword":").*("\s*\}\s*\]?\s*)$/s, '$1$2');
}
