/*
 * Edits a reference through a checkbox and, while that is ticked, a choice between a library
 * document and a web address, with the field that fits. Every input passes the part it changes to
 * `change`, which merges it into `value`; the template then shows the new state, and a bound form
 * field receives it.
 */
import { Component, input, model, output } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import type { Reference } from './path-form';

/** The fields for a reference of a path or step. */
@Component({
  selector: 'app-reference-fields',
  template: `
    <label class="whole">
      <input
        #on
        type="checkbox"
        [id]="id()"
        [checked]="value().isOn"
        (change)="change({ isOn: on.checked })"
      />
      {{ 'ADD_REFERENCE' | translate }}
    </label>
    @if (value().isOn) {
      <div class="choices whole">
        @for (kind of kinds; track kind.text) {
          <label>
            <input
              type="radio"
              [name]="id() + '-kind'"
              [checked]="value().isDocument === kind.isDocument"
              (change)="change({ isDocument: kind.isDocument })"
            />
            {{ kind.text | translate }}
          </label>
        }
      </div>
      @if (value().isDocument) {
        <app-form-row class="whole" label="REFERENCED_DOCUMENT" [for]="id() + '-document'">
          <app-choice-field
            [id]="id() + '-document'"
            [list]="documents()"
            [none]="'-- Select Document --' | translate"
            [value]="value().documentID"
            (valueChange)="change({ documentID: +$event })"
          />
        </app-form-row>
      } @else {
        <app-form-row class="whole" label="REFERENCE_ADDRESS" [for]="id() + '-address'">
          <input
            #address
            class="ant-input"
            type="url"
            placeholder="https://"
            [id]="id() + '-address'"
            [value]="value().url"
            (blur)="touch.emit()"
            (input)="change({ url: address.value })"
          />
        </app-form-row>
      }
    }
  `,
  imports: [ChoiceField, FormRow, TranslatePipe],
  host: { class: 'fields whole', '[attr.id]': 'null' },
})
export class ReferenceFields implements FormValueControl<Reference> {
  /**
   * Goes to the checkbox and is the start of the other ids and of the radio buttons' name. Two
   * references on a page need different ids, or their radio buttons would form one group. The host
   * drops its own `id` attribute so that the id isn't there twice.
   */
  readonly id = input.required<string>();
  readonly documents = input.required<Loaded<readonly Choice[]>>();
  readonly value = model.required<Reference>();
  /**
   * Emitted when the address field loses the focus.
   */
  readonly touch = output();

  /**
   * `text` is also the key by which the template tracks the rows, so it has to differ between
   * them.
   */
  protected readonly kinds = [
    { isDocument: true, text: 'REFERENCE_IN_LIBRARY' },
    { isDocument: false, text: 'REFERENCE_ON_WEB' },
  ];

  protected change(change: Partial<Reference>): void {
    // Makes a new object, since a signal doesn't report a change made inside the old one. The
    // other fields stay: unticking the checkbox keeps `documentID` 12, and ticking it again shows
    // that document.
    this.value.update((reference) => ({ ...reference, ...change }));
  }
}
