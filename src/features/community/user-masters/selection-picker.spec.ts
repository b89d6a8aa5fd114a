/*
 * Runs the picker on a small page with one `.Main` and checks the texts it returns, the blocks it
 * draws and the requests it sends. `OldPages` stands in for XMLHttpRequest: it notes each request
 * in `asked` and answers at once from `replies` or `stored`. A test therefore sets its replies
 * first, then loads masters, and can look at the result right after a choice.
 */
import type { PickerChildMaster, PickerRow } from '#protocol/community/master-picker';
import { startMasterPicker } from './selection-picker';

type Rows = readonly (readonly [id: number, name: string, more?: Partial<PickerRow>])[];
/**
 * All rows of a master carry its sequence, because the picker takes the place of a loaded block
 * from the first row.
 */
const rowsOf = (sequence: number, rows: Rows): PickerRow[] =>
  rows.map(([id, name, more]) => ({ id, name, sequence, ...more }));
const master = (id: number, sequence: number, rows: Rows, typeOfView = 'ListView') => ({
  MasterID: id,
  MasterName: `M${id}`,
  typeOfView,
  Masters: rowsOf(sequence, rows),
});
const dependent = (id: number, rows: Rows): PickerChildMaster => ({
  id,
  MasterName: `M${id}`,
  sequence: id,
  typeOfView: 'ListView',
  lstAuthority: rowsOf(id, rows),
});

/** The searches that were sent, and the replies to them. */
let asked: string[];
let replies: Record<string, readonly PickerChildMaster[]>;
/** The reply to any other request. */
let stored: readonly unknown[];
let picker: ReturnType<typeof startMasterPicker>;

/**
 * Calls `onload` within `send`, as a blocking request does. The picker needs this order, since it
 * remembers the chosen masters only until `send` returns.
 */
class OldPages {
  status = 200;
  responseText = '';
  onload?: () => void;
  private path = '';
  open(_method: string, path: string): void {
    // Keeps only the last part of the path, which is the name of the page method.
    this.path = path.split('/').at(-1) ?? '';
  }
  setRequestHeader(): void {
    // The older pages on the server need no headers.
  }
  send(body: string): void {
    // A search is noted without its wrapping; a body without `searchString` is noted whole.
    const [, search = body] = /'searchString':'(.*)'/.exec(body) ?? [];
    asked.push(`${this.path} ${search}`);
    this.responseText = JSON.stringify({ d: replies[search] ?? stored });
    this.onload?.();
  }
}

beforeEach(() => {
  asked = [];
  replies = {};
  stored = [];
  vi.stubGlobal('XMLHttpRequest', OldPages);
  // The ticked `Master_7` lets ticks in the tree of master 7 request dependent masters. The picker
  // looks for `.Main` once, when it starts, so the page has to be there before it.
  document.body.innerHTML = '<input type="checkbox" id="Master_7" checked><div class="Main"></div>';
  picker = startMasterPicker();
});
afterEach(() => {
  // Ends the picker while its page and the stub still stand.
  picker.end();
  document.body.innerHTML = '';
  vi.unstubAllGlobals();
});

const find = (place: string) => document.querySelector<HTMLElement>(place);
const listOf = (id: number) => document.querySelector<HTMLSelectElement>(`#select_${id}`);
const allOf = (id: number) => document.querySelector<HTMLInputElement>(`#selectAll_${id}`);
const order = () => [...document.querySelectorAll('.lblMasterName')].map((one) => one.textContent);
const press = (place: string) => find(place)?.click();
/**
 * Sets the whole choice of a list, so values that aren't named are deselected; without values the
 * list is emptied. Setting `selected` fires no event, hence the `change` sent by hand, which must
 * bubble to reach the listener on `.Main`.
 */
function choose(id: number, ...values: number[]): void {
  const list = listOf(id);
  for (const option of list?.options ?? []) option.selected = values.includes(Number(option.value));
  list?.dispatchEvent(new Event('change', { bubbles: true }));
}
const four: Rows = [
  [12, 'a'],
  [13, 'b'],
  [14, 'c'],
  [15, 'NA'],
];
const tree: Rows = [
  [44, 'x'],
  [45, 'y', { parentID: 44 }],
];

it('orders the masters by their sequence, and keeps the choice of those that stand', () => {
  const masters = [master(1, 3, [[1, 'a']]), master(2, 1, [[2, 'b']]), master(3, 2, [[3, 'c']])];
  // Masters 3 and 4 share sequence 2. The later one goes right behind the last block with a lower
  // sequence, which is M2, and so stands before M3. Master 5 has no rows and gets no block.
  picker.callMasterData([...masters, master(4, 2, [[4, '<b>d']]), master(5, 9, [])]);
  expect(order()).toEqual(['M2', 'M4', 'M3', 'M1']);
  choose(2, 2);
  // Loading masters that already stand only shows their blocks again, so the chosen "2" is still
  // there and M4 isn't removed.
  picker.callMasterData(masters);
  expect(order()).toHaveLength(4);
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('2,');
});

