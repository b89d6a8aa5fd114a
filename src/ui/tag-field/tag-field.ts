import {
  booleanAttribute,
  Component,
  computed,
  input,
  model,
  output,
  ViewEncapsulation,
} from '@angular/core';
import { transformedValue } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/**
 * Several texts, typed one after another. Enter, a comma, or leaving the field ends one; Backspace in
 * the empty field takes the last one back. What doesn't have the `shape` stays in the field and is a
 * fault; what is stored already is only marked.
 */
@Component({
  selector: 'app-tag-field',
  template: `
    <div class="ant-input" (mousedown)="begin($event, words)">
      @for (tag of value(); track tag) {
        <span [class.late]="!fits(tag)">
          {{ tag }}
          <button
            type="button"
            attr.aria-label="{{ 'REMOVE' | translate }}: {{ tag }}"
            (click)="remove(tag)"
          >
            <nz-icon aria-hidden="true" nzType="close" />
          </button>
        </span>
      }
      <input
        #words
        [id]="id()"
        [placeholder]="value().size ? '' : placeholder()"
        (blur)="add(words); touch.emit()"
        (input)="isEnded(words.value) ? add(words) : begun(words.value.trim())"
        (keydown.backspace)="words.value || remove([...value()].at(-1))"
        (keydown.enter)="$event.preventDefault(); add(words)"
      />
    </div>
  `,
  styleUrl: './tag-field.css',
  imports: [NzIconModule, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { '[attr.id]': 'null' }, // the control inside has the id, for its label
})
export class TagField {
  readonly id = input.required<string>();
  readonly placeholder = input('');
  /** Whether a blank ends a text too; with a `shape`, as addresses have it, also a ";". */
  readonly byWord = input(false, { transform: booleanAttribute });
  /** Whether commas belong to the texts, as they do to names. */
  readonly hasCommas = input(false, { transform: booleanAttribute });
  readonly shape = input<RegExp>();
  /** What the user reads about a text without that shape. */
  readonly fault = input('');
  readonly value = model<ReadonlySet<string>>(new Set());
  readonly touch = output();

  /** What parts pasted texts. Mail programs write ";" between addresses. */
  private readonly ends = computed(() => (this.byWord() && this.shape() ? /[\s,;]+/ : /,/));

  private readonly typed = transformedValue(this.value, {
    parse: ({ tags, wrong }: { tags: ReadonlySet<string>; wrong: string }) => ({
      value: tags,
      ...(wrong && { error: { kind: 'shape', message: this.fault() } }),
    }),
    format: (tags) => ({ tags, wrong: '' }),
  });

  protected fits(tag: string): boolean {
    return this.shape()?.test(tag) ?? true;
  }

  /** The field looks like one box, so one can write wherever one clicks in it. */
  protected begin(event: Event, words: HTMLInputElement): void {
    const target = event.target as HTMLElement;
    if (target === words || target.closest('button')) return;
    event.preventDefault(); // else the focus goes at once
    words.focus();
  }

  protected isEnded(text: string): boolean {
    const isListed = this.ends().test(text.trim());
    return (!this.hasCommas() && isListed) || (this.byWord() && /\S\s/.test(text));
  }

  /** Called while the user types a text: the form waits until that is ended. */
  protected begun(text: string): void {
    if (text !== this.typed().wrong) this.typed.set({ tags: this.value(), wrong: text });
  }

  protected add(words: HTMLInputElement): void {
    const texts = this.hasCommas() ? [words.value] : words.value.split(this.ends());
    const tags = texts.flatMap((tag) => tag.trim() || []);
    const wrong = tags.filter((tag) => !this.fits(tag)).join(', ');
    const all = new Set([...this.value(), ...tags.filter((tag) => this.fits(tag))]);
    if (all.size > this.value().size || wrong !== this.typed().wrong) {
      this.typed.set({ tags: all.size > this.value().size ? all : this.value(), wrong });
    }
    words.value = wrong;
  }

  protected remove(tag: string | undefined): void {
    if (tag !== undefined) this.value.set(new Set([...this.value()].filter((one) => one !== tag)));
  }
}
