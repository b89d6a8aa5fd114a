/*
 * Shows the editor in a form and checks the HTML that the field ends up with. The tests change
 * nodes in the frame's document directly, as a browser would, and the editor's mutation observer
 * writes the result back to the field. That happens later, so the tests poll for the value or wait
 * for a timeout. jsdom doesn't load the frame's text, so a test that sets another one has to call
 * `load` before it edits that text.
 */
import { Component, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TestClient } from '#testing/test-client';
import { FormRow } from '../form-row/form-row';
import { RichText } from './rich-text';
import { isTakenBack, seenPart } from './taken-back';

@Component({
  template: `
    <app-form-row for="answer" label="Answer" [field]="form.answer">
      <app-rich-text id="answer" [formField]="form.answer" [plainPaste]="isPlain()" />
    </app-form-row>
  `,
  imports: [FormField, FormRow, RichText],
})
class Page {
  readonly isPlain = signal(false);
  /**
   * The parser writes this break back as `<br>`, so the slash tells the stored text from one that
   * was read out of the frame.
   */
  readonly form = form(signal({ answer: '<p>Stored<br/></p>' }));
}

/**
 * `body` is a function because each load puts new nodes into the frame's document: a body fetched
 * before a load is no longer the one shown.
 */
async function openPage() {
  const client = new TestClient({ user: 'admin' });
  const shown = await client.show(Page);
  const { answer } = shown.form;
  const frame = client.element().querySelector('iframe') as HTMLIFrameElement;
  const page = () => frame.contentDocument as Document;
  /** The browser does it; jsdom doesn't. */
  const load = async () => {
    // The effect that writes `srcdoc` has to run first, or the previous text would be parsed
    // again.
    await client.settle();
    const written = new DOMParser().parseFromString(frame.srcdoc, 'text/html');
    page().replaceChildren();
    // Appending moves a node out of the parsed document, whose `childNodes` is live, so the loop
    // runs over a copy. The doctype and comments outside the html element come along, too.
    for (const node of [...written.childNodes]) page().append(node);
    frame.dispatchEvent(new Event('load'));
  };
  await load();
  return { client, answer, isPlain: shown.isPlain, body: () => page().body, frame, load };
}

it('keeps a text to the letter until somebody edits it', async () => {
  const { answer, body, client, frame, load } = await openPage();
  expect(frame.title).toBe('Answer');
  expect(answer().value()).toBe('<p>Stored<br/></p>');

  body().append('!');
  await expect.poll(() => answer().value()).toBe('<p>Stored<br></p>!');
  body().lastChild?.remove();
  await expect.poll(() => answer().value()).toBe('<p>Stored<br/></p>');

  answer().value.set('<p>&nbsp;</p>');
  await client.settle();
  answer().value.set('<p>Another</p>');
  await client.settle();
  // The effect has disconnected the observer by now. If this change were read, the frame's old
  // text would overwrite the new value.
  body().setAttribute('data-checked', ''); // by an extension, before the frame has the other text
  await client.settle();
  expect(answer().value()).toBe('<p>Another</p>');

  await load();
  // A blank page is compared only with the latest start, "Another". Compared with all of them, it
  // would match the older `<p>&nbsp;</p>` and bring that back instead of an empty value.
  body().innerHTML = '<p>\u00a0</p>';
  await expect.poll(() => answer().value()).toBe(''); // not the empty text before the last
});

it.each([
  ['<br>', true],
  ['<style>p { margin: 0 }</style><p>\u00a0 </p><p><br></p>', true],
  ['<p><img src="/a.png"></p>', false],
  ['<hr>', false],
])('takes %s for an emptied text: %s', async (left, isEmpty) => {
  const { answer, body } = await openPage();
  body().innerHTML = left;
  // The stored text stays in the field until the observer has run, so this waits for it to go
  // before the value is judged.
  await expect.poll(() => answer().value()).not.toContain('Stored');
  expect(answer().value() === '').toBe(isEmpty);
});