it('tells a choice in all forms', () => {
  const texts = () => [
    picker.getAllMasterandDataIdCommaSeprated(),
    picker.getAllMasterandDataNameCommaSeprated(),
    picker.getSingleMasterandDataIdCommaSeprated('M5'),
    picker.getSingleMasterandDataIdCommaSeprated('M7'),
    picker.getSingleMasterandDataNameCommaSeprated('M7'),
    picker.getSelectedNodesOfList(),
    picker.getCheckedNodesofTree(),
    picker.getAllMasterandDataId(),
    picker.getCheckedNodesofTreeForSingleMaster('treeDemo_7'),
  ];
  // With no blocks, the ids give an empty text, while the names still have the comma between lists
  // and trees.
  expect(texts().slice(0, 2)).toEqual(['', ',']);
  picker.callMasterData([
    master(5, 1, four),
    master(6, 2, [[7, 'd']]),
    master(7, 3, tree, 'TreeView'),
  ]);
  // Three of the four options are chosen, which gives `true` as the last flag of master 5 below.
  // Master 6 has its only option chosen and gets `false`.
  choose(5, 12, 13, 14);
  choose(6, 7);
  expect(texts()[0]).toBe('12,13,14,7,');
  press('[value="44"]');
  press('[value="45"]');
  expect(texts()).toEqual([
    '12,13,14,7,44,45',
    'a,b,c,d,x,y',
    '12,13,14,',
    ',44,45',
    ',x,y',
    '5~false~false~true~12|13|14|,6~false~false~false~7|,',
    '7~false~false~false~,44|45|,',
    '5~12|13|14|,6~7|,,',
    ',44,45',
  ]);
});

it('narrows level after level, and never asks in circles', () => {
  // Master 5 leads to 6 and 8, 6 leads back to 5 and on to 8, and 8 leads back to 6. Replies for
  // masters that are still choosing are passed over, which ends the circle after three requests.
  replies['5~12,13'] = [dependent(6, [[61, 'd', { checked: 'True' }]]), dependent(8, [[81, 'f']])];
  replies['6~61'] = [dependent(5, [[12, 'a']]), dependent(8, [[82, 'g', { checked: 1 }]])];
  replies['8~82'] = [dependent(6, [[62, 'e', { checked: true }]])];
  picker.callMasterData([master(5, 5, four), master(6, 6, [[60, 'z']]), master(8, 8, [[80, 'z']])]);
  choose(5, 12, 13);
  const path = 'getChildMasterandThierDataForUserSide';
  expect(asked).toEqual([`${path} 5~12,13`, `${path} 6~61`, `${path} 8~82`]);
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('12,13,61,');
  // The inner reply has drawn list 8 with "g" first. Then the loop over the reply for master 5
  // goes on and draws it again with "f", without another request.
  expect(listOf(8)?.textContent).toBe('f');

  asked = [];
  // A list without a choice sends nothing.
  choose(5);
  expect(asked).toEqual([]);
});

it('ticks "all" of a rebuilt list only when nobody is left out', () => {
  const chosen = { checked: true };
  replies['5~12'] = [
    dependent(6, [
      [61, 'd', chosen],
      [62, 'NA'],
    ]),
    dependent(8, [[81, 'f', chosen]]),
  ];
  picker.callMasterData([master(5, 5, four)]);
  choose(5, 12);
  // Row 62 isn't checked, so the box of list 6 stays empty although the NA entry is hidden. The
  // `change` that follows a rebuild must not work the box out again, since that would pass over NA
  // and tick it.
  expect([allOf(6)?.checked, allOf(8)?.checked]).toEqual([false, true]);
});

it('asks for a tree’s masters with all its ticks, and anew once the last one is gone', () => {
  picker.callMasterData([master(7, 1, tree, 'TreeView')]);
  press('[value="44"]');
  press('[value="45"]');
  expect(allOf(7)?.checked).toBe(true);
  press('[value="45"]');
  press('[value="44"]');
  // The first three texts hold the ticks that are left, each with a comma before it. In the last
  // one nothing is ticked: "," stands for no lists, and ",7~44" names the entry that was unticked.
  expect(asked).toEqual([
    'getChildMasterandThierDataForUserSide 7~,44',
    'getChildMasterandThierDataForUserSide 7~,44,45',
    'getChildMasterandThierDataForUserSide 7~,44',
    'getChildMasterandThierData ,,7~44',
  ]);
});

it('selects all with the one that stands for nobody, and one more by a plain click', () => {
  picker.callMasterData([master(5, 1, four)]);
  press('#selectAll_5');
  // One click on the box leads to one request, and the NA entry with id 15 is sent along.
  expect(asked).toEqual(['getChildMasterandThierDataForUserSide 5~12,13,14,15']);
  const option = find('option[value="13"]');
  option?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  expect(asked.at(-1)).toContain('5~12,14,15');
  expect(asked).toHaveLength(2);
  expect(allOf(5)?.checked).toBe(false);
});

it('shows a stored choice, which nobody can change where it is only for reading', () => {
  // The NA row is stored as checked, but its option is hidden and not selected, so 15 is missing
  // from the ids below.
  const chosen: Rows = [
    [12, 'a', { checked: 1 }],
    [13, 'b'],
    [15, 'NA', { checked: true }],
  ];
  const ticked: Rows = [[44, 'x', { checked: '1' }]];
  stored = [master(5, 2, chosen), master(7, 1, ticked, 'TreeView')];
  picker.callMasterDataOnEditExecutive('', 'ALL', 3, 'ana', '12,44', 'GetMasters', 1);
  expect(asked).toEqual([
    'GetMasters {"MasterNames":"ALL","Ref_Domain_ID":3,"User_Code":"ana","ids":"12,44"}',
  ]);
  expect(order()).toEqual(['M7', 'M5']);
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('12,44');
  expect(listOf(5)?.matches('fieldset[disabled] select')).toBe(true);
  expect(find('#treeDemo_7')?.style.pointerEvents).toBe('none');

  // Blocks that stand would be kept as they are, with their fieldset, so they have to go before
  // the same masters are loaded for editing.
  document.querySelector('.Main')?.replaceChildren();
  picker.callMasterDataOnEditExecutive('', 'ALL', 3, 'ana', '12,44', 'GetMasters', 0);
  expect(find('fieldset')).toBeNull();
});
