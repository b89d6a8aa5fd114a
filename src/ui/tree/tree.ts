import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  type TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzInputModule } from 'ng-zorro-antd/input';
import { EmptyState } from '../empty-state/empty-state';
import { narrowTree, type NodeID, type TreeNode, type TreeRow, treeRows } from './tree-rows';

const piece = 100;

/**
 * A tree with a search. Three templates inside may draw its parts, with the node in `let-node`:
 * `#name` what stands for a node's text, `#cells` further cells, `#head` their titles. Controls in
 * them take their tab index from `let-tab="tab"`, so that the tree is one stop for the keyboard.
 */
@Component({
  selector: 'app-tree',
  templateUrl: './tree.html',
  imports: [EmptyState, NgTemplateOutlet, NzInputModule, TranslatePipe],
  host: { '(keydown)': 'press($event)', '(focusin)': 'follow($event)' },
})
export class Tree<Value> {
  /** Undefined until they are there. */
  readonly nodes = input.required<readonly TreeNode<Value>[] | undefined>();
  readonly label = input.required<string>();
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');

  protected readonly name = contentChild<TemplateRef<unknown>>('name');
  protected readonly cells = contentChild<TemplateRef<unknown>>('cells');
  protected readonly head = contentChild<TemplateRef<unknown>>('head');
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly canDrag = signal(false);
  readonly search = signal('');
  /** The nodes that the search leaves, open or not. */
  readonly found = computed(() => narrowTree(this.nodes() ?? [], this.search()));
  /** Closed nodes. What a search finds is open again. */
  private readonly closed = linkedSignal<string, ReadonlySet<NodeID>>({
    source: () => this.search().trim(),
    computation: () => new Set(),
  });
  readonly rows = computed(() => treeRows(this.found(), this.closed()));
  /** A long tree grows piece by piece, so that its first rows show at once. */
  private readonly drawn = linkedSignal({ source: this.search, computation: () => piece });
  protected readonly drawnRows = computed(() => this.rows().slice(0, this.drawn()));

  /** The row that the keyboard is in. */
  private readonly chosen = signal<NodeID | undefined>(undefined);
  private readonly current = computed(() => {
    const rows = this.rows();
    return rows.find(({ node }) => node.id === this.chosen()) ?? rows[0];
  });

  constructor() {
    afterRenderEffect(() => {
      if (this.drawn() >= this.rows().length) return;
      setTimeout(() => this.drawn.update((count) => count + piece));
    });
  }

  protected tabOf(row: TreeRow<Value>): 0 | -1 {
    return row === this.current() ? 0 : -1;
  }

  protected contextOf(row: TreeRow<Value>) {
    return { $implicit: row.node, tab: this.tabOf(row) };
  }

  /** Shows what lies below a node. */
  open(id: NodeID): void {
    this.closed.set(new Set([...this.closed()].filter((one) => one !== id)));
  }

  protected toggle({ node, isOpen }: TreeRow<Value>): void {
    if (isOpen) this.closed.set(new Set([...this.closed(), node.id]));
    else this.open(node.id);
  }

  protected follow({ target }: Event): void {
    const id = (target as HTMLElement).closest<HTMLElement>('[data-id]')?.dataset['id'];
    const row = this.rows().find(({ node }) => String(node.id) === id);
    if (row) this.chosen.set(row.node.id);
  }

  /** Up and down keep to the column; left and right close, open and change the level. */
  protected press(event: KeyboardEvent): void {
    const rows = this.rows();
    const row = this.current();
    const target = event.target as HTMLElement;
    if (!row || !target.closest('[data-id]')) return;
    const at = rows.indexOf(row);
    const steps: Readonly<Record<string, () => TreeRow<Value> | undefined>> = {
      ArrowDown: () => rows[at + 1],
      ArrowUp: () => rows[at - 1],
      Home: () => rows[0],
      End: () => rows.at(-1),
      ArrowRight: () => (row.isOpen ? rows[at + 1] : this.turn(row)),
      ArrowLeft: () => (row.isOpen ? this.turn(row) : rows.find((one) => one.node === row.parent)),
    };
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    const next = step();
    if (next) this.focus(next, target);
  }

  private turn(row: TreeRow<Value>): undefined {
    if (row.node.children.length) this.toggle(row);
  }

  private focus({ node }: TreeRow<Value>, from: HTMLElement): void {
    const controls = 'input, a, button:not(.toggle)';
    const row = this.host.querySelector<HTMLElement>(`[data-id="${CSS.escape(String(node.id))}"]`);
    const column = [...(from.closest('[data-id]')?.querySelectorAll(controls) ?? [])].indexOf(from);
    const same = row?.querySelectorAll<HTMLElement>(controls)[column];
    (same ?? row)?.focus();
  }
}