// What Chromium makes of the first text.
it.each([
  ['a word behind a table', '<table></table>\n\n', '<table></table><br>', true],
  ['an empty line there', '<table></table>\n\n', '<table></table><br>\n\n', false],
  ['an empty line at the end', '<table></table>', '<table></table><br>', false],
  ['an empty line before a table', '\n<table></table>', '\n<br><table></table>', false],
  ['an empty line deleted', '<p>a</p><br><p>b</p>', '<p>a</p><p>b</p>', false],
  ['a word in an empty cell', '<td></td> <td><br></td>', '<td><br></td> <td><br></td>', true],
  ['two lines in an empty cell', '<td></td>', '<td><br><br></td>', false],
  ['a word behind a comment', '<!-- a -->\n<p>b</p>', '<p>b</p>', true],
  ['a word before a bold one', '<p>\n a <b>b</b>\n</p>', '<p>a&nbsp;<b>b</b></p>', true],
  ['a space at the end', '<p>a </p>', '<p>a&nbsp;</p>', false],
  ['a space after a break', 'a<br>\n b', 'a<br>&nbsp;b', false],
  ['a space that holds words together', '<p>a b</p>', '<p>a&nbsp;b</p>', false],
  ['a line in a text that keeps its lines', '<pre>a\n</pre>', '<pre>a\n\n</pre>', false],
])('knows whether %s was taken back', (_, start, now, isBack) => {
  // The recorded start comes first and the present text second, the order in which the editor
  // compares them.
  expect(isTakenBack(seenPart(start), seenPart(now))).toBe(isBack);
});

it('keeps what stands around the text of a mail', async () => {
  const { answer, body, load } = await openPage();
  const head = '<!--a--><!DOCTYPE html><!--b--><html><head><style>p { color: red }</style></head>';
  const end = '</body></html><!--c-->';
  answer().value.set(`${head}<body><p>Hello</p>${end}`);
  await load();
  // The doctype makes this a whole document, so each child of the document node is written in
  // turn. Writing the body alone would lose the three comments and the style.
  body().querySelector('p')?.append(' you');
  await expect.poll(() => answer().value()).toBe(`${head}<body><p>Hello you</p>${end}`);

  body().innerHTML = '<p><br></p>';
  await expect.poll(() => answer().value()).toBe('');
  // The emptied value equals what the editor has noted as shown, so its effect returns early and
  // the text still counts as a whole document. That is why the head and the outer comments come
  // back.
  body().innerHTML = '<p>Anew</p>';
  await expect.poll(() => answer().value()).toBe(`${head}<body><p>Anew</p>${end}`);
});

it.each([
  [
    'joins paragraphs',
    '<p>One</p>\n<!--[if mso]>a<![endif]--><!--b-->\n<p>Two</p><p>Three</p>',
    ([first, ...dropped]: readonly ChildNode[]) => {
      // This drops both comments and the second paragraph. The words without spaces are
      // "OneTwoThree" before and after, so both comments belong at 3. The last text that starts
      // before 3 is "One", and they go behind the paragraph that holds it.
      for (const node of dropped.slice(0, -1)) node.remove();
      first?.appendChild(new Text('Two'));
    },
    '<p>OneTwo</p><!--[if mso]>a<![endif]--><!--b--><p>Three</p>',
  ],
  [
    'deletes a paragraph between them',
    '<p>One</p><!--a--><p>Two</p><!--b--><p>Three</p>',
    ([, start, paragraph, end]: readonly ChildNode[]) => {
      // "OneTwoThree" becomes "OneThree": four letters agree at the start, as "Two" and "Three"
      // share a T, and five at the end. The first comment, at 3, is placed by the start. The
      // second, at 6, is placed by the end: 6 + 8 - 11 = 3. It follows the first because comments
      // already placed count as standing before it.
      for (const node of [start, end, paragraph]) node?.remove();
    },
    '<p>One</p><!--a--><!--b--><p>Three</p>',
  ],
  [
    'deletes a letter beside one',
    'Press <!--a--><b>Open</b>',
    ([, comment, word]: readonly ChildNode[]) => {
      comment?.remove();
      word?.firstChild?.replaceWith('pen');
    },
    'Press <!--a--><b>pen</b>',
  ],
  [
    'joins a paragraph that has one',
    '<p>One</p><p>Press <!--a--><b>Open</b></p>',
    ([first, second]: readonly ChildNode[]) => {
      // The comment's own paragraph leaves the page here, so the comment goes into the element
      // that now holds the words before it, "Press".
      second?.remove();
      first?.appendChild(new Text('Press '));
      first?.appendChild(second?.lastChild as Node);
    },
    '<p>OnePress <!--a--><b>Open</b></p>',
  ],
  [
    'makes a title of a paragraph, with a copy of it',
    '<p>Press <!--a--><b>Open</b></p>',
    ([paragraph]: readonly ChildNode[]) => {
      const title = document.createElement('h2');
      // The clone holds another comment node with the same text. That copy is taken for the
      // original, which would otherwise be put in a second time.
      title.append(...(paragraph?.cloneNode(true).childNodes ?? []));
      paragraph?.replaceWith(title);
    },
    '<h2>Press <!--a--><b>Open</b></h2>',
  ],
  [
    'deletes the first paragraph',
    '<!--a-->\n<!--b--><p>One</p><!--c--><p>Two</p>',
    ([, , start, paragraph]: readonly ChildNode[]) => {
      // Only the end, "Two", agrees. The dropped comment stood at 0, where the agreeing start also
      // ends, so it returns to the front, right behind the first comment and before the line
      // break.
      for (const node of [start, paragraph]) node?.remove();
    },
    '<!--a--><!--b-->\n<!--c--><p>Two</p>',
  ],
  [
    'empties a button, to write it anew',
    '<p>One</p><div><!--a--><b>Open</b><!--b--></div><p>Two</p>',
    ([, button]: readonly ChildNode[]) => {
      // All words of the button are gone, but the button is still in the page, so its comment
      // returns to it. In a removed element it would be let go.
      button?.firstChild?.remove();
      button?.firstChild?.replaceWith(document.createElement('br'));
    },
    '<p>One</p><div><!--a--><br><!--b--></div><p>Two</p>',
  ],
])('keeps the comments that browsers drop where somebody %s', async (_, text, edit, now) => {
  const { answer, body, load } = await openPage();
  answer().value.set(text);
  await load();
  edit([...body().childNodes]);
  await expect.poll(() => answer().value()).toBe(now);
});

