import { decoded } from '#protocol/decoded';

declare const LAUNCH_TEXTS: Readonly<Record<string, Readonly<Record<string, string>>>>;

/** The part of the window's address behind "#": the app's language, then the course's name. */
function hashOfWindow(): string {
  try {
    return window.parent.location.hash.slice(1);
  } catch {
    return '';
  }
}

const [language = '', ...name] = hashOfWindow().split('/');
const texts = LAUNCH_TEXTS[language] ?? {};

/** An English text in the learner's language. */
export const say = (text: string): string => texts[text] ?? text;

/** Translates what the page itself has written. */
export function translatePage(): void {
  document.title = decoded(name.join('/')) || say('Course');
  if (!(language in LAUNCH_TEXTS)) return;
  const { documentElement: page } = document;
  page.lang = language;
  page.dir = ['ar', 'he'].includes(language) ? 'rtl' : 'ltr';
  const words = document.getElementById('waiting')?.lastChild;
  if (words) words.textContent = say('Please Wait...');
}
