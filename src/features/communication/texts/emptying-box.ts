import { booleanAttribute, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectMayEmpty } from './may-empty';

/** A box that empties the texts of its form, as by changing their languages. It asks before. */
@Component({
  selector: 'app-emptying-box',
  template: `
    <label>
      <input #box type="checkbox" [checked]="isOn()" [disabled]="locked()" (change)="change(box)" />
      {{ label() | translate }}
    </label>
  `,
  imports: [TranslatePipe],
})
export class EmptyingBox {
  private readonly mayEmpty = injectMayEmpty();

  readonly label = input.required<string>();
  readonly isOn = input.required<boolean | undefined>();
  readonly texts = input.required<readonly string[]>();
  /** Set until the texts are there, or nobody would be asked. */
  readonly locked = input(false, { transform: booleanAttribute });
  /** Emits the new state, unless the user keeps his texts. */
  readonly switched = output<boolean>();

  protected async change(box: HTMLInputElement): Promise<void> {
    if (await this.mayEmpty(this.texts())) this.switched.emit(box.checked);
    else box.checked = !box.checked;
  }
}
