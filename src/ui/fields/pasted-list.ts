import { Directive } from '@angular/core';
import type { Editor } from '../rich-text/rich-text';

/**
 * A field for texts with commas between them. A column copied from a spreadsheet, and addresses as
 * mail programs copy them, get the commas when they are pasted: browsers would make one text of a
 * column, with blanks.
 */
@Directive({ selector: 'input[appPastedList]', host: { '(paste)': 'take($event)' } })
export class PastedList {
  protected take(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text/plain') ?? '';
    if (!/[\t\n\r;]/.test(text)) return;
    event.preventDefault();
    const list = text.split(/[\t\n\r;,]/).flatMap((one) => one.trim() || []);
    const editor: Editor = document; // by this command, the browser can take the text back
    editor.execCommand('insertText', false, list.join());
  }
}
