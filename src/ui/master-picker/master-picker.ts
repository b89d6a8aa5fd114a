import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  contentChild,
  input,
  linkedSignal,
  model,
  output,
  TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, type Observable, shareReplay } from 'rxjs';
import { ask } from '#core/asked-for';
import { load } from '#core/load';
import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';
import { changeTicks, type Entry } from '../lists/ticks';
import { LoadFailed } from '../load-failed/load-failed';
import type { PickRow } from '../pick-tree/pick-rows';
import { PickTree } from '../pick-tree/pick-tree';
import { type TickChange, TickList } from '../tick-list/tick-list';
import { narrowMasters, ticksIn, untickBelow } from './narrow-masters';

/** A master on offer; its values may come later. */
export type OfferedMaster = Pick<MasterFilterGroup, 'KeyID' | 'KeyName'> &
  Partial<Pick<MasterFilterGroup, 'FilterCol'>>;

/** A value for a list, and for a tree. */
type ValueEntry = Entry & PickRow;

/**
 * A box for each user master, and for each that is open a list of its values to tick. Masters
 * narrow one another. A template inside stands below each list, with the master in `let-master`.
 */
@Component({
  selector: 'app-master-picker',
  templateUrl: './master-picker.html',
  imports: [LoadFailed, NgTemplateOutlet, PickTree, TickList, TranslatePipe],
})
export class MasterPicker {
  readonly masters = input.required<readonly OfferedMaster[]>();
  /** Fetches a master that was offered without its values. Closing such a one takes its ticks. */
  readonly load = input<(master: OfferedMaster) => Observable<MasterFilterGroup>>();
  /** Whether a single tick takes those of all later masters. */
  readonly clearsLater = input(false, { transform: booleanAttribute });
  /** Whether a value that loses its tick takes those of the values that belong to it. */
  readonly clearsBelow = input(false, { transform: booleanAttribute });
  /** Whether closing a master takes its ticks, so that only what one sees counts. */
  readonly closingUnticks = input(false, { transform: booleanAttribute });
  /** Whether a search in a list finds what narrowing hides. A tick on such a value stays. */
  readonly findsHidden = input(false, { transform: booleanAttribute });
  /** Ids of the masters that need a tick. */
  readonly required = input<ReadonlySet<string>>(new Set());
  /** What is wrong with masters, by their ids. */
  readonly faults = input<ReadonlyMap<string, string>>(new Map());
  /** Stored values that no master offers any more: they can only be taken, and given back. */
  readonly gone = input<readonly Entry[]>([]);
  /** Ids of values that stay ticked though narrowing would hide them. */
  readonly kept = model<ReadonlySet<string>>(new Set());
  /** Ids of the masters that are open. */
  readonly open = model<ReadonlySet<string>>(new Set());
  /** Ids of the ticked values. Told once more when narrowing has taken some of them. */
  readonly ticked = model<ReadonlySet<string>>(new Set());
  /** The values of other masters that have lost their ticks to one; none once it is taken back. */
  readonly took = output<readonly MasterValue[]>();

  protected readonly below = contentChild(TemplateRef);
  private readonly entries = new WeakMap<readonly MasterValue[], readonly ValueEntry[]>();
  private readonly requests = new Map<string, Observable<MasterFilterGroup>>();
  /**
   * The last change in a master's list: what was ticked before and after it. Who takes it back at
   * once gets back the ticks that it has taken elsewhere.
   */
  private last?: {
    readonly id: string;
    readonly kept: ReadonlySet<string>;
    readonly ticked: ReadonlySet<string>;
    readonly after: ReadonlySet<string>;
  };
  protected readonly fetched = load<readonly MasterFilterGroup[] | undefined>(
    ['masters', 'MasterPicker', 'masterManagement'],
    () => {
      const wanted = this.masters().filter((one) => !one.FilterCol && this.isOpen(one));
      return wanted.length ? forkJoin(wanted.map((master) => this.fetch(master))) : undefined;
    },
    undefined,
  );
  /** The masters with their values so far. They stay while more are on their way. */
  private readonly arrived = linkedSignal<
    readonly MasterFilterGroup[] | undefined,
    readonly MasterFilterGroup[]
  >({
    source: this.fetched.value,
    computation: (now, before) => now ?? before?.value ?? [],
  });

  /** Whether all masters that are open have their values. */
  readonly isReady = computed(() => ['idle', 'ready'].includes(this.fetched.status()));
  /** The masters with the values that remain, in the order on offer. */
  readonly narrowed = computed(
    () => narrowMasters(this.groups(), this.ticked(), this.kept()).masters,
  );

  private readonly groups = computed(() =>
    this.masters().flatMap((master) => {
      if (hasValues(master)) return [master];
      const found = this.arrived().find(({ KeyID }) => String(KeyID) === String(master.KeyID));
      return found && this.isOpen(master) ? [found] : [];
    }),
  );
  protected readonly lists = computed(() =>
    this.narrowed()
      .filter((master) => this.isOpen(master))
      .map((master) => ({ master, items: this.findable(master) })),
  );

