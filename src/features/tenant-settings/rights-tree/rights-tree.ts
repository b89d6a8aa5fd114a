/*
 * Keeps the state behind a tree with boxes for rights. The boxes' state is derived from the
 * `rights` model through `has`, `hasAll` and `hasAny`, and `tick` replaces that model, which also
 * tells the parent. `found` follows the search of the inner tree.
 */
import { booleanAttribute, Component, computed, input, model, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Tree } from '#ui/tree/tree';
import { allNodes, type TreeNode } from '#ui/tree/tree-rows';
import { type Right, rightNames, type Rights, tickRights } from './rights';

/** A tree of menu entries, with boxes for the rights to view, edit and delete. */
@Component({
  selector: 'app-rights-tree',
  templateUrl: './rights-tree.html',
  imports: [TranslatePipe, Tree],
})
export class RightsTree {
  readonly nodes = input.required<readonly TreeNode[] | undefined>();
  /** Whether folders have no boxes. */
  readonly leavesOnly = input(false, { transform: booleanAttribute });
  readonly rights = model.required<Rights>();

  protected readonly rightNames = rightNames;
  /**
   * A required query throws when read before the view exists, so `found` can't be read in the
   * constructor.
   */
  private readonly tree = viewChild.required<Tree<unknown>>(Tree);
  /** The entries that the search finds. Others keep their rights. */
  protected readonly found = computed(() =>
    allNodes(this.tree().found()).filter((node) => this.isOffered(node)),
  );

  /**
   * With `leavesOnly`, an entry that has children is left out, here and in `found`.
   */
  protected isOffered({ children }: TreeNode): boolean {
    return !this.leavesOnly() || !children.length;
  }

  /**
   * The map's keys are numbers, so the id is converted first: looking up "12" would miss 12.
   */
  protected has({ id }: TreeNode, right: Right): boolean {
    return this.rights().get(Number(id))?.has(right) ?? false;
  }

  /**
   * For an empty list this is true, while `hasAny` is false.
   */
  protected hasAll(nodes: readonly TreeNode[]): boolean {
    const rights = this.rights();
    return nodes.every(({ id }) => rights.get(Number(id))?.size === rightNames.length);
  }

  protected hasAny(nodes: readonly TreeNode[]): boolean {
    const rights = this.rights();
    return nodes.some(({ id }) => rights.get(Number(id))?.size);
  }

  /**
   * Sets a new map, since a signal wouldn't notice a change inside the old one.
   */
  protected tick(nodes: readonly TreeNode[], ticked: readonly Right[], isOn: boolean): void {
    this.rights.set(tickRights(this.rights(), nodes, ticked, isOn));
  }
}
