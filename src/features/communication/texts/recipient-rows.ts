import { booleanAttribute, Component, computed, input } from '@angular/core';
import { type FieldTree, FormField, type SchemaPathTree, validate } from '@angular/forms/signals';
import { injectSay, type Say } from '#core/say';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { PastedList } from '#ui/fields/pasted-list';
import { FormRow } from '#ui/form-row/form-row';
import { other, type Recipients, takesTyped, wrongAddresses } from './recipients';

/**
 * The fields for a mail's recipients: a list of words, and one for typed addresses if the list has
 * that choice.
 */
@Component({
  selector: 'app-recipient-rows',
  template: `
    <app-form-row [label]="label()" [for]="id()" [field]="field().keys" [needed]="needed()">
      <app-choice-field [id]="id()" [formField]="field().keys" [list]="offered()" />
    </app-form-row>
    @if (hasTyped()) {
      <app-form-row label="OTHER_RECIPIENTS" needed [for]="id() + '-typed'" [field]="field().typed">
        <input
          appPastedList
          class="ant-input"
          autocomplete="off"
          [id]="id() + '-typed'"
          [placeholder]="sample"
          [formField]="field().typed"
        />
      </app-form-row>
    }
  `,
  styles: `
    @layer page {
      :host {
        display: contents;
      }
    }
  `,
  imports: [ChoiceField, FormField, FormRow, PastedList],
  host: { '[attr.id]': 'null' }, // the id is on the list within
})
export class RecipientRows {
  private readonly say = injectSay();

  readonly id = input.required<string>();
  readonly label = input.required<string>();
  readonly field = input.required<FieldTree<Recipients>>();
  readonly words = input.required<readonly string[]>();
  /** Whether there must be a recipient. */
  readonly needed = input(false, { transform: booleanAttribute });

  protected readonly sample = 'ana@example.com, ben@example.com';
  protected readonly hasTyped = computed(() => takesTyped(this.field().keys().value()));
  /** The words on offer, with those of the record that are no longer. */
  protected readonly offered = computed(() => {
    const words = this.words();
    const gone = this.field()
      .keys()
      .value()
      .filter((id) => id !== other && !words.includes(id));
    return [
      ...words.map((id) => ({
        id,
        text: id.trim().toUpperCase() === other ? this.say('OTHER_RECIPIENTS') : id,
      })),
      ...gone.map((id) => ({ id, text: this.say('NO_LONGER_OFFERED', { id }) })),
    ];
  });
}

/** Checks the recipients in a form. */
export function checkRecipients(
  path: SchemaPathTree<Recipients>,
  say: Say,
  when: { readonly isShown: () => boolean; readonly isNeeded: () => boolean },
): void {
  validate(path.keys, ({ value }) =>
    when.isShown() && when.isNeeded() && !value().length
      ? { kind: 'required', message: 'FIELD_MISSING' }
      : undefined,
  );
  validate(path.typed, ({ state, value, valueOf }) => {
    const keys = valueOf(path.keys);
    if (!when.isShown() || !takesTyped(keys)) return undefined;
    if (!value().trim()) return { kind: 'required', message: 'FIELD_MISSING' };
    // Stored recipients mustn't keep anybody from changing the rest.
    if (!state.dirty()) return undefined;
    const wrong = wrongAddresses({ keys, typed: value() });
    if (!wrong.length) return undefined;
    return { kind: 'address', message: say('NO_ADDRESS', { names: wrong.join(', ') }) };
  });
}
