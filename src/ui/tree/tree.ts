import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  type ElementRef,
  input,
  linkedSignal,
  signal,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EmptyState } from '../empty-state/empty-state';
import { walkRows } from '../lists/row-keys';
import { type DrawnRow, rowsInView } from '../lists/rows-in-view';
import { SearchBox } from '../search-box/search-box';
import { narrowTree, type NodeID, type TreeNode, type TreeRow, treeRows } from './tree-rows';

/**
 * A tree with a search. Three templates inside may draw its parts, with the node in `let-node`:
 * `#name` what stands for a node's text, `#cells` further cells, `#head` their titles. Controls in
 * them take their tab index from `let-tab="tab"`, so that the tree is one stop for the keyboard.
 */
@Component({
  selector: 'app-tree',
  templateUrl: './tree.html',
  imports: [EmptyState, NgTemplateOutlet, SearchBox, TranslatePipe],
  host: { '(keydown)': 'press($event)' },
})
export class Tree<Value> {
  /** The nodes at the top; undefined until they are there. */
  readonly nodes = input.required<readonly TreeNode<Value>[] | undefined>();
  readonly label = input.required<string>();
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  /** Where nodes can be ticked: which are, and whether several can be. */
  readonly isTicked = input<(node: TreeNode<Value>) => boolean>();
  readonly several = input(true);

  protected readonly name = contentChild<TemplateRef<unknown>>('name');
  protected readonly cells = contentChild<TemplateRef<unknown>>('cells');
  protected readonly head = contentChild<TemplateRef<unknown>>('head');
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  readonly canDrag = signal(false);
  readonly search = signal('');
  /** The nodes that the search leaves, open or not. */
  readonly found = computed(() => narrowTree(this.nodes() ?? [], this.search()));
  /** Closed nodes. What a search finds is open again. */
  readonly closed = linkedSignal<string, ReadonlySet<NodeID>>({
    source: () => this.search().trim(),
    computation: () => new Set(),
  });
  readonly rows = computed(() => treeRows(this.found(), this.closed()));
  protected readonly view = rowsInView(this.rows, ({ node }) => node.id, this.list);

  protected contextOf({ row, at }: DrawnRow<TreeRow<Value>>) {
    return { $implicit: row.node, tab: at === this.view.current() ? 0 : -1 };
  }

  /** Shows what lies below a node. */
  open(id: NodeID): void {
    this.closed.set(new Set([...this.closed()].filter((one) => one !== id)));
  }

  protected toggle({ node, isOpen }: TreeRow<Value>): void {
    if (isOpen) this.closed.set(new Set([...this.closed(), node.id]));
    else this.open(node.id);
  }

  /** Left and right close, open and change the level. */
  protected press(event: KeyboardEvent): void {
    const rows = this.rows();
    const at = this.view.current();
    const row = rows[at];
    if (!row) return;
    const turn = () => {
      if (row.node.children.length) this.toggle(row);
      return undefined;
    };
    walkRows(event, this.view, rows.length, {
      ArrowRight: () => (row.isOpen ? at + 1 : turn()),
      ArrowLeft: () => (row.isOpen ? turn() : rows.findIndex(({ node }) => node === row.parent)),
    });
  }
}
