import type { PickerRow } from '#protocol/community/master-picker';
import { isOn } from '#protocol/is-on';
import { isNA } from './check-tree';
import { draw } from './draw';

/** A user master that shows as a block. */
export interface ShownMaster {
  readonly id: string;
  readonly name: string;
  readonly sequence: number | string;
  readonly rows: readonly PickerRow[];
}

/** The differences between the three forms of a list. */
export interface ListForm {
  /** Whether the stored rows are chosen, and people without a value can't be. */
  readonly isStored?: boolean;
  readonly isFramed?: boolean;
  readonly isRebuilt?: boolean;
}

const requiredMessage = () =>
  draw(
    'span',
    { class: 'requiredMessage', hidden: '', style: 'color: red' },
    '*Field is required.',
  );

function frame({ id, name, sequence, rows }: ShownMaster, looks: string, label: HTMLElement) {
  label.className = 'lblMasterName';
  label.append(name);
  const rank = isOn(rows[0]?.isPrimary) ? 'Primary' : 'Secondary';
  const names = `Sequenceloop Sequence_${sequence} dvMaster_${id} ${looks} ${rank}`;
  return draw('div', { class: names }, label);
}

const selectAll = (id: string) =>
  draw('input', { type: 'checkbox', class: 'selectAll', id: `selectAll_${id}` });

function zone(box: HTMLElement): HTMLElement {
  const label = draw(
    'label',
    { class: 'm-checkbox select_all' },
    box,
    'Select All',
    draw('span', {}),
  );
  return draw('div', { class: 'zoneselect_all' }, label);
}

/** A user master as a list box, with a box that selects all. */
export function listBlock(master: ShownMaster, form: ListForm = {}) {
  const { id, rows } = master;
  const { isFramed = false, isRebuilt = false, isStored = false } = form;
  const looks = isFramed ? 'dvMasterList Master' : 'dvMasterList Master col-md-6';
  const block = frame(master, looks, draw('label', { for: `select_${id}` }));
  const all = selectAll(id);
  const list = draw('select', { id: `select_${id}`, class: 'lstSelect', multiple: '' });
  for (const row of rows) {
    const option = draw('option', { value: String(row.id) }, row.name);
    if (isStored && isNA(row.name)) option.hidden = true;
    else if (isStored) option.selected = isOn(row.checked);
    list.append(option);
  }
  const bare = () => draw('div', { class: 'zoneselect_all' }, all, 'Select All');
  if (isFramed) all.setAttribute('aria-label', 'Select All');
  block.append(isFramed ? bare() : zone(all));
  if (isRebuilt) block.append(draw('br', {}));
  block.append(list);
  if (!isRebuilt) block.append(requiredMessage());
  if (isFramed) block.style.border = '1px solid gray';
  return { all, block, list };
}

/** A user master as a tree, which is filled later. */
export function treeBlock(master: ShownMaster, treeID: string, isReadOnly: boolean) {
  const block = frame(master, 'Master col-md-6', draw('label', { id: `${treeID}_name` }));
  const all = selectAll(master.id);
  const tree = draw('ul', { id: treeID, class: 'check-tree', 'aria-labelledby': `${treeID}_name` });
  if (isReadOnly)
    Object.assign(tree, { inert: true }).style.cssText = 'pointer-events: none; opacity: 0.6';
  block.append(
    zone(all),
    draw('div', { class: 'check-tree-ground left' }, tree),
    requiredMessage(),
  );
  return { all, block, tree };
}

const sequenceOf = (block: Element) => Number(block.classList[1]?.split('_')[1]);
/** The block with its frame, which locked ones have. */
const whole = (block: Element) => block.closest('fieldset.locked-master') ?? block;

/** Puts a new block into its place by its sequence. Returns true if it belongs at the end. */
export function getIsHigherSequence(
  main: Element,
  sequence: number | string,
  block: Element,
): boolean {
  const standing = [...main.querySelectorAll('.Sequenceloop')];
  const before = standing.findLast((one) => sequenceOf(one) < Number(sequence));
  const behind = standing.find((one) => sequenceOf(one) > Number(sequence));
  if (before) whole(before).after(block);
  else if (behind) whole(behind).before(block);
  return !before && !behind;
}

export function blocksOf(main: Element, id: string): readonly HTMLElement[] {
  return [...main.querySelectorAll<HTMLElement>(`.dvMaster_${CSS.escape(id)}`)];
}

export function removeBlocks(main: Element, id: string): void {
  for (const block of blocksOf(main, id)) whole(block).remove();
}
