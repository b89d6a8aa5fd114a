import { Component, computed, input, model, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { type NzSelectComponent, NzSelectModule } from 'ng-zorro-antd/select';
import type { Loaded } from '#core/load';
import { injectSay } from '#core/say';
import { goneEntries } from '../lists/ticks';

type ChoiceID = number | string;

export interface Choice {
  readonly id: ChoiceID;
  readonly text: string;
}

/**
 * A drop-down with a filter. A value that is a list takes several choices. What the form has stored
 * stays as it is until somebody chooses, whether the list has arrived, has failed, or lacks it.
 */
@Component({
  selector: 'app-choice-field',
  templateUrl: './choice-field.html',
  imports: [FormsModule, NzSelectModule, TranslatePipe],
  host: { '[attr.id]': 'null' }, // it stands at the field itself
})
export class ChoiceField<Value extends ChoiceID | readonly ChoiceID[]>
  implements FormValueControl<Value>
{
  private readonly say = injectSay();
  private readonly select = viewChild<NzSelectComponent>('select');

  readonly id = input.required<string>();
  readonly choices = input.required<readonly Choice[]>();
  /** Where the choices come from, if they may come late. */
  readonly from = input<Pick<Loaded<unknown>, 'error' | 'isReady' | 'isLoading' | 'reload'>>();
  /** The text of no choice; without it a choice can't be taken back. */
  readonly none = input('');
  readonly disabled = input(false);
  readonly touched = model(false);
  readonly value = model.required<Value>();

  protected readonly isSeveral = computed(() => Array.isArray(this.value()));
}
