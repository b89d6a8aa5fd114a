import { Component, computed, ElementRef, inject, input, model, output } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { Entry } from '#ui/lists/ticks';
import { TickList } from '#ui/tick-list/tick-list';
import { writeKey } from '../template-keys/keys-in-text';

/** Changes a text; `at` tells which of several it is. */
export type TextChange = (text: string, at?: number) => string;

/**
 * The list of keys for texts. A tick writes the key into the text, and its removal deletes it
 * there. Taken back at once, either leaves the text as it was.
 */
@Component({
  selector: 'app-key-list',
  template: `
    <app-tick-list
      [label]="'KEYS_IN_TEXTS' | translate"
      [items]="keys()"
      [value]="ticked()"
      (valueChange)="addRemoveKey($event)"
    />
  `,
  imports: [TickList, TranslatePipe],
  host: { '(focusout)': 'touch.emit()' },
})
export class KeyList implements FormValueControl<readonly string[]> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly keys = input.required<readonly Entry[]>();
  /** Codes of the ticked keys. */
  readonly value = model.required<readonly string[]>();
  readonly touch = output();
  /** Called with a function that changes a text as the user's tick requires. */
  readonly written = output<TextChange>();

  protected readonly ticked = computed(() => new Set(this.value()));
  /** The ticks before the last change, and what that has made of the texts. */
  private last?: {
    readonly ticked: ReadonlySet<string>;
    readonly texts: { readonly before: string; readonly after: string }[];
  };

  focus(): void {
    this.host.querySelector('input')?.focus();
  }

  protected addRemoveKey(ticked: ReadonlySet<string>): void {
    const before = this.ticked();
    const changed = this.keys().filter(({ id }) => before.has(id) !== ticked.has(id));
    const { last } = this;
    const isTakenBack = last && isSame(last.ticked, ticked);
    const texts: NonNullable<typeof last>['texts'] = [];
    this.last = { ticked: before, texts };
    this.value.set([...ticked]);
    this.written.emit((text, at = 0) => {
      const made = isTakenBack ? last.texts[at] : undefined;
      const after =
        made?.after === text
          ? made.before
          : changed.reduce((left, key) => writeKey(left, key.text ?? '', ticked.has(key.id)), text);
      texts[at] = { before: text, after };
      return after;
    });
  }
}

const isSame = (one: ReadonlySet<string>, other: ReadonlySet<string>) =>
  one.size === other.size && [...one].every((id) => other.has(id));
