import { Directive } from '@angular/core';
import type { Editor } from '../rich-text/rich-text';

/** The address in "Ada Berg <ada@quay.example>"; "" for a name that a comma has cut off. */
function addressIn(part: string): string {
  const address = /<(?:mailto:)?([^<>]+)>/.exec(part)?.[1] ?? part;
  return address.includes('@') ? address : '';
}

/**
 * A field for texts with commas between them. A column copied from a spreadsheet, and addresses as
 * mail programs copy them, get the commas when they are pasted: browsers would make one text of a
 * column, with blanks. Names beside addresses are left out.
 */
@Directive({ selector: 'input[appPastedList]', host: { '(paste)': 'take($event)' } })
export class PastedList {
  protected take(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text/plain') ?? '';
    const hasNames = /<[^<>]+@[^<>]+>/.test(text);
    if (!hasNames && !/[\t\n\r;]/.test(text)) return;
    event.preventDefault();
    const list = text
      .split(/[\t\n\r;,]/)
      .flatMap((one) => (hasNames ? addressIn(one) : one).trim() || []);
    const editor: Editor = document; // by this command, the browser can take the text back
    editor.execCommand('insertText', false, list.join());
  }
}
