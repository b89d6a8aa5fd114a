import { Component, input, model, signal } from '@angular/core';
import { countryIn } from '#ui/country-in';

/** A field for a country. One may choose a name from the world map, or type any. */
@Component({
  selector: 'app-country-field',
  template: `
    <input
      #text
      class="ant-input"
      [attr.list]="id() + '-names'"
      [id]="id()"
      [value]="value()"
      (input)="value.set(text.value)"
    />
    <datalist [id]="id() + '-names'">
      @for (name of names(); track name) {
        <option [value]="name">{{ countryIn(name) }}</option>
      }
    </datalist>
  `,
  host: { '[attr.id]': 'null' },
})
export class CountryField {
  readonly id = input.required<string>();
  readonly value = model.required<string>();

  protected readonly countryIn = countryIn;
  protected readonly names = signal<readonly string[]>([]);

  constructor() {
    import('#ui/chart/country-names').then(
      ({ countryNames }) => this.names.set(countryNames()),
      () => undefined, // without the names, a country can still be typed
    );
  }
}