  private findable(master: MasterFilterGroup): readonly ValueEntry[] {
    const whole = this.groups().find(({ KeyID }) => KeyID === master.KeyID);
    const isWhole = !whole || whole.FilterCol.length === master.FilterCol.length;
    if (!this.findsHidden() || isWhole) return this.entriesOf(master);
    const shown = new Set(master.FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
    return this.entriesOf(whole).map((one) => ({ ...one, isHidden: !shown.has(one.id) }));
  }

  /**
   * A master's values as entries of its list. They stay the same array while nothing narrows them,
   * so that a long list isn't searched anew for each tick.
   */
  private entriesOf({ FilterCol }: MasterFilterGroup): readonly ValueEntry[] {
    const entries =
      this.entries.get(FilterCol) ??
      FilterCol.map(({ MasterDataID, MasterDataName, ParentID }) => ({
        id: String(MasterDataID),
        text: MasterDataName,
        parent: ParentID,
      }));
    this.entries.set(FilterCol, entries);
    return entries;
  }

  protected isKind({ TypeOfView }: MasterFilterGroup, kind: MasterFilterGroup['TypeOfView']) {
    return TypeOfView?.toUpperCase() === kind?.toUpperCase();
  }

  protected isOpen({ KeyID }: OfferedMaster): boolean {
    return this.open().has(String(KeyID));
  }

  protected show(master: OfferedMaster, opens: boolean): void {
    const id = String(master.KeyID);
    const own = this.groups().find(({ KeyID }) => String(KeyID) === id);
    const others = [...this.open()].filter((open) => open !== id);
    this.open.set(new Set(opens ? [...others, id] : others));
    const unticks = this.closingUnticks() || !master.FilterCol;
    if (!opens && unticks && own) this.change(without(this.ticked(), [own]), false);
  }

  protected tick({ KeyID }: MasterFilterGroup, { value, isAll }: TickChange): void {
    const { last } = this;
    const before = { kept: this.kept(), ticked: this.ticked() };
    const id = String(KeyID);
    const groups = this.groups();
    const at = groups.findIndex((group) => String(group.KeyID) === id);
    /** The master's ticks, with those on values that only a search finds. */
    const ownIn = (ticked: ReadonlySet<string>) =>
      groups.slice(at, at + 1).flatMap((whole) => ticksIn(whole, ticked));
    const isNext = last?.id === id && last.after === before.ticked;
    const isTakenBack = isNext && String(ownIn(value)) === String(ownIn(last.ticked));
    if (isTakenBack) {
      this.kept.set(last.kept);
      this.ticked.set(last.ticked);
    } else {
      this.change(this.clearsLater() && !isAll ? without(value, groups.slice(at + 1)) : value);
    }
    const after = this.ticked();
    this.last = { ...before, id, after };
    const isLost = ({ MasterDataID }: MasterValue) =>
      before.ticked.has(String(MasterDataID)) && !after.has(String(MasterDataID));
    const taken = groups.toSpliced(at, 1).flatMap(({ FilterCol }) => FilterCol.filter(isLost));
    if (taken.length || isTakenBack) this.took.emit(taken);
  }

  protected tickGone(id: string, isOn: boolean): void {
    this.ticked.set(changeTicks(this.ticked(), [id], isOn));
  }

  /**
   * Ticks stored values of which nobody knows the masters: these are asked for one after another,
   * until all values are found, and open.
   */
  async restore(ids: readonly string[]): Promise<readonly string[]> {
    this.ticked.set(new Set(ids));
    const left = new Set(ids);
    const open = new Set<string>();
    for (const master of this.masters()) {
      if (!left.size) break;
      const group = hasValues(master) ? master : await ask(this.fetch(master));
      const own = group ? ticksIn(group, left) : [];
      if (own.length) open.add(String(master.KeyID));
      for (const id of own) left.delete(id);
    }
    this.open.set(open);
    return [...left];
  }

  private change(ticked: ReadonlySet<string>, clearsBelow = this.clearsBelow()): void {
    const before = this.ticked();
    if (this.findsHidden()) this.kept.set(this.keptIn(ticked));
    this.ticked.set(ticked);
    const { ticked: left } = narrowMasters(this.groups(), ticked, this.kept());
    this.ticked.set(clearsBelow ? untickBelow(this.groups(), before, left) : left);
  }

  /** The ids of ticked values that were kept, or that only a search has found. */
  private keptIn(ticked: ReadonlySet<string>): ReadonlySet<string> {
    const before = this.ticked();
    const shown = new Set(
      this.narrowed().flatMap(({ FilterCol }) =>
        FilterCol.map(({ MasterDataID }) => String(MasterDataID)),
      ),
    );
    return new Set(
      [...ticked].filter((id) => this.kept().has(id) || (!before.has(id) && !shown.has(id))),
    );
  }

  private fetch(master: OfferedMaster): Observable<MasterFilterGroup> {
    const load = this.load();
    if (!load) throw new Error(`"${master.KeyName}" has no values`);
    const id = String(master.KeyID);
    const request = this.requests.get(id) ?? load(master).pipe(shareReplay(1));
    this.requests.set(id, request);
    return request;
  }
}

function hasValues(master: OfferedMaster): master is MasterFilterGroup {
  return master.FilterCol !== undefined;
}

function without(ticked: ReadonlySet<string>, masters: readonly MasterFilterGroup[]) {
  const gone = new Set(
    masters.flatMap(({ FilterCol }) => FilterCol.map(({ MasterDataID }) => String(MasterDataID))),
  );
  return new Set([...ticked].filter((id) => !gone.has(id)));
}
