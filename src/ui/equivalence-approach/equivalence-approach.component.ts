import {
  booleanAttribute,
  Component,
  computed,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  allFlags,
  directions,
  type EquivalenceRow,
} from '#protocol/learning-path-admin/equivalences';
import { ModulePicker } from '../module-picker/module-picker';
import {
  type Equivalents,
  flagNames,
  ownRows,
  readEquivalents,
  tickedRows,
} from './equivalence-rows';

let blocks = 0;

/** What counts for a module, in which direction, and for which kinds of learning. */
@Component({
  selector: 'app-equivalenceapproach',
  templateUrl: './equivalence-approach.component.html',
  styleUrl: './equivalence-approach.component.css',
  imports: [ModulePicker, TranslatePipe],
})
export class EquivalenceApproachComponent {
  /** The stored rows. With others the choice begins anew. */
  readonly equiData = input<{ readonly equivalence?: readonly EquivalenceRow[] }>();
  /** The module's code. */
  readonly equiModule = input('');
  /** Whether something counts in any case; then the form doesn't ask that. */
  readonly certain = input(false, { transform: booleanAttribute });
  /** The chosen rows, after each change and whenever a page asks. */
  readonly equivalenceEmitter = output<EquivalenceRow[]>();

  private readonly picker = viewChild(ModulePicker);
  readonly state = linkedSignal(() => readEquivalents(this.equiData()?.equivalence));
  protected readonly isShown = computed(() => this.certain() || this.state().isEquivalence);
  protected readonly directions = directions;
  protected readonly flagNames = flagNames;
  protected readonly name = `direction-${(blocks += 1)}`;

  /** Whether all lists with ticks are there. */
  readonly isReady = computed(() => this.picker()?.isReady() ?? true);

  /** What is ticked in the lists; documents have none. */
  getModuleFilter(): EquivalenceRow[] {
    return tickedRows(this.state(), this.picker()?.modules() ?? []);
  }

  getSelectedEquivalentTo(): void {
    this.equivalenceEmitter.emit(ownRows(this.state(), this.equiModule()));
  }

  protected change(change: Partial<Equivalents>): void {
    this.state.update((state) => ({ ...state, ...change }));
    this.getSelectedEquivalentTo();
  }

  protected flagsOf(kind: string) {
    return this.state().flags[kind] ?? allFlags;
  }

  protected setFlag(kind: string, flag: (typeof flagNames)[number], isOn: boolean): void {
    const { flags } = this.state();
    this.change({ flags: { ...flags, [kind]: { ...this.flagsOf(kind), [flag]: isOn } } });
  }
}
