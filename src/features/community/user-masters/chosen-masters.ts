/*
 * Reads the present choice from the blocks on the page and writes it as the delimited texts that
 * the server takes. `readChosen` turns a list box or the ground of a tree into one common form,
 * and the functions of `choiceTexts` differ only in which of these they take and how they join
 * them. Nothing is kept between calls.
 */
import { nodesIn } from './check-tree';

/** The choice in a list box or tree. */
interface Chosen {
  readonly masterID: string;
  readonly masterName: string;
  readonly ids: readonly string[];
  readonly names: readonly string[];
  /** Whether all values are chosen, except the entry for people without one. */
  readonly isAll: boolean;
  /** The value of the ticked box for people without a value, with "|" behind it; "" for none. */
  readonly without: string;
  readonly isReported: boolean;
  readonly isOwn: boolean;
}

function readChosen(place: Element): Chosen {
  const block = place.closest('.Sequenceloop') ?? place;
  const list = place instanceof HTMLSelectElement ? place : undefined;
  const nodes = list
    ? [...list.selectedOptions].map(({ value: id, text: name }) => ({ id, name }))
    : nodesIn(place).filter(({ checked }) => checked);
  const without = block.querySelector<HTMLInputElement>('input.NA:checked');
  // For a list, the boxes for the flags may stand anywhere in its block; for a tree, only those
  // within its own `div.left` count.
  const around = list ? block : place;
  const treeOrList = list ?? place.querySelector('ul[id]');
  // The master's id is the second part of the element's id: "select_5" gives "5", and
  // "treeDemo_7_44" gives "7". `isAll` goes by number alone, so 3 chosen options out of 4 make it
  // true. A tree has no length, and the comparison with NaN makes it false.
  return {
    masterID: treeOrList?.id.split('_')[1] ?? '',
    masterName: block.querySelector('.lblMasterName')?.textContent ?? '',
    ids: nodes.map(({ id }) => id),
    names: nodes.map(({ name }) => name),
    isAll: nodes.length === (list?.length ?? Number.NaN) - 1,
    without: without ? `${without.value}|` : '',
    isReported: Boolean(around.querySelector('input.InReport:checked')),
    isOwn: Boolean(around.querySelector('input.self:checked')),
  };
}

/**
 * The choice within `main`, as texts for the server. Double commas and those at the end belong to
 * them.
 */
export function choiceTexts(main: () => ParentNode) {
  const read = (places: string) => [...main().querySelectorAll(places)].map(readChosen);
  const lists = () => read('select.lstSelect');
  const trees = () => read('div.left');
  const named = (all: readonly Chosen[], name: string) =>
    all.filter(({ masterName }) => masterName === name);
  const idsOf = (all: readonly Chosen[]) => all.map(({ ids }) => ids.join());
  const namesOf = (all: readonly Chosen[]) => all.map(({ names }) => names.join()).join();
  const values = ({ ids, without }: Chosen) => without + ids.map((id) => `${id}|`).join('');
  const flags = ({ isOwn, isReported, masterID }: Chosen, isAll: boolean) =>
    `${masterID}~${isReported}~${isOwn}~${isAll}~`;

  return {
    getAllMasterandDataIdCommaSeprated(): string {
      // Lists come first, then trees: "12,13,14,7" and "44,45" become "12,13,14,7,44,45". Without
      // ticks the comma stays at the end, as in "12,13,14,7,"; without chosen list entries the
      // leading one is cut off.
      const listed = idsOf(lists()).filter(Boolean).join();
      const ticked = trees().map(({ ids }) => ids.filter(Boolean).join());
      const parts = [listed, ticked.filter(Boolean).join()].map((part) =>
        part === ',' ? '' : part,
      );
      return parts.some(Boolean) ? parts.join().replace(/^,/, '') : '';
    },
    // Unlike the ids, the names keep an empty place for a list or tree without a choice, so an
    // empty page gives ",".
    getAllMasterandDataNameCommaSeprated: (): string => `${namesOf(lists())},${namesOf(trees())}`,
    getSingleMasterandDataIdCommaSeprated(name: string): string {
      const listed = idsOf(named(lists(), name)).filter(Boolean).join();
      return `${listed},${idsOf(named(trees(), name)).join()}`;
    },
    getSingleMasterandDataNameCommaSeprated: (name: string): string =>
      `${namesOf(named(lists(), name))},${namesOf(named(trees(), name))}`,
    getSelectedNodesOfList: (): string =>
      lists()
        .map((one) => `${flags(one, one.isAll)}${values(one)},`)
        .join(''),
    // A tree without ticks leaves out its flags but keeps both commas. With 44 and 45 ticked,
    // master 7 gives "7~false~false~false~,44|45|,".
    getCheckedNodesofTree: (): string =>
      trees()
        .map((one) => `${one.ids.length ? flags(one, false) : ''},${values(one)},`)
        .join(''),
    // Covers list boxes only. Lists 5 and 6 give "5~12|13|14|,6~7|,,", and a page without lists
    // gives ",".
    getAllMasterandDataId: (): string =>
      `${lists()
        .map((one) => `${one.masterID}~${values(one)},`)
        .join('')},`,
    // The text starts with a comma before the first id, as in ",44,45". It is empty if nothing is
    // ticked or no tree has this id.
    getCheckedNodesofTreeForSingleMaster(treeID: string): string {
      const tree = document.getElementById(treeID);
      const nodes = tree ? nodesIn(tree) : [];
      return nodes.map(({ checked, id }) => (checked ? `,${id}` : '')).join('');
    },
  };
}
