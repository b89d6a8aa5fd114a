/*
 * Draws the rows of a user master as nested lists of check boxes and reads their state back. A box
 * keeps its state twice, as its `checked` property and as a class for its look; `checkBox` sets
 * both together, for a single tick as well as for `checkAllNodes`. No state is held outside the
 * page: `nodeOf` takes id, name and tick from the box and the element behind it.
 */
import type { PickerRow } from '#protocol/community/master-picker';
import { isOn } from '#protocol/is-on';
import { linkRows } from '#ui/pick-tree/pick-rows';
import type { TreeNode } from '#ui/tree/tree-rows';
import { draw } from './draw';

/** An entry of the tree with its box. */
export interface CheckedNode {
  readonly id: string;
  readonly name: string;
  readonly checked: boolean;
}

const ticked = ['checkbox_true_full', 'checkbox_true_full_focus'];
const partly = ['checkbox_true_part', 'checkbox_true_part_focus'];
const unticked = ['checkbox_false_full', 'checkbox_false_full_focus'];

const boxesIn = (place: ParentNode) => [...place.querySelectorAll<HTMLInputElement>('input.chk')];
const has = (box: Element, looks: readonly string[]) =>
  looks.some((look) => box.classList.contains(look));

/**
 * Goes by the classes and not by `checked`, so a box whose look alone was changed counts by that
 * look. A partly ticked look counts as ticked.
 */
export const looksTicked = (box: Element) => has(box, [...ticked, ...partly]);
export const looksUnticked = (box: Element) => has(box, unticked);
export const isNA = (name: string | null) => name?.trim() === 'NA';

/**
 * Fills a tree with boxes. A tick changes no other entry. `onCheck` is called when the user has
 * ticked one.
 */
export function drawTree(
  tree: HTMLElement,
  rows: readonly PickerRow[],
  onCheck: (event: Event, treeID: string, node: CheckedNode) => void,
): void {
  // Ids are compared as strings, since a box carries its id as text: a row with id 44 is found as
  // "44".
  const chosen = new Set(rows.filter((row) => isOn(row.checked)).map(({ id }) => String(id)));
  const item = ({ value: id, text, children }: TreeNode<string>): HTMLElement => {
    const box = draw('input', { type: 'checkbox', class: 'chk', value: id });
    checkBox(box, chosen.has(id));
    box.addEventListener('change', (event) => {
      event.stopPropagation(); // the blocks' own listener is only for lists
      checkBox(box, box.checked);
      onCheck(event, tree.id, nodeOf(box));
    });
    // The text has to stay the element right behind the box, because `nodeOf` reads the name from
    // there.
    const own = draw('li', {}, draw('label', {}, box, draw('span', {}, text)));
    if (children.length) own.append(draw('ul', {}, ...children.map(item)));
    return own;
  };
  const flat = rows.map(({ id, name, parentID }) => ({ id, text: name, parent: parentID }));
  tree.replaceChildren(...linkRows(flat).map(item));
}

function checkBox(box: HTMLInputElement, isTicked: boolean): void {
  box.checked = isTicked;
  // Takes off the focused and partly ticked looks as well, so that no old class is left beside the
  // new one.
  box.classList.remove(...ticked, ...partly, ...unticked);
  box.classList.add(isTicked ? 'checkbox_true_full' : 'checkbox_false_full');
}

function nodeOf(box: HTMLInputElement): CheckedNode {
  return { id: box.value, name: box.nextElementSibling?.textContent ?? '', checked: box.checked };
}

export const nodesIn = (tree: ParentNode): readonly CheckedNode[] => boxesIn(tree).map(nodeOf);

export function checkAllNodes(tree: ParentNode, isTicked: boolean): void {
  for (const box of boxesIn(tree)) checkBox(box, isTicked);
}
