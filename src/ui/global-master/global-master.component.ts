import { Component, computed, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { retry } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { UserSearchService } from '#data/users/user-search.service';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { LoadFailed } from '../load-failed/load-failed';
import { MasterPicker } from '../master-picker/master-picker';
import { openMasters } from '../master-picker/masters-page';
import { ticksIn } from '../master-picker/narrow-masters';
import { TickList } from '../tick-list/tick-list';

/** Lets an administrator tick values of the user masters, as part of a form. */
@Component({
  selector: 'app-global-master',
  template: `
    @if (masters.error()) {
      <app-load-failed (retry)="masters.reload()" />
    } @else if (masters.isReady()) {
      <p>{{ 'SELECTCHECKBOXFORMASTER' | translate }}</p>
      <app-master-picker
        clearsLater
        [masters]="masters.value()"
        [(open)]="open"
        [ticked]="ticked()"
        (tickedChange)="choose($event)"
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
export class GlobalMasterComponent extends BaseComponent {
  private readonly userSearchService = inject(UserSearchService);

  /** Ids of the values that start ticked, joined by ","; later changes don't count. */
  readonly inputKeys = input<string | null>('');
  /** Ids of the ticked values of all masters, joined by ",", after every change. */
  readonly checkedKeys = output<string>();

  private readonly page = openMasters();
  protected readonly masters = load(
    ['Training List', 'TrainingListComponent', 'bindMasterData'],
    () => {
      const { domainID, id } = this.page.visitor;
      return this.userSearchService.getUserMaster(domainID, id).pipe(retry(2));
    },
    [],
  );

  protected readonly ticked = linkedSignal<unknown, ReadonlySet<string>>({
    source: this.masters.value,
    computation: () => new Set(this.firstKeys()),
  });
  /** Values to start with that no master offers any more. */
  protected readonly stored = computed((): ReadonlySet<string> => {
    const keys = new Set(this.firstKeys());
    const offered = this.masters.value().flatMap((master) => ticksIn(master, keys));
    return new Set([...keys].filter((id) => !offered.includes(id)));
  });
  protected readonly gone = linkedSignal(this.stored);
  /** Masters with ticks start open. */
  protected readonly open = linkedSignal<readonly MasterFilterGroup[], ReadonlySet<string>>({
    source: this.masters.value,
    computation: (masters) => {
      const ticked = untracked(this.ticked);
      const begun = masters.filter((master) => ticksIn(master, ticked).length > 0);
      return new Set(begun.map(({ KeyID }) => String(KeyID)));
    },
  });

  protected choose(ticked: ReadonlySet<string>): void {
    this.ticked.set(ticked);
    const ids = this.masters.value().flatMap((master) => ticksIn(master, ticked));
    this.checkedKeys.emit([...ids, ...this.gone()].join());
  }

  private firstKeys(): string[] {
    return untracked(this.inputKeys)?.split(',').filter(Boolean) ?? [];
  }
}
