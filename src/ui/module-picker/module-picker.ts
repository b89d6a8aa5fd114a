import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  inject,
  input,
  model,
  TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { EquivalenceApproachService } from '#data/learning-path-admin/equivalence-approach.service';
import { Waiting } from '../load-failed/waiting';
import { PickTree } from '../pick-tree/pick-tree';
import { type TickChange, TickList } from '../tick-list/tick-list';
import { type ModuleKind, moduleKinds } from './module-kinds';
import { nothingPicked, type PickedModules, tickTopics, treeTicks } from './picked-modules';

/** Something that is ticked. */
export interface PickedModule {
  readonly kind: ModuleKind;
  readonly id: number;
}

/**
 * Modules of several kinds: a box for each kind, and for each that is ticked a list. A template
 * inside stands below each list, with its kind in `let-kind`.
 */
@Component({
  selector: 'app-module-picker',
  templateUrl: './module-picker.html',
  styleUrl: './module-picker.css',
  imports: [NgTemplateOutlet, PickTree, TickList, TranslatePipe, Waiting],
})
export class ModulePicker {
  private readonly service = inject(EquivalenceApproachService);
  private readonly domainID = readVisitor(inject(AppSessionObject)).domainID;

  /** The keys of the kinds that can be picked; all unless given. */
  readonly offered = input<readonly string[]>();
  readonly value = model<PickedModules>({});

  protected readonly below = contentChild(TemplateRef);
  protected readonly kinds = moduleKinds.flatMap((kind) => {
    const ask = kind.load;
    if (!ask) return [];
    const picked = computed(() => this.value()[kind.key] ?? nothingPicked);
    const isOpen = computed(() => picked().isSelected);
    const rows = load(
      ['equivalencemodule', 'ModulePicker', `load ${kind.key}`],
      () => (isOpen() ? ask(this.service, this.domainID) : undefined),
      [],
    );
    const items = computed(() =>
      rows.value().map(({ id, text }) => ({ id: String(id), text: text ?? '' })),
    );
    const ticked = computed(() =>
      kind.key === 'topic' ? treeTicks(rows.value(), picked()) : picked().ids,
    );
    return [{ kind, isOpen, items, picked, rows, ticked }];
  });
  protected readonly shown = computed(() => {
    const offered = this.offered();
    return this.kinds.filter(({ kind }) => offered?.includes(kind.key) ?? true);
  });
  /** While a list loads, no other kind can be opened or closed. */
  protected readonly isLoading = computed(() => this.kinds.some(({ rows }) => rows.isLoading()));
  /** Whether the lists of all ticked kinds are there. */
  readonly isReady = computed(() =>
    this.kinds.every(({ isOpen, rows }) => !isOpen() || rows.isReady()),
  );
  /** What is ticked in the lists, in their order; what they no longer offer comes last. */
  readonly modules = computed((): readonly PickedModule[] =>
    this.kinds.flatMap(({ isOpen, items, kind, ticked }) => {
      if (!isOpen()) return [];
      const ids = ticked();
      const offered = items().flatMap(({ id }) => (ids.has(id) ? [id] : []));
      return [...new Set([...offered, ...ids])].map((id) => ({ kind, id: Number(id) }));
    }),
  );

  protected holdBack(click: Event): void {
    if (this.isLoading()) click.preventDefault();
  }

  protected open({ key }: ModuleKind, isSelected: boolean): void {
    const picked = this.value()[key] ?? nothingPicked;
    this.value.set({ ...this.value(), [key]: { ...picked, isSelected } });
  }

  /** Follows a change of ticks. Unticking all takes those along that a search hides. */
  protected tick({ kind, picked }: (typeof this.kinds)[number], change: TickChange): void {
    const isCleared = change.isAll && change.value.size < picked().ids.size;
    const ids = isCleared ? new Set<string>() : change.value;
    this.value.set({ ...this.value(), [kind.key]: { ...picked(), ids } });
  }

  protected tickTree(
    { kind, picked, rows }: (typeof this.kinds)[number],
    ticked: ReadonlySet<string>,
  ): void {
    const topics = tickTopics(rows.value(), picked(), ticked);
    this.value.set({ ...this.value(), [kind.key]: topics });
  }
}
