/*
 * Turns the browser's drag events on a tree into a proposed move, and leaves the change of the
 * nodes to whoever listens to `moved`. The start of a drag stores the node; each dragover and the
 * drop then work out the place afresh from the pointer, so the drop relies on nothing that
 * hovering found. A place counts only if `dropTest` accepts its parent. Meanwhile the row under
 * the pointer carries the result in its `data-drop` attribute.
 */
import { Directive, inject, input, output } from '@angular/core';
import { Tree } from './tree';
import type { NodeID, TreeNode, TreeRow } from './tree-rows';

/** A node's new place: below which other, and how many siblings stand before it then. */
export interface TreeMove<Value> {
  readonly node: TreeNode<Value>;
  /** The node above the new place; undefined for the top. */
  readonly parent: TreeNode<Value> | undefined;
  readonly index: number;
}

type Part = 'before' | 'inside' | 'after';

/** Lets the nodes of a tree be dragged to where they may stand. */
@Directive({
  selector: 'app-tree[dropTest]',
  host: {
    '(dragstart)': 'take($event)',
    '(dragover)': 'hover($event)',
    '(drop)': 'drop($event)',
    '(dragend)': 'show(null)',
  },
})
export class TreeDrag<Value> {
  private readonly tree = inject<Tree<Value>>(Tree);

  /**
   * Hears the dragged node and its parent-to-be, undefined for the top. It alone decides about
   * rows below the dragged node, since `placeOf` rules out just the node's own row.
   */
  readonly dropTest =
    input.required<(node: TreeNode<Value>, parent: TreeNode<Value> | undefined) => boolean>();
  readonly moved = output<TreeMove<Value>>();

  private dragged: TreeNode<Value> | undefined;
  private marked: HTMLElement | null = null;

  constructor() {
    this.tree.canDrag.set(true);
  }

  /** Begins to drag a node. Some browsers want data for that. */
  protected take({ dataTransfer, target }: DragEvent): void {
    this.dragged = this.rowOf(target)?.row.node;
    dataTransfer?.setData('text/plain', String(this.dragged?.id));
  }

  protected hover(event: DragEvent): void {
    const found = this.placeOf(event);
    if (found) event.preventDefault(); // the browser's word for "may be dropped"
    this.show(found?.element ?? null, found?.part);
  }

  protected drop(event: DragEvent): void {
    const found = this.placeOf(event);
    // Comes before the check, so that a refused drop leaves no mark either.
    this.show(null);
    if (!found) return;
    event.preventDefault();
    this.moved.emit(found.move);
  }

  /** Marks where the node would go. */
  protected show(element: HTMLElement | null, part: Part = 'inside'): void {
    // On the same row the new part simply overwrites the old one; only a change of row needs the
    // mark removed.
    if (this.marked !== element) delete this.marked?.dataset['drop'];
    this.marked = element;
    if (element) element.dataset['drop'] = part;
  }

  private placeOf({ target, clientY }: DragEvent) {
    const { dragged } = this;
    const found = this.rowOf(target);
    if (!dragged || !found || found.row.node === dragged) return undefined;
    const { top, height } = found.element.getBoundingClientRect();
    const share = (clientY - top) / height;
    const nearest: Part = share < 0.5 ? 'before' : 'after';
    // The middle half of a row prefers `inside` and falls back to the nearer edge if the test
    // refuses that. With a top of 100, a height of 40 and the pointer at 125, the share is 0.625:
    // `inside` is tried first, then `after`.
    const parts: Part[] = share > 0.25 && share < 0.75 ? ['inside', nearest] : [nearest];
    for (const part of parts) {
      const move = moveTo(dragged, found.row, part);
      if (this.dropTest()(dragged, move.parent)) return { ...found, part, move };
    }
    return undefined;
  }

  private rowOf(target: EventTarget | null) {
    const element = target instanceof Element ? target.closest<HTMLElement>('[data-id]') : null;
    // Data attributes hold strings while ids may be numbers, hence the comparison as text. Without
    // an element nothing matches.
    const isRow = (id: NodeID) => String(id) === element?.dataset['id'];
    const row = this.tree.rows().find(({ node }) => isRow(node.id));
    return row && element ? { row, element } : undefined;
  }
}

function moveTo<Value>(node: TreeNode<Value>, row: TreeRow<Value>, part: Part): TreeMove<Value> {
  if (part === 'inside') return { node, parent: row.node, index: others(row.node, node).length };
  // Right below an open row comes its first child, so the node goes there and not behind the whole
  // branch.
  if (part === 'after' && row.isOpen) return { node, parent: row.node, index: 0 };
  // The index counts without the dragged node. Among A, B, C, dragging A behind C leaves B, C: C
  // is at 1, so the result is 2.
  const index = row.siblings.filter((one) => one !== node).indexOf(row.node);
  return { node, parent: row.parent, index: part === 'after' ? index + 1 : index };
}

function others<Value>({ children }: TreeNode<Value>, node: TreeNode<Value>) {
  return children.filter((one) => one !== node);
}