it('keeps a comment between its words where Firefox undoes that paragraphs were joined', async () => {
  const { answer, body, load } = await openPage();
  answer().value.set('<p>One</p><!--a--><p>Two</p>');
  await load();
  const [first, comment, second] = [...body().childNodes];
  const words = second?.firstChild as Text;
  first?.appendChild(words);
  second?.remove();
  await expect.poll(() => answer().value()).toBe('<p>OneTwo</p><!--a-->');
  // After the join the comment stood behind both words in the page, but was still noted at 3,
  // between "One" and "Two". That is how it finds its way back, though the paragraph is now put
  // before it.
  second?.appendChild(words);
  comment?.before(second as Node);
  // Lets the observer handle the undoing by itself, before the next edit.
  await new Promise((done) => setTimeout(done));
  words.data += '!';
  await expect.poll(() => answer().value()).toBe('<p>One</p><!--a--><p>Two!</p>');
});

it('lets comments go where somebody deletes the text around them, until that is undone', async () => {
  const { answer, body, load } = await openPage();
  const text = '<p>One</p><!--[if mso]>Old offer<![endif]--><p>Two</p>';
  answer().value.set(text);
  await load();
  const nodes = [...body().childNodes];
  // No event tells of the edit: some browsers call no listeners in a frame without scripts.
  const edit = async (...now: (Node | string)[]) => {
    body().replaceChildren(...now);
    await new Promise((done) => setTimeout(done));
    return answer().value();
  };
  // "New" shares no letter with "OneTwo" at the start or the end, so the whole text counts as
  // replaced and the comment goes.
  expect(await edit('New')).toBe('New');
  expect(await edit(...nodes)).toBe(text);
  expect(await edit('New')).toBe('New');
  expect(await edit(...nodes)).toBe(text);
  // All six letters are the same, so the comment returns. One text node now holds them, and the
  // comment can only stand behind it.
  expect(await edit('OneTwo')).toContain('Old offer');
  expect(await edit(new Image())).toBe('<img>');
});

it('lets comments go with an emptied table, and come back with it', async () => {
  const { answer, body, load } = await openPage();
  const text =
    '<p>One</p><table><tbody><tr><td><!--a--><b>Open</b></td></tr></tbody></table><p>Two</p>';
  answer().value.set(text);
  await load();
  const table = body().children[1] as HTMLElement;
  // The cell lost all its words and left the page, so its comment goes with it. Putting the same
  // table back brings the same comment node.
  table.remove();
  await expect.poll(() => answer().value()).toBe('<p>One</p><p>Two</p>');
  body().firstChild?.after(table);
  await expect.poll(() => answer().value()).toBe(text);
});

it('keeps comments around a paragraph that is dragged elsewhere until that is undone', async () => {
  const { answer, body, load } = await openPage();
  answer().value.set('<p>One</p><!--a--><p>Two</p><!--b--><p>Three</p>');
  await load();
  const two = body().children[1] as HTMLElement;
  // The words change but their number doesn't, which counts as dragging: comments then stay where
  // the browser left them.
  body().append(two);
  await expect
    .poll(() => answer().value())
    .toBe('<p>One</p><!--a--><!--b--><p>Three</p><p>Two</p>');
  body().childNodes[1]?.after(two);
  await new Promise((done) => setTimeout(done));
  two.append('!');
  await expect
    .poll(() => answer().value())
    .toBe('<p>One</p><!--a--><p>Two!</p><!--b--><p>Three</p>');
});

const opening = '<!--[if mso]><table><tr><td><img><v:fill/><![endif]-->';
/**
 * Ends one cell and begins another, so it needs a partner on both sides. Without the closing
 * comment, the opening one and the second column go first. Only then does the first column lack
 * its partner, which is why halves are dropped in rounds.
 */
