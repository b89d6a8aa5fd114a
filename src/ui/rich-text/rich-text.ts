import {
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
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FormRow } from '../form-row/form-row';
import { isLeft } from '../form-row/is-left';
import { type TextTool, toolLooks, usualTools } from './text-tools';

/** Browsers have no other way to edit what lies in a frame, so they keep this one. */
interface Editor {
  execCommand(command: string, showsDialog?: boolean, value?: string): boolean;
}

/** Typed text in the look of the page; whole documents bring a look of their own. */
function lookWith(placeholder: string): string {
  const hint = JSON.stringify(placeholder).replaceAll('<', '\\3c ');
  return `<style>body { margin: 12px; font: 14px/20px system-ui, sans-serif }
    body:empty::before { content: ${hint}; color: #666 }</style>`;
}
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
  private readonly questions = inject(ConfirmDialogService);
  private readonly row = inject(FormRow, { optional: true });
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');

  readonly id = input.required<string>();
  /** What screen readers call the text; the label of its row unless given. */
  readonly label = input('');
  /** What an empty text says. */
  readonly placeholder = input('');
  readonly tools = input(usualTools);
  readonly readonly = input(false);
  readonly value = model.required<string>();
  readonly touch = output();

  protected readonly isLeft = isLeft;
  protected readonly title = computed(() => this.label() || this.row?.label() || '');
  protected readonly looks = toolLooks;
  protected readonly asSource = signal(false);
  /** The toolbar is one stop for Tab: the tool that was used last. */
  protected readonly stop = linkedSignal<TextTool | 'source'>(() => this.tools()[0] ?? 'source');
  /** What the frame holds; only another text is put into it. */
  private shown: string | undefined;

  constructor() {
    effect(() => {
      const html = this.value();
      if (html === this.shown || this.asSource()) return;
      this.shown = html;
      this.frame().nativeElement.srcdoc = isWhole(html)
        ? html
        : `<!DOCTYPE html>${lookWith(this.placeholder())}<body dir="auto">${html}`;
    });
  }

  private get page(): Document {
    return this.frame().nativeElement.contentDocument as Document;
  }

  focus(): void {
    this.page.body.focus();
  }

  /** Writes a text where the cursor is. */
  insertText(text: string): void {
    this.run('insertText', text);
  }

  protected walk({ key, target }: KeyboardEvent): void {
    const step = { ArrowRight: 1, ArrowLeft: -1 }[key];
    const bar = (target as HTMLElement).closest('[role=toolbar]');
    if (!step || !bar) return;
    const stops = [...bar.querySelectorAll<HTMLElement>(':is(button, input, select):enabled')];
    const next = stops.indexOf(target as HTMLElement) + (bar.matches('[dir=rtl] *') ? -step : step);
    stops[(next + stops.length) % stops.length]?.focus();
  }

  protected use(tool: TextTool, value?: string): void {
    if (tool === 'createLink') void this.link();
    else if (tool === 'insertTable') this.run('insertHTML', table);
    else this.run(tool, value);
  }

  protected prepare(): void {
    this.page.designMode = this.readonly() ? 'off' : 'on';
    // Not an event listener: some browsers call none in a frame without scripts.
    const watch = { attributes: true, characterData: true, childList: true, subtree: true };
    new MutationObserver(() => this.read()).observe(this.page, watch);
  }

  private async link(): Promise<void> {
    let address = '';
    const act = (typed: string) => {
      address = /^(https?:|mailto:)/i.test(typed) ? typed : `https://${typed}`;
      return Promise.resolve(Boolean(typed));
    };
    const options = { reason: 'LINK_ADDRESS', button: 'INSERT', act };
    const isGiven = await this.questions.confirm('TOOL_createLink', options);
    if (isGiven) this.run('createLink', address);
  }

  private run(command: string, value?: string): void {
    const editor: Editor = this.page;
    this.focus();
    // A list made inside a <p> falls apart when it is read again.
    if (/List$/.test(command)) editor.execCommand('formatBlock', false, 'div');
    editor.execCommand(command, false, value);
  }

  private read(): void {
    const { body, doctype, documentElement } = this.page;
    const isEmpty = body.innerHTML === '<br>';
    const start = doctype ? new XMLSerializer().serializeToString(doctype) : '';
    this.shown = isWhole(this.value())
      ? start + documentElement.outerHTML
      : isEmpty
        ? ''
        : body.innerHTML;
    this.value.set(this.shown);
  }
}

/** Mails are often whole documents. */
function isWhole(html: string): boolean {
  return /<(!doctype|html|head|body)\b/i.test(html);
}
