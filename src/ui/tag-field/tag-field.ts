import { booleanAttribute, Component, input, model, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/**
 * Several texts, typed one after another. Enter, a comma, or leaving the field ends one; Backspace in
 * the empty field takes the last one back.
 */
@Component({
  selector: 'app-tag-field',
  template: `
    <div class="ant-input">
      @for (tag of value(); track tag) {
        <span>
          {{ tag }}
          <button
            type="button"
            [attr.aria-label]="('REMOVE' | translate) + ': ' + tag"
            (click)="remove(tag)"
          >
            <nz-icon nzType="close" />
          </button>
        </span>
      }
      <input
        #words
        [id]="id()"
        [placeholder]="value().size ? '' : placeholder()"
        (blur)="add(words)"
        (input)="isEnded(words.value) && add(words)"
        (keydown.backspace)="words.value || remove([...value()].at(-1))"
        (keydown.enter)="$event.preventDefault(); add(words)"
      />
    </div>
  `,
  styleUrl: './tag-field.css',
  imports: [NzIconModule, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { '[attr.id]': 'null' }, // it stands at the field
})
export class TagField {
  readonly id = input.required<string>();
  readonly placeholder = input('');
  /** Whether a blank ends a text too. */
  readonly byWord = input(false, { transform: booleanAttribute });
  readonly value = model<ReadonlySet<string>>(new Set());

  protected isEnded(text: string): boolean {
    return text.includes(',') || (this.byWord() && /\S\s/.test(text));
  }

  protected add(words: HTMLInputElement): void {
    const tags = words.value.split(',').map((tag) => tag.trim());
    const all = new Set([...this.value(), ...tags.filter(Boolean)]);
    if (all.size > this.value().size) this.value.set(all);
    words.value = '';
  }

  protected remove(tag: string | undefined): void {
    if (tag !== undefined) this.value.set(new Set([...this.value()].filter((one) => one !== tag)));
  }
}