const column = '<!--[if mso]></td><td><![endif]-->';
const closing = '<!--[if mso]></td></tr></table><![endif]-->';

// The number says how many nodes of the body are left, comments included. A half that the stored
// text came with stays, while one that the deletion makes goes.
it.each([
  ['<!--[if !mso]><!--><p>One</p><!--<![endif]--><p>Two</p>', 2, '<p>New</p>'],
  // The second half may stand in another field.
  ['<!--[if !mso]><!--><p>One</p>', 2, '<!--[if !mso]><!--><p>New</p>'],
  [`${opening}<p>One</p>${closing}<p>Two</p>`, 2, '<p>New</p>'],
  [`${opening}<p>One</p>${closing}<p>Two</p>`, 3, `${opening}<p>New</p>${closing}`],
  [`${opening}<p>One</p>${column}<b>a</b>${column}<p>Two</p>${closing}`, 5, '<p>New</p><b>a</b>'],
  ['<![if !mso]><p>One</p><![endif]><p>Two</p>', 2, '<p>New</p>'],
  [
    '<!--[if !mso]><!--><html><!--<![endif]--><head></head><body><p>One</p></body></html>',
    1,
    '<!--[if !mso]><!--><html><!--<![endif]--><head></head><body><p>New</p></body></html>',
  ],
  [
    '<![if !mso]><p>One</p><![endif]><!--[if mso]><![if !x]>a<![endif]><![endif]--><p>Two</p>',
    4,
    '<!--[if !mso]><!--><p>New</p><!--<![endif]--><!--[if mso]><![if !x]>a<![endif]><![endif]-->',
  ],
])('leaves mail programs no half of a condition: %s, %i nodes', async (text, left, written) => {
  const { answer, body, load } = await openPage();
  answer().value.set(text);
  await load();
  body().firstElementChild?.replaceChildren('New'); // browsers leave what stands before it
  while (body().childNodes.length > left) body().lastChild?.remove();
  await expect.poll(() => answer().value()).toBe(written);
});

it('knows a text with half a condition again when an edit is taken back', async () => {
  const { answer, body, load } = await openPage();
  const text = '<!--[if !mso]><!--><pre>One<br/></pre>';
  answer().value.set(text);
  await load();
  body().append('!');
  await expect.poll(() => answer().value()).toBe('<!--[if !mso]><!--><pre>One<br></pre>!');
  // The recorded start was written with the same set of own halves, so both texts contain the half
  // and can match.
  body().lastChild?.remove();
  await expect.poll(() => answer().value()).toBe(text);
});

it('shows the source, and what was changed there', async () => {
  const { client, answer, body, frame, load } = await openPage();
  const toggle = async () => {
    client.element().querySelector<HTMLElement>('[aria-label="HTML source"]')?.click();
    await client.settle();
  };
  await toggle();
  answer().focusBoundControl(); // as a refused form does
  expect(document.activeElement?.tagName).toBe('TEXTAREA');
  await client.fill('textarea', '<p>New</p>');
  // While the source is open, a change in the frame is not read into the value. It only makes the
  // editor forget what the frame holds.
  body().setAttribute('data-checked', ''); // by an extension of the browser
  await client.settle();
  await toggle();
  expect(answer().value()).toBe('<p>New</p>');
  await load();
  expect(body().textContent).toBe('New');

  await toggle();
  // Emptied to show that the frame is written again: the value is the same as before, but the
  // editor no longer takes the frame to hold it.
  frame.srcdoc = '';
  body().textContent = 'Stored'; // Safari's Undo in the source reaches the hidden text
  await client.settle();
  await toggle();
  expect(frame.srcdoc).toContain('<p>New</p>');
});

it('takes only the words of what is pasted into a plain text', async () => {
  const { body, client, frame, isPlain } = await openPage();
  const run = vi.fn<(...command: unknown[]) => boolean>();
  Object.assign(frame.contentDocument as Document, { execCommand: run });
  const paste = () => {
    const event = new Event('paste', { cancelable: true, bubbles: true });
    // Answers differently for each type, so that inserting anything but the plain text would show.
    const clipboardData = { getData: (type: string) => (type === 'text/plain' ? 'Hello' : '<b>') };
    body().dispatchEvent(Object.assign(event, { clipboardData }));
    return event.defaultPrevented;
  };
  expect(paste()).toBe(false);
  // The listener asks for this setting at each paste, so the frame needs no new load.
  isPlain.set(true);
  await client.settle();
  expect(paste()).toBe(true);
  expect(run).toHaveBeenCalledWith('insertText', false, 'Hello');
});
