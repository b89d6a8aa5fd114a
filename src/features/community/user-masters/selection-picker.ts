/*
 * Builds the blocks of the user masters, keeps them in order of sequence and reloads dependent
 * masters whenever a choice changes. Changes of lists bubble to `change` on `.Main`, while ticks
 * in trees go straight to `onCheck`; both lead to `RebindListandTree`, whose blocking requests may
 * set off further changes in the lists they rebuild. `choosing` and `rebuilt` keep this recursion
 * finite, and `flag` decides how stored masters are drawn. The choice itself lives only in the
 * page, from where `choiceTexts` reads it.
 */
import {
  masterPages,
  type PickerChildMaster,
  type PickerMaster,
  type PickerRow,
  searchText,
} from '#protocol/community/master-picker';
import { isOn } from '#protocol/is-on';
import {
  checkAllNodes,
  type CheckedNode,
  drawTree,
  isNA,
  looksTicked,
  looksUnticked,
} from './check-tree';
import { choiceTexts } from './chosen-masters';
import { draw } from './draw';
import {
  blocksOf,
  getIsHigherSequence as placeBlock,
  listBlock,
  removeBlocks,
  type ShownMaster,
  treeBlock,
} from './master-blocks';
import { ask, hostBox, tickHostBox } from './host-page';
import { toggleByClick } from './toggle-by-click';

type ID = number | string;

/**
 * Which values of a user master somebody may see, by the check boxes of the page around the picker.
 */
interface MasterAccessFlags {
  readonly allMasterAccess?: boolean;
  readonly selfAccess?: boolean;
  readonly visibleInReportData?: boolean;
  readonly visibleInReportFilter?: boolean;
}

/**
 * Lets administrators choose people by their values in user masters. Its blocks are put into the
 * elements of class `Main`, which must exist already. The operations are global functions. `end`
 * removes the listeners.
 */
