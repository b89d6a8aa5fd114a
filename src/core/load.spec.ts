import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { load } from './load';

interface Both {
  readonly days: readonly object[];
  readonly years: readonly object[];
}

it.each([
  [null, 'ready', []],
  ['', 'ready', []],
  [[null], 'ready', []],
  [[{ id: 1 }], 'ready', [{ id: 1 }]],
  [{ Message: 'No rights' }, 'failed', []],
])('takes %j for a list: %s', async (reply, status, value) => {
  const list = TestBed.runInInjectionContext(() => {
    return load('unlogged', () => of(reply as readonly object[]), []);
  });
  await vi.waitFor(() => expect(list.status()).toBe(status));
  expect(list.value()).toEqual(value);
});

it('takes nothing for an empty list among others', async () => {
  const reply = { days: null, years: [{ id: 1 }], name: 'x' };
  const both = TestBed.runInInjectionContext(() => {
    return load('unlogged', () => of(reply as unknown as Both), { days: [], years: [] });
  });
  await vi.waitFor(() => expect(both.isReady()).toBe(true));
  expect(both.value()).toEqual({ ...reply, days: [] });
});
