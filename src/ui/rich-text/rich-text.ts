import {
  booleanAttribute,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { FormField, type FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FormRow } from '../form-row/form-row';
import { isLeft } from '../form-row/is-left';
import {
  asComments,
  type Content,
  contentOf,
  dropHalves,
  halvesIn,
  keepComments,
} from './keep-comments';
import { isBlankIn } from './plain-text';
import { isTakenBack, seenPart } from './taken-back';
import { type TextTool, toolLooks, usualTools } from './text-tools';

/** The outdated editing commands of browsers, which have no others yet. */
export interface Editor {
  execCommand(command: string, showsDialog?: boolean, value?: string): boolean;
}

/** Typed text in the look of the page; whole documents bring a look of their own. */
function lookWith(placeholder: string): string {
  const hint = JSON.stringify(placeholder).replaceAll('<', '\\3c ');
  return `<style>body { margin: 12px; font: 14px/20px system-ui, sans-serif }
    body:empty::before { content: ${hint}; color: #666 }</style>`;
}
/**
 * For each field the texts that its editors have shown, the latest last, and the visible part of
 * each. By that an edit that was taken back is recognised.
 */
const starts = new WeakMap<object, Map<string, string>>();
const table = `<table border="1">${'<tr><td><br></td><td><br></td></tr>'.repeat(2)}</table>`;

/** Edits HTML in a frame that runs no script. It stays to the letter until somebody edits it. */
@Component({
  selector: 'app-rich-text',
  templateUrl: './rich-text.html',
  styleUrl: './rich-text.css',
  imports: [NzIconModule, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: {
    '[attr.id]': 'null',
    '(focusout)': 'isLeft($event) && touch.emit()',
    '(keydown)': 'walk($event)',
  },
})
export class RichText implements FormValueControl<string> {
  private readonly alerts = inject(AlertService);
  private readonly bound = inject(FormField, { self: true, optional: true });
  private readonly questions = inject(ConfirmDialogService);
  private readonly row = inject(FormRow, { optional: true });
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');
  private readonly source = viewChild<ElementRef<HTMLTextAreaElement>>('source');

  readonly id = input.required<string>();
  /** What screen readers call the text; the label of its row unless given. */
  readonly label = input('');
  /** What an empty text says. */
  readonly placeholder = input('');
  readonly tools = input(usualTools);
  /** Whether what is pasted loses its look. */
  readonly plainPaste = input(false, { transform: booleanAttribute });
  /** Whether links to other sites open in a window of their own. */
  readonly newWindows = input(false, { transform: booleanAttribute });
  readonly readonly = input(false);
  readonly value = model.required<string>();
  readonly touch = output();

  protected readonly isLeft = isLeft;
  protected readonly title = computed(() => this.label() || this.row?.label() || '');
  protected readonly looks = toolLooks;
  protected readonly asSource = signal(false);
  /** Whether somebody writes in the frame. */
  protected readonly hasFocus = signal(false);
  /** The toolbar is one stop for Tab: the tool that was used last. */
  protected readonly stop = linkedSignal<TextTool | 'source'>(() => this.tools()[0] ?? 'source');
  /** What the frame holds; only another text is put into it. */
  private shown: string | undefined;
  /** Whether that was a whole document; it stays one while it is written anew. */
  private isDocument = false;
  /** The halves of conditions that it came with: their other ones may stand in another field. */
  private halves: ReadonlySet<string> = new Set();
  /** Whether the editor got the focus before its frame had loaded, so that it takes it then. */
  private isAwaited = false;
  /** What the page held before the next edit. */
  private content?: Content;
  private readonly watch = new MutationObserver(() => {
    const now = contentOf(this.page);
    this.content = this.content ? keepComments(this.content, now) : now;
    this.watch.takeRecords(); // what it has put back is no edit
    this.read();
  });

  constructor() {
    effect(() => {
      const html = this.value();
      if (this.asSource() || html === this.shown) return;
      this.shown = html;
      this.isDocument = isWhole(html);
      const text = asComments(html);
      const source = this.isDocument
        ? text
        : `<!DOCTYPE html>${lookWith(this.placeholder())}<body dir="auto">${text}`;
      this.watch.disconnect(); // until the frame has it, spelling aids may still change the last text
      this.frame().nativeElement.srcdoc = source;
      const page = new DOMParser().parseFromString(source, 'text/html');
      this.halves = new Set(halvesIn(page).map(({ data }) => data));
      this.starts.delete(html);
      this.starts.set(html, seenPart(this.written(page)));
    });
  }

  private get page(): Document {
    return this.frame().nativeElement.contentDocument as Document;
  }

  /** The field outlives its editors, of which each language may open another one. */
  private get starts(): Map<string, string> {
    const field = this.bound?.state() ?? this;
    const known = starts.get(field) ?? new Map<string, string>();
    starts.set(field, known);
    return known;
  }

  focus(): void {
    const source = this.source();
    if (source) {
      source.nativeElement.focus();
      return;
    }
    this.isAwaited = !this.page.body.hasAttribute('contenteditable');
    this.page.body.focus();
  }

  /** Writes a text where the cursor is. */
  insertText(text: string): void {
    this.run('insertText', text);
  }

  protected walk(event: KeyboardEvent): void {
    const { key, target } = event;
    const step = { ArrowRight: 1, ArrowLeft: -1 }[key];
    const bar = (target as HTMLElement).closest('[role=toolbar]');
    if (!bar || !/^Arrow/.test(key)) return;
    if (!step && target instanceof HTMLSelectElement) {
      if (!('showPicker' in target)) return; // there, the key itself opens it
      target.showPicker();
    }
    event.preventDefault(); // a closed drop-down would change the text at once
    if (!step) return;
    const stops = [...bar.querySelectorAll<HTMLElement>(':is(button, input, select):enabled')];
    const next = stops.indexOf(target as HTMLElement) + (bar.matches('[dir=rtl] *') ? -step : step);
    stops[(next + stops.length) % stops.length]?.focus();
  }

  protected use(tool: TextTool, value = ''): void {
    if (tool === 'createLink') void this.link();
    else if (tool === 'insertImage') void this.askAddress(tool, 'PICTURE_ADDRESS');
    else if (tool === 'insertSmiley') this.insertText(value);
    else if (tool === 'pasteText') void this.pasteText();
    else if (tool === 'insertTable') this.run('insertHTML', table);
    else this.run(tool, value);
  }

  protected prepare(): void {
    if (this.shown === undefined) return; // browsers open an empty page first
    // Not the page's design mode, which takes Tab for itself and never lets the keyboard out.
    if (!this.readonly()) this.page.body.setAttribute('contenteditable', 'true');
    // Not an event listener: some browsers call none in a frame without scripts.
    const all = { attributes: true, characterData: true, childList: true, subtree: true };
    this.watch.observe(this.page, all);
    this.content = contentOf(this.page);
    // Where these aren't called, the cursor alone shows the focus.
    this.page.addEventListener('focusin', () => this.hasFocus.set(true));
    this.page.addEventListener('focusout', () => this.hasFocus.set(false));
    this.page.addEventListener('keyup', ({ key }) => {
      if (key === 'Tab') this.frame().nativeElement.scrollIntoView({ block: 'nearest' });
    });
    // Where it isn't called, the toolbar's own paste does the same.
    this.page.addEventListener('paste', (event) => {
      if (!this.plainPaste()) return;
      event.preventDefault();
      this.insertText(event.clipboardData?.getData('text/plain') ?? '');
    });
    if (this.isAwaited) this.focus();
  }

  private async link(): Promise<void> {
    const address = await this.askAddress('createLink', 'LINK_ADDRESS');
    if (!this.newWindows() || !/^https?:/i.test(address)) return;
    for (const link of this.page.querySelectorAll('a')) {
      if (link.getAttribute('href') === address) link.target = '_blank';
    }
  }

  /** Runs the tool with an address, or with the key that mails have for one. */
  private async askAddress(tool: TextTool, reason: string): Promise<string> {
    let address = '';
    const act = (typed: string) => {
      address = /^(https?:|mailto:|\{)/i.test(typed) ? typed : `https://${typed}`;
      return Promise.resolve(Boolean(typed));
    };
    const options = { reason, button: 'INSERT', act };
    const isGiven = await this.questions.confirm(`TOOL_${tool}`, options);
    if (!isGiven) return '';
    this.run(tool, address);
    return address;
  }

  private async pasteText(): Promise<void> {
    try {
      this.insertText(await navigator.clipboard.readText());
    } catch {
      this.alerts.error('PASTE_REFUSED');
    }
  }

  private run(command: string, value?: string): void {
    const editor: Editor = this.page;
    this.focus();
    // A list made inside a <p> falls apart when it is read again.
    if (/List$/.test(command)) editor.execCommand('formatBlock', false, 'div');
    editor.execCommand(command, false, value);
  }

  private written(page: Document): string {
    if (isBlankIn(page.body)) return '';
    const copy = page.cloneNode(true) as Document;
    copy.body.removeAttribute('contenteditable');
    dropHalves(copy, this.halves);
    if (!this.isDocument) return copy.body.innerHTML;
    const { childNodes, documentElement: whole } = copy; // comments may stand around it
    const write = (part: Node) =>
      part === whole ? whole.outerHTML : new XMLSerializer().serializeToString(part);
    return [...childNodes].map(write).join('');
  }

  private read(): void {
    if (this.asSource()) {
      this.shown = undefined; // Safari's Undo and spelling aids change the frame behind the source
      return;
    }
    const written = this.written(this.page);
    const seen = seenPart(written);
    // If the user has taken back all that he has written, the text is the stored one again, to the
    // letter. An older text may look empty, too.
    const starts = [...this.starts].slice(written ? 0 : -1);
    const start = starts.findLast(([, before]) => isTakenBack(before, seen));
    this.shown = start?.[0] ?? written;
    // Forms hear nothing from inside a frame, and look at their values before these change.
    this.frame().nativeElement.dispatchEvent(new Event('input', { bubbles: true }));
    this.value.set(this.shown);
  }
}

/** Mails are often whole documents. */
function isWhole(html: string): boolean {
  return /<(!doctype|html|head|body)\b/i.test(html);
}
