declare const LAUNCH_TEXTS: Readonly<Record<string, Readonly<Record<string, string>>>>;

/** The language of the page that has opened the window stands behind the address's "#". */
function languageOfWindow(): string {
  try {
    return window.parent.location.hash.slice(1);
  } catch {
    return '';
  }
}

const language = languageOfWindow();
const texts = LAUNCH_TEXTS[language] ?? {};

/** An English text in the learner's language. */
export const say = (text: string): string => texts[text] ?? text;

/** Translates what the page itself has written. */
export function translatePage(): void {
  if (!(language in LAUNCH_TEXTS)) return;
  const { documentElement: page } = document;
  page.lang = language;
  page.dir = ['ar', 'he'].includes(language) ? 'rtl' : 'ltr';
  document.title = say('Course');
  const words = document.getElementById('waiting')?.lastChild;
  if (words) words.textContent = say('Please Wait...');
}