export function startMasterPicker() {
  const mains = [...document.querySelectorAll<HTMLElement>('.Main')];
  // Takes the first `.Main` that is still in the page. If none is left, a loose element takes its
  // place, so lookups find nothing and new blocks go unseen.
  const main = () => mains.find(({ isConnected }) => isConnected) ?? draw('div', {});
  const texts = choiceTexts(main);
  /** Whether trees and stored lists can only be read: 1 for yes. */
  let flag = 0;
  /** The masters whose choice has caused the present requests, the first one first. */
  const choosing: string[] = [];
  // Lists that have already passed on their choice in the present chain of requests. It is emptied
  // once the outermost request is done.
  const rebuilt = new Set<string>();

  const shown = (id: ID, name: string, sequence: ID, rows: readonly PickerRow[]): ShownMaster => ({
    id: String(id),
    name,
    sequence,
    rows,
  });

  // Also moves the block into the page if a block with a lower or higher sequence stands there.
  // Only for true does the caller have to append it, as `put` does.
  function getIsHigherSequence(_masterID: ID, sequence: ID, block: Element): boolean {
    return placeBlock(main(), sequence, block);
  }

  function put(master: ShownMaster, block: Element): void {
    if (getIsHigherSequence(master.id, master.sequence, block)) main().append(block);
  }

  function follow({ all, list }: ReturnType<typeof listBlock>): void {
    all.addEventListener('click', () => setAllListBoxItemSelected(all));
    list.addEventListener('click', () => setAllcheckboxSelectedforListBox(list));
  }

  function createListForAuthority(id: ID, name: string, sequence: ID, rows: readonly PickerRow[]) {
    const master = shown(id, name, sequence, rows);
    // The old block has to go first, or the master would stand twice and its old block would count
    // when the place is sought.
    removeBlocks(main(), master.id);
    const built = listBlock(master);
    follow(built);
    put(master, built.block);
  }

  function createListForAuthorityOnEdit(
    id: ID,
    name: string,
    sequence: ID,
    rows: readonly PickerRow[],
  ) {
    const master = shown(id, name, sequence, rows);
    const { block, list } = listBlock(master, { isFramed: true, isStored: true });
    // The box of a framed list gets no click listener of its own. It has no label around it, so
    // the three steps up in `setAllListBoxItemSelected` would end outside the block; `change`
    // handles it instead.
    list.addEventListener('click', () => setAllcheckboxSelectedforListBox(list));
    const locked = () => draw('fieldset', { class: 'locked-master', disabled: '' }, block);
    put(master, flag ? locked() : block);
  }

  function createhtmlForList(
    id: ID,
    name: string,
    sequence: ID,
    rows: readonly PickerRow[],
    access?: MasterAccessFlags | null,
    modify?: string,
  ) {
    const master = shown(id, name, sequence, rows);
    const built = listBlock(master, { isRebuilt: true, isStored: true });
    follow(built);
    put(master, built.block);
    // The NA row counts here too, unlike in `setAllcheckboxSelectedforListBox`. The length is
    // asked because `every` is true for no rows.
    built.all.checked = rows.length > 0 && rows.every(({ checked }) => isOn(checked));
    const without = rows.find((row) => isNA(row.name));
    const box = hostBox(`chk_NA_${id}`);
    // The box of the page for people without a value carries the id of the NA row, or 0 if there
    // is none.
    if (box) box.value = String(without?.id ?? 0);
    // These calls can only tick boxes. A missing `access` or `modify` leaves them as they are.
    tickHostBox(`chk_NA_${id}`, modify === '1' && isOn(without?.checked));
    tickHostBox(`allMaster_${id}`, isOn(access?.allMasterAccess));
    tickHostBox(`self_${id}`, isOn(access?.selfAccess));
    tickHostBox(`chkData_${id}`, isOn(access?.visibleInReportData));
    tickHostBox(`chk_${id}`, isOn(access?.visibleInReportFilter));
  }

  // Takes either a reply with its rows inside or the rows themselves. The second part of `treeID`
  // must be the master's id, since `onCheck` and the texts read it from there: both "treeDemo_7"
  // and "treeDemo_7_44" belong to master 7.
  function createhtmlForTree(
    source: PickerChildMaster | readonly PickerRow[],
    id: ID,
    treeID: string,
    name: string,
    sequence: ID,
  ) {
    const rows = 'lstAuthority' in source ? (source.lstAuthority ?? []) : source;
    const master = shown(id, name, sequence, rows as readonly PickerRow[]);
    removeBlocks(main(), master.id);
    const { all, block, tree } = treeBlock(master, treeID, flag === 1);
    all.addEventListener('click', () => setAlltreeviewCheckBox(all));
    put(master, block);
    drawTree(tree, master.rows, onCheck);
  }

  function createTreeForAuthority(id: ID, name: string, sequence: ID, rows: readonly PickerRow[]) {
    if (rows.length) createhtmlForTree(rows, id, `treeDemo_${id}`, name, sequence);
  }

  function load(masters: readonly PickerMaster[], createList: typeof createListForAuthority) {
    for (const { MasterID, MasterName, Masters, typeOfView } of masters) {
      const standing = blocksOf(main(), String(MasterID));
      // A block that stands is only shown again and not rebuilt, which keeps what the user has
      // chosen in it.
      for (const block of standing) {
        block.hidden = false;
        block.style.display = '';
      }
      const [first] = Masters ?? [];
      if (standing.length || !Masters || !first) continue;
      // Any other kind of view finds no function here and is passed over.
      const create = { ListView: createList, TreeView: createTreeForAuthority }[typeOfView];
      create?.(MasterID, MasterName, first.sequence ?? 0, Masters);
    }
  }

  function callMasterData(masters: readonly PickerMaster[]): void {
    load(masters, createListForAuthority);
  }

  function callMasterDataOnEdit(
    _path: string,
    MasterNames: string,
    Ref_Domain_ID: ID,
    User_Code: string,
    ids: string,
    method: string,
  ): void {
    // The names of the parameters become the keys of the request, so renaming one changes what the
    // server gets.
    const body = JSON.stringify({ MasterNames, Ref_Domain_ID, User_Code, ids });
    const take = (masters: readonly PickerMaster[]) => load(masters, createListForAuthorityOnEdit);
    ask(`${masterPages.stored}${encodeURIComponent(method)}`, body, take);
  }

  function callMasterDataOnEditExecutive(
    ...[path, names, domainID, userCode, ids, method, readOnly]: [
      ...Parameters<typeof callMasterDataOnEdit>,
      number,
    ]
  ): void {
    // Has to be set before the request, because the reply is drawn while the request is still
    // blocking.
    flag = readOnly;
    callMasterDataOnEdit(path, names, domainID, userCode, ids, method);
  }

  /**
   * Loads the lists that depend on a choice. Since masters may depend on each other, the one that
   * was chosen stays, and each list is loaded only once.
   */
  function RebindListandTree(masterID: ID, dataID: ID | readonly ID[], chosen: ID | readonly ID[]) {
    // `dataID` only gives the ending of new tree ids, while `chosen` is what the server searches
    // by. For master 5 with 12 and 13 chosen, the search is "5~12,13" and a dependent tree 8 gets
    // the id "treeDemo_8_12".
    const own = String(masterID);
    const [first] = [dataID].flat();
    choosing.push(own);
    const take = (masters: readonly PickerChildMaster[]) => {
      for (const master of masters) {
        const id = String(master.id);
        const rows = master.lstAuthority ?? [];
        // A master further up the chain keeps its block and its choice, even if the reply has new
        // rows for it.
        if (choosing.includes(id)) continue;
        if (master.typeOfView === 'TreeView') {
          // A tree with new rows is redrawn only if the page has its `Master_` box ticked;
          // otherwise the old one stays.
          if (!rows.length) removeBlocks(main(), id);
          else if (hostBox(`Master_${id}`)?.checked) {
            const treeID = `treeDemo_${id}_${first ?? ''}`;
            createhtmlForTree(master, id, treeID, master.MasterName, master.sequence);
          }
        } else if (master.typeOfView === 'ListView') {
          // The old list goes even if no rows came back, since its values no longer fit the
          // choice.
          removeBlocks(main(), id);
          if (!rows.length) continue;
          createhtmlForList(id, master.MasterName, master.sequence, rows);
          // An outer reply may draw a list again that an inner one has drawn. It then shows the
          // outer rows but doesn't ask a second time.
          if (rebuilt.has(id)) continue;
          rebuilt.add(id);
          const list = main().querySelector(`#${CSS.escape(`select_${id}`)}`);
          // Lets the rows that came back as checked narrow the next level, through `change` and
          // from there this function again.
          list?.dispatchEvent(new Event('change', { bubbles: true }));
        }
      }
    };
    // Must block: the reply and all requests that follow from it run before `pop`. Otherwise
    // `choosing` would be empty by the time the reply is read, and masters that depend on each
    // other could ask forever.
    ask(masterPages.rebind, searchText(`${own}~${String(chosen)}`), take);
    choosing.pop();
    if (!choosing.length) rebuilt.clear();
  }

  function onCheck(_event: Event, treeID: string, node: CheckedNode): void {
    const masterID = treeID.split('_')[1] ?? '';
    const boxes = blocksOf(main(), masterID).flatMap((one) => [...one.querySelectorAll('.chk')]);
    // Goes by the look of the boxes, which the box's own listener has brought up to date before
    // this call.
    if (boxes.some(looksTicked)) {
      if (!hostBox(`Master_${masterID}`)?.checked) return;
      const ticked = texts.getCheckedNodesofTreeForSingleMaster(treeID);
      RebindListandTree(masterID, node.id, ticked);
      setSelectAllCheckBox(treeID);
      return;
    }
    // With the last tick gone, the master is no longer in the text of choices, so the entry just
    // unticked is added: without lists, "," and ",7~44" make ",,7~44".
    const last = node.checked ? '' : `,${masterID}~${node.id}`;
    const search = searchText(texts.getAllMasterandDataId() + last);
    const refresh = (masters: readonly PickerChildMaster[]) => {
      for (const { id, MasterName, lstAuthority, sequence, typeOfView } of masters) {
        removeBlocks(main(), String(id));
        const rows = lstAuthority ?? [];
        if (!rows.length) continue;
        const isTree = typeOfView === 'TreeView';
        const create = isTree ? createTreeForAuthority : createListForAuthority;
        create(id, MasterName, sequence, rows);
      }
    };
    // This one needn't block, because `refresh` only redraws blocks and uses neither `choosing`
    // nor `rebuilt`.
    ask(masterPages.refresh, search, refresh, false);
  }

  function setAllListBoxItemSelected(box: HTMLInputElement): void {
    // Climbs from the box over its label and the zone to the block, just as `listBlock` nests them
    // for lists without a frame.
    const list = box.parentElement?.parentElement?.parentElement?.querySelector('select');
    for (const option of list?.options ?? []) option.selected = box.checked;
  }

  function setAllcheckboxSelectedforListBox(list: HTMLSelectElement): void {
    const all = list.parentElement?.querySelector<HTMLInputElement>('.selectAll');
    // NA may stay unselected: with 12, 13 and 14 chosen and 15 being NA, the box is ticked. A list
    // without options counts as fully selected.
    if (all) all.checked = [...list.options].every((one) => one.selected || isNA(one.text));
  }

  function setSelectAllCheckBox(treeID: string): void {
    const all = hostBox(`selectAll_${treeID.split('_')[1] ?? ''}`);
    const boxes = [...(document.getElementById(treeID)?.querySelectorAll('.chk') ?? [])];
    const isOpen = (box: Element) =>
      looksUnticked(box) && !isNA(box.nextElementSibling?.textContent ?? '');
    // An unticked NA entry doesn't keep the box from being ticked, as with lists.
    if (all) all.checked = !boxes.some(isOpen);
  }

  /** Changes only the look of the boxes. */
  function setAlltreeviewCheckBox(box: HTMLInputElement): void {
    for (const { classList } of box.parentElement?.querySelectorAll('.chk') ?? []) {
      for (const look of ['checkbox_true_full', 'checkbox_true_part'])
        classList.toggle(look, box.checked);
      classList.toggle('checkbox_false_full', !box.checked);
    }
  }

  const operations = {
    ...texts,
    callMasterData,
    callMasterDataOnEdit,
    callMasterDataOnEditExecutive,
    createhtmlForList,
    createhtmlForTree,
    createListForAuthority,
    createListForAuthorityOnEdit,
    createTreeForAuthority,
    getIsHigherSequence,
    onCheck,
    RebindListandTree,
    setAllcheckboxSelectedforListBox,
    setAllListBoxItemSelected,
    setAlltreeviewCheckBox,
    setSelectAllCheckBox,
  };

  function change({ target }: Event): void {
    if (target instanceof HTMLSelectElement && target.matches('.lstSelect')) {
      const values = [...target.selectedOptions].map(({ value }) => value);
      // The keyboard changes lists, too. A list that was just loaded has set its box already.
      if (!choosing.length) setAllcheckboxSelectedforListBox(target);
      // An emptied list asks for nothing, so the lists that depend on it stay as they are.
      if (values.length) RebindListandTree(target.id.split('_')[1] ?? '', values, values);
    } else if (target instanceof HTMLInputElement && target.matches('.selectAll')) {
      const block = target.closest('.Sequenceloop');
      const list = block?.querySelector<HTMLSelectElement>('select.lstSelect');
      if (!list) {
        // A tree has no list box. Its boxes are ticked together with their looks, and no request
        // is sent.
        if (block) checkAllNodes(block, target.checked);
        return;
      }
      for (const option of list.options) option.selected = target.checked;
      // Sends the new choice through the first branch, so that selecting all causes one request
      // with all values. It has to bubble, since the listener sits on `.Main`.
      list.dispatchEvent(new Event('change', { bubbles: true }));
    }
  }

  // One signal serves the listeners on all `.Main` elements, so `end` takes them off together.
  const stop = new AbortController();
  for (const one of mains) {
    toggleByClick(one, stop.signal);
    one.addEventListener('change', change, { signal: stop.signal });
  }
  // Makes the operations callable by their plain names from the page around the picker. They stay
  // there after `end`.
  Object.assign(window, operations);
  return { ...operations, end: () => stop.abort() };
}
