/*
 * Shows product categories in a tree whose nodes the user can drag to other places. The given
 * categories, or the default ones, become nodes at first; from then on a signal holds the
 * arrangement. The tree gets `canDrop` as its test for drops, and `move` rebuilds the nodes
 * without changing the old ones.
 */
import { Component, input, linkedSignal, untracked, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Tree } from '#ui/tree/tree';
import { TreeDrag, type TreeMove } from '#ui/tree/tree-drag';
import { type TreeNode, treeOf } from '#ui/tree/tree-rows';
import { type CategoryNode, defaultCategories } from './categories';

/** The tree of product categories. Categories that are moved go back when the page is left. */
@Component({
  selector: 'treeview',
  template: `
    <app-tree
      [dropTest]="canDrop"
      [label]="'PRODUCT_CATEGORIES' | translate"
      [nodes]="treeNodes()"
      (moved)="move($event)"
    >
      <ng-template #name let-node>
        <span class="tree_name" [class.tree_name_active]="node.value.isActive">{{
          node.text
        }}</span>
      </ng-template>
    </app-tree>
  `,
  imports: [TranslatePipe, Tree, TreeDrag],
  encapsulation: ViewEncapsulation.None,
})
export class TreeviewComponent {
  /**
   * Read untracked, so a later value doesn't overwrite what the user has arranged.
   */
  readonly treeData = input<readonly CategoryNode[]>();

  /** The tree as the user has arranged it. */
  protected readonly treeNodes = linkedSignal<readonly Node[]>(() =>
    treeOf(untracked(this.treeData) ?? defaultCategories, ({ id, name, children = [] }) => ({
      id,
      text: name,
      children,
    })),
  );
  /**
   * A node may go to the top level, but not into itself or anything below it: `move` takes it out
   * first, and the new parent would be gone with it.
   */
  protected readonly canDrop = (node: Node, parent: Node | undefined) =>
    !parent || !holds(node, parent.id);

  /**
   * Removes the node, then inserts it, so `index` counts the siblings without it: moving A in [A,
   * B, C] to index 2 gives [B, C, A].
   */
  protected move({ node, parent, index }: TreeMove<CategoryNode>): void {
    const without = (nodes: readonly Node[]): readonly Node[] =>
      nodes
        .filter(({ id }) => id !== node.id)
        .map((one) => ({ ...one, children: without(one.children) }));
    const place = (nodes: readonly Node[], below?: Node): readonly Node[] => {
      const placed = nodes.map((one) => ({ ...one, children: place(one.children, one) }));
      // Without a parent both ids are undefined at the top level, so the same comparison finds the
      // place there.
      return below?.id === parent?.id ? placed.toSpliced(index, 0, node) : placed;
    };
    this.treeNodes.update((nodes) => place(without(nodes)));
  }
}

type Node = TreeNode<CategoryNode>;

/** Whether a category is this one, or contains it. */
function holds(node: Node, id: Node['id']): boolean {
  return node.id === id || node.children.some((one) => holds(one, id));
}
