import { isOn } from '#protocol/is-on';
import { rowsOf, type SettingGroups } from '#protocol/tenant-settings/settings';
import { withYear } from '#protocol/with-year';

/**
 * The sign-in form, drawn by the build (`tools/draw-sign-in.ts`). It can be typed into long before
 * the app's code has arrived, which then takes over what was typed.
 */

/** The tenant's settings whose values take the place of their names in the drawn page. */
const filled = [
  'brLandingPageBackground',
  'brTopLeftLogo',
  'txtCopyright',
  'txtForgotPasswordTitle',
  'txtLoginUsernameText',
  'txtLoginUsernameWatermarkText',
  'txtProjectTitle',
  'txtTopRightText',
] as const;
/** Texts without which the drawn form can't show. */
const needed = ['txtLoginUsernameText', 'txtLoginUsernameWatermarkText'] as const;
const usualTitle = 'FORGOTPASSWORD';
/**
 * Settings with the values that the drawn page suits. Tenants with others have more on their
 * sign-in page, or another one.
 */
const plain: Readonly<Record<string, RegExp>> = {
  chkSocialSignIn: /^$/,
  rbtADFSSSO: /^(no)?$/i,
  rbtBusinessModel: /^(b2b|both)?$/i,
  rbtIsDomainDropdown: /^(no)?$/i,
  rbtIsMPIN: /^(no)?$/i,
  rbtIsNewSignup: /^(no)?$/i,
  rbtLoginTopBar: /^(?!no$)/i,
  rbtPoweredByCorvaneInfo: /^no$/i,
};

/**
 * Loads the tenant's stylesheets before the app asks for them. Resolves when all styles are there.
 */
export async function loadTheme(domainID: string | number): Promise<void> {
  const folder = `./assets/${domainID}/CSS/custom/`;
  const links = ['style.css', 'responsive.css'].map((name) => {
    const link = document.createElement('link');
    link.setAttribute('domaincss', 'yes');
    return Object.assign(link, { rel: 'stylesheet', href: folder + name });
  });
  document.head.append(...links);
  const all = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')];
  const isLate = ({ sheet }: HTMLLinkElement) => !sheet;
  await Promise.all(
    all
      .filter(isLate)
      .map(
        (link) => new Promise((end) => ['load', 'error'].map((o) => link.addEventListener(o, end))),
      ),
  );
}

/**
 * Shows the form with the tenant's texts and pictures, unless its sign-in page needs more than
 * that.
 */
export function drawSignIn(groups: SettingGroups): void {
  const value = (key: string) => rowsOf(groups, key)[0]?.SwitchValue ?? '';
  const template = document.querySelector<HTMLTemplateElement>('template#drawn-sign-in');
  const isPlain = Object.entries(plain).every(([key, rule]) => rule.test(value(key)));
  const root = document.querySelector('app-root');
  if (!template || !root || root.childElementCount || !isPlain) return;
  if (needed.some((key) => !value(key))) return;
  // "FORGOTPASSWORD" is a key. The build has put its text into the page, since texts arrive later.
  const title = value('txtForgotPasswordTitle') || usualTitle;
  if (title !== usualTitle && /^[A-Z_]+$/.test(title)) return;
  const values: Readonly<Record<string, string>> = {
    ...Object.fromEntries(filled.map((key) => [key, value(key)])),
    txtCopyright: withYear(value('txtCopyright')),
    txtForgotPasswordTitle: title === usualTitle ? (template.dataset['title'] ?? '') : title,
  };
  const page = document.createElement('div');
  page.id = 'drawn';
  page.append(template.content.cloneNode(true));
  fill(page, values);
  if (!isOn(value('rbtSignUp'))) page.querySelector('.middle > button')?.remove();
  const titles = [page.querySelector('h1')?.textContent, values['txtProjectTitle']];
  document.title = titles.filter(Boolean).join(' – '); // as the app will have it
  root.after(page);
  page.querySelector('input')?.focus();
  handOver(page, root);
}

function fill(page: Element, values: Readonly<Record<string, string>>): void {
  const told = (text: string) => text.replace(/\{(\w+)\}/g, (_, key: string) => values[key] ?? '');
  const all = document.createTreeWalker(page, NodeFilter.SHOW_TEXT);
  while (all.nextNode()) all.currentNode.textContent = told(all.currentNode.textContent ?? '');
  for (const element of page.querySelectorAll('*')) {
    for (const { name, value } of [...element.attributes]) {
      if (value.includes('{')) element.setAttribute(name.replace('data-', ''), told(value));
    }
    if (element.getAttribute('src') === '') element.remove();
  }
}

const controls = 'input, button';

/**
 * Waits for the app's own form, which takes the drawn one's place: fills in what was typed, and
 * presses the button that was pressed last.
 */
function handOver(page: HTMLElement, root: Element): void {
  const drawn = [...page.querySelectorAll<HTMLElement>(controls)];
  let pressed = -1;
  page.addEventListener('click', ({ target }) => {
    const button = (target as Element).closest('button');
    if (button) pressed = drawn.indexOf(button);
  });
  page.addEventListener('submit', (event) => event.preventDefault());
  const watch = new MutationObserver(() => {
    const form = root.querySelector('form');
    const loader = document.getElementById('mainloader');
    const isOver = loader?.classList.contains('gone'); // another page shows
    if (!form && !isOver) return;
    watch.disconnect();
    const own = [...root.querySelectorAll<HTMLElement>(controls)];
    for (const [i, one] of drawn.entries()) take(one, own[i]);
    const focused = drawn.indexOf(document.activeElement as HTMLElement);
    if (loader) loader.style.transition = 'none'; // else it would show once more, fading
    loader?.classList.add('gone');
    page.remove();
    own[focused]?.focus();
    own[pressed]?.click();
  });
  watch.observe(document.body, { attributes: true, childList: true, subtree: true });
}

function take(drawn: HTMLElement, own: HTMLElement | undefined): void {
  if (!(drawn instanceof HTMLInputElement) || !(own instanceof HTMLInputElement)) return;
  if (drawn.checked !== own.checked) own.click();
  if (!drawn.value || drawn.type === 'checkbox') return;
  own.value = drawn.value;
  own.dispatchEvent(new Event('input', { bubbles: true }));
}
