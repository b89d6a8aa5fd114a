import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type AlertMessage, AlertService } from '#core/alert.service';
import type { Loaded } from '#core/load';
import { injectSay } from '#core/say';
import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';
import { firstNames } from '../list-page/names-in';
import { LoadFailed } from '../load-failed/load-failed';
import { MasterPicker } from '../master-picker/master-picker';
import { ticksIn } from '../master-picker/narrow-masters';
import { TickList } from '../tick-list/tick-list';

/** Ticks on values of the user masters, as a record stores them. */
@Component({
  selector: 'app-master-ticks',
  template: `
    @if (masters().error()) {
      <app-load-failed [of]="masters()" />
    } @else if (masters().isReady()) {
      <p>{{ 'SELECTCHECKBOXFORMASTER' | translate }}</p>
      <app-master-picker
        [clearsLater]="clearsLater()"
        [masters]="masters().value()"
        [(open)]="open"
        [ticked]="ticked()"
        (tickedChange)="choose($event)"
        (took)="tell($event)"
      />
      @if (stored().size) {
        <app-tick-list
          [label]="'SEARCHHERE' | translate"
          [items]="[]"
          [value]="gone()"
          (valueChange)="gone.set($event); choose(ticked())"
        />
      }
    }
  `,
  imports: [LoadFailed, MasterPicker, TickList, TranslatePipe],
})
export class MasterTicks {
  private readonly alerts = inject(AlertService);
  private readonly say = injectSay();

  readonly masters = input.required<Loaded<readonly MasterFilterGroup[]>>();
  /** Whether a single tick takes those of all later masters. */
  readonly clearsLater = input(false, { transform: booleanAttribute });
  /** Ids of the values that start ticked, joined by ","; later changes don't count. */
  readonly inputKeys = input<string | null>('');
  /** Ids of the ticked values of all masters, joined by ",", after every change. */
  readonly checkedKeys = output<string>();

  private readonly offered = computed(() => this.masters().value());
  protected readonly ticked = linkedSignal<unknown, ReadonlySet<string>>({
    source: this.offered,
    computation: () => new Set(this.firstKeys()),
  });
  /** Values to start with that no master offers any more. */
  protected readonly stored = computed((): ReadonlySet<string> => {
    const keys = new Set(this.firstKeys());
    const offered = this.offered().flatMap((master) => ticksIn(master, keys));
    return new Set([...keys].filter((id) => !offered.includes(id)));
  });
  protected readonly gone = linkedSignal(this.stored);
  /** Masters with ticks start open. */
  protected readonly open = linkedSignal<readonly MasterFilterGroup[], ReadonlySet<string>>({
    source: this.offered,
    computation: (masters) => {
      const ticked = untracked(this.ticked);
      const begun = masters.filter((master) => ticksIn(master, ticked).length > 0);
      return new Set(begun.map(({ KeyID }) => String(KeyID)));
    },
  });

  /** The last message about ticks that went with another. */
  private told?: AlertMessage | null;

  protected choose(ticked: ReadonlySet<string>): void {
    this.ticked.set(ticked);
    const ids = this.offered().flatMap((master) => ticksIn(master, ticked));
    this.checkedKeys.emit([...ids, ...this.gone()].join());
  }

  /** Names what a tick has taken from the record, since those lists may be out of view. */
  protected tell(taken: readonly MasterValue[]): void {
    if (this.alerts.latest() === this.told) this.alerts.clear();
    if (!taken.length) return;
    const names = firstNames(taken, ({ MasterDataName }) => `“${MasterDataName}”`, this.say);
    this.alerts.warning(this.say('ALSO_UNTICKED', { names }));
    this.told = this.alerts.latest();
  }

  private firstKeys(): string[] {
    return untracked(this.inputKeys)?.split(',').filter(Boolean) ?? [];
  }
}
