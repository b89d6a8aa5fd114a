import {
  booleanAttribute,
  Component,
  computed,
  effect,
  input,
  model,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import type { Loaded } from '#core/load';
import { changeTicks, goneEntries } from '../lists/ticks';
import { LoadFailed } from '../load-failed/load-failed';
import { Tree } from '../tree/tree';
import type { TreeNode } from '../tree/tree-rows';
import { closedWithout, idsOf, linkRows, type PickRow } from './pick-rows';

/**
 * A tree to tick in. A tick touches its own row only, which may stand in several places. Whenever
 * nobody searches, it begins with its branches open where the ticks are.
 */
@Component({
  selector: 'app-pick-tree',
  template: `
    @if (of()?.error()) {
      <app-load-failed [of]="of()" />
    } @else {
      <app-tree [label]="label()" [nodes]="nodes()" [isTicked]="isTicked" [several]="!single()">
        <ng-template #name let-node>
          <label>
            <input
              type="checkbox"
              tabindex="-1"
              #box
              [checked]="isTicked(node)"
              (change)="tick(node, box.checked)"
            />
            {{ node.text }}
          </label>
        </ng-template>
      </app-tree>
    }
  `,
  imports: [LoadFailed, Tree],
  host: { '[class.one]': 'single()', '(keydown.space)': 'press($event)' },
})
export class PickTree {
  readonly label = input.required<string>();
  /** The rows to tick; undefined until they are there. */
  readonly rows = input.required<readonly PickRow[] | undefined>();
  /** What the rows are made of, where it can be asked for again here. */
  readonly of = input<Loaded<unknown>>();
  /** Whether a tick takes the one before. */
  readonly single = input(false, { transform: booleanAttribute });
  /**
   * Whether other lists share the ticks. Else ticked values that this list doesn't offer count as
   * deleted ones, and show as such.
   */
  readonly shared = input(false, { transform: booleanAttribute });
  /** Whether it begins with all its branches open. */
  readonly whole = input(false, { transform: booleanAttribute });
  /** Ids of the ticked rows, in the order in which they were ticked. */
  readonly value = model<ReadonlySet<string>>(new Set());
  /** Tells that somebody has emptied the search. */
  readonly searchEnded = output();

  private readonly tree = viewChild<Tree<string>>(Tree);
  private readonly arrived = computed(() =>
    this.of()?.isReady() === false ? undefined : this.rows(),
  );
  private readonly known = computed(() => new Set(this.arrived()?.map(({ id }) => String(id))));
  private readonly gone = goneEntries(this.known, this.value);
  private readonly isSearching = computed(() => Boolean(this.tree()?.search().trim()));
  protected readonly nodes = computed(() => {
    const rows = this.arrived()?.filter(({ isHidden }) => !isHidden || this.isSearching());
    return rows && linkRows([...(this.shared() ? [] : this.gone()), ...rows]);
  });
  protected readonly isTicked = ({ value }: TreeNode<string>) => this.value().has(value);
  /** What was ticked here last, to tell it from ticks that come from outside. */
  private own: string | undefined;
  private wasSearching = false;

  /** The ids of all rows that the search leaves, in closed branches too. */
  readonly found = computed(() => idsOf(this.tree()?.found() ?? []));

  constructor() {
    effect(() => {
      const ticked = this.value();
      const tree = this.tree();
      const nodes = this.nodes();
      const isSearching = this.isSearching();
      const isOwn = [...ticked].join() === this.own;
      if (isSearching) this.own = undefined;
      if (tree && nodes && !isSearching && !isOwn && !this.whole())
        untracked(() => tree.closed.set(new Set(closedWithout(nodes, ticked))));
      if (this.wasSearching && !isSearching) untracked(() => this.searchEnded.emit());
      this.wasSearching = isSearching;
    });
  }

  protected tick({ value }: TreeNode<string>, isOn: boolean): void {
    const replaced = this.single() ? [...this.known(), ...this.gone().map(({ id }) => id)] : [];
    const ticked = changeTicks(this.value(), [value], isOn, replaced);
    this.own = [...ticked].join();
    this.value.set(ticked);
  }

  /** A row that has the focus itself is ticked like its box. */
  protected press(event: Event): void {
    const row = event.target as HTMLElement;
    if (!row.matches('[data-at]')) return;
    event.preventDefault();
    row.querySelector('input')?.click();
  }
}
