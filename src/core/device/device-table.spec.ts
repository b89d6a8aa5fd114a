/*
 * Checks that a table stored as JSON survives overlapping calls, failed writes and damaged
 * content. Every test starts with a new phone and table, and some go past the table to
 * `phone.disk` to place raw text or to fill the disk.
 */
import { TestPhone } from '#testing/test-phone';
import { BrowserDevice } from './browser-device';
import { DeviceTable } from './device-table';

const path = 'data/rows.json';
let phone: TestPhone;
let table: DeviceTable<number[]>;

beforeEach(() => {
  phone = new TestPhone();
  table = new DeviceTable(phone, 'rows.json');
});

it('fails for a table that was never written, and knows an empty file', async () => {
  await expect(table.read()).rejects.toMatchObject({ code: 'missing' });
  await table.write([]);
  expect(await table.read()).toEqual([]);
  phone.disk.write(path, '');
  expect(await table.read()).toBeNull();
});

it('loses no change when writers overlap', async () => {
  const add = (row: number) => table.change([], (rows) => [...rows, row]);
  // All four calls start before the first ends. Each `add` must see the rows of the one before;
  // otherwise a later write would drop them.
  await Promise.all([add(1), add(2), table.read(), add(3)]);
  expect(await table.read()).toEqual([1, 2, 3]);
});

it('keeps the old table when a write fails, says so, and goes on', async () => {
  await table.write([1]);
  phone.disk.isFull = true;
  await expect(table.write([2])).rejects.toMatchObject({ code: 'full' });
  // A second failure shows that the first didn't block the queue.
  await expect(table.change([], () => [3])).rejects.toMatchObject({ code: 'full' });
  phone.disk.isFull = false;
  expect(await table.read()).toEqual([1]);
});

it('keeps a damaged table aside before an empty one takes its place', async () => {
  phone.disk.write(path, '[1, 2');
  await expect(table.read()).rejects.toMatchObject({ code: 'damaged' });
  await table.write([]);
  expect(phone.disk.read(`${path}.damaged`)).toBe('[1, 2');

  phone.disk.write(path, '[3, 4');
  // The damaged rows count as none, so the change starts from `[]` and only 5 remains.
  expect(await table.change([], (rows) => [...rows, 5])).toEqual([5]);
});

it('writes nothing in a browser that is no phone', async () => {
  const inBrowser = new DeviceTable(new BrowserDevice(), 'rows.json');
  expect(await inBrowser.write([1])).toEqual([1]);
  await expect(inBrowser.read()).rejects.toMatchObject({ code: 'missing' });
});
