/*
 * Runs `load` against replies, refusals, failures and late answers, and checks the status and
 * value that a page would see. Each request is an observable made in the test, so no server takes
 * part, and the place 'unlogged' keeps failures out of the log. `load` sends from an Angular
 * effect, so a test either polls with `vi.waitFor` or flushes effects with `TestBed.tick()` before
 * it looks. The device is shared through the `Device` provider, and its `isOnline` signal plays
 * the network.
 */
import { Injector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { defer, of, Subject, throwError } from 'rxjs';
import { BrowserDevice } from './device/browser-device';
import { Device } from './device/device';
import { load } from './load';

let device: BrowserDevice;
// A new device for each test, so that one left offline doesn't change how the next test starts.
beforeEach(() => {
  device = new BrowserDevice();
  TestBed.configureTestingModule({ providers: [{ provide: Device, useValue: device }] });
});

interface Both {
  readonly days: readonly object[];
  readonly years: readonly object[];
}

// An empty reply and a refusal both leave `[]`, so the status alone tells them apart: 'No records
// found' is "ready", 'You have no access to these records' is "failed". The last two rows hold
// "not" in real data, which must come through unchanged.
it.each([
  [null, 'ready', []],
  ['', 'ready', []],
  [[null], 'ready', []],
  [[{ id: 1 }], 'ready', [{ id: 1 }]],
  [{ Message: 'No rights' }, 'failed', []],
  [[{ Message: 'Session limit exceeded' }], 'failed', []],
  [[{ response: 'DATAISNOTEXISTS' }], 'ready', []],
  ['No records found', 'ready', []],
  [[{ response: 'No templates found' }], 'ready', []],
  ['You have no access to these records', 'failed', []],
  [['Not started'], 'ready', ['Not started']],
  [[{ Message: '<p>Do not lift</p>' }], 'ready', [{ Message: '<p>Do not lift</p>' }]],
])('takes %j for a list: %s', async (reply, status, value) => {
  const list = TestBed.runInInjectionContext(() => {
    return load('unlogged', () => of(reply as readonly object[]), []);
  });
  // The status has to come first: while it is still "loading", `value` is `[]` as well, and the
  // check below would pass too early for most rows.
  await vi.waitFor(() => expect(list.status()).toBe(status));
  expect(list.value()).toEqual(value);
});

// Here `empty` is an object, so a refusal is judged on the reply as a whole. The same `Status: 0`
// can go either way: 'Come back on Monday' fails, 'Nothing here yet' counts as having no data.
it.each([
  [{ Status: 0, Message: 'Session limit exceeded' }, 'failed'],
  ['Session limit exceeded', 'failed'],
  ['FAILED', 'failed'],
  [{ Status: 0, Message: 'Come back on Monday' }, 'failed'],
  [{ Status: 0, Message: 'No records found' }, 'ready'],
  [{ Status: 0, Message: 'Nothing here yet' }, 'ready'],
  [{ Message: 'Data does not exist' }, 'ready'],
  [{ Message: 'Not yet', days: [] }, 'ready'],
  [{}, 'ready'],
])('takes %j in place of several lists: %s', async (reply, status) => {
  const both = TestBed.runInInjectionContext(() => {
    return load('unlogged', () => of(reply as unknown as Both), { days: [], years: [] });
  });
  await vi.waitFor(() => expect(both.status()).toBe(status));
});

// `load` falls back to `empty` by `??`, which replaces null and undefined but not `false` or 0.
// With `||` these answers would be lost.
it.each([false, 'No', 0])('takes a bare %j for the answer', async (reply) => {
  const answer = TestBed.runInInjectionContext(() =>
    load<boolean | string | number | undefined>('unlogged', () => of(reply), undefined),
  );
  await vi.waitFor(() => expect(answer.status()).toBe('ready'));
  expect(answer.value()).toBe(reply);
});

it('takes a text that was asked for as it stands', async () => {
  // The words "not found" would be judged as a refusal elsewhere. Since `empty` is a string here,
  // `load` skips that judgement.
  const address = 'https://files.example/not found 1.png';
  const photo = TestBed.runInInjectionContext(() => load('unlogged', () => of(address), ''));
  await vi.waitFor(() => expect(photo.value()).toBe(address));
});

it('takes nothing for an empty list among others', async () => {
  const reply = { days: null, years: [{ id: 1 }], name: 'x' };
  const both = TestBed.runInInjectionContext(() => {
    return load('unlogged', () => of(reply as unknown as Both), { days: [], years: [] });
  });
  await vi.waitFor(() => expect(both.isReady()).toBe(true));
  // `days` becomes a list because `empty` has one there; `name`, which `empty` lacks, is carried
  // over as it came.
  expect(both.value()).toEqual({ ...reply, days: [] });
});

it('takes a refusal for no list among others, however deep that lies', async () => {
  // One refused list fails the whole load, even beside `years: null`, which by itself would pass
  // for an empty list.
  const reply = { parts: { days: { Message: 'Come back on Monday' }, years: null } };
  const parts = TestBed.runInInjectionContext(() => {
    return load('unlogged', () => of(reply as unknown as { parts: Both }), {
      parts: { days: [], years: [] },
    });
  });
  await vi.waitFor(() => expect(parts.status()).toBe('failed'));
});

it('asks again for what has failed once the network works, a moment after its news', async () => {
  device.isOnline.set(false);
  let count = 0;
  let works = false;
  // `defer` counts subscriptions, thus requests really sent. `++count` is at least 1 and so
  // truthy, which leaves the choice to `works`.
  const request = () =>
    defer(() => (++count && works ? of('news') : throwError(() => new Error('none'))));
  const news = TestBed.runInInjectionContext(() => load('unlogged', request, ''));
  await vi.waitFor(() => expect(news.status()).toBe('failed'));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Each stretch of 600 ms is shorter than the 1000 ms that `load` waits. Going offline must
  // cancel the first timer; otherwise it would fire at 1000 ms, in the second round, and ask while
  // the device is offline.
  for (const isOnline of [true, false, true]) {
    device.isOnline.set(isOnline);
    // Runs the effect for each change. Without it the effect would see just the last value and
    // miss the flicker.
    TestBed.tick();
    vi.advanceTimersByTime(600);
  }
  // The timer of the third round has run for 600 ms by now, so the next 600 carry it past 1000 and
  // the request goes out when it can succeed.
  works = true;
  vi.advanceTimersByTime(600);
  vi.useRealTimers();
  await vi.waitFor(() => expect(news.value()).toBe('news'));
  expect(count).toBe(2);
});

it('leaves a failure to the page while there is a network', async () => {
  let count = 0;
  const request = () => defer(() => throwError(() => new Error(`${++count}`)));
  const news = TestBed.runInInjectionContext(() => load<string>('unlogged', request, ''));
  await vi.waitFor(() => expect(news.status()).toBe('failed'));
  TestBed.tick();
  // Gives a stray repeat the time to show itself. None is due: `retries` is 0 by default, and the
  // network never went from off to on.
  await new Promise((done) => setTimeout(done));
  expect(count).toBe(1);
});

describe('a reload while an answer is on its way', () => {
  /** A list whose answers the test sends itself. */
  function openList() {
    const answers: Subject<string[]>[] = [];
    // `push` returns the new length, so the index less one is the subject just added: request
    // number 1 is answered through `answers[0]`.
    const list = TestBed.runInInjectionContext(() =>
      load('unlogged', () => defer(() => answers[answers.push(new Subject()) - 1] ?? of([])), []),
    );
    // Sends the first request, so that `asked()` is 1 when a test gets the list.
    TestBed.tick();
    const answer = (at: number, act: (answer: Subject<string[]>) => void) => {
      const one = answers[at];
      if (!one) throw new Error(`Nothing was asked ${at + 1} times`);
      act(one);
    };
    return { list, answer, asked: () => answers.length };
  }
  const settle = () => new Promise((done) => setTimeout(done));

  it.each([
    ['comes late', (old: Subject<string[]>) => old.next(['kept', 'deleted'])],
    ['fails', (old: Subject<string[]>) => old.error(new Error('none'))],
  ])('asks anew, and the older answer counts no more when it %s', async (_, endOld) => {
    // The first round reloads during the very first load, the second during a reload, when an old
    // value is already on show.
    for (const isFirst of [true, false]) {
      const { answer, asked, list } = openList();
      if (!isFirst) {
        answer(0, (first) => first.next(['kept', 'deleted']));
        await vi.waitFor(() => expect(list.isLoading()).toBe(false));
        list.reload();
        TestBed.tick();
      }
      const before = asked();
      list.reload();
      // No tick is needed: `held` refuses to reload while it is loading, so `load` sends the
      // request itself, at once.
      expect(asked()).toBe(before + 1);
      // `before - 1` is the index of the older request, `before` that of the new one. `switchMap`
      // has let go of the older, so neither its value nor its error arrives.
      answer(before - 1, endOld);
      await settle();
      expect([list.isLoading(), list.status()]).toEqual([true, isFirst ? 'loading' : 'ready']);
      answer(before, (latest) => latest.next(['kept']));
      await vi.waitFor(() => expect(list.isLoading()).toBe(false));
      expect(list.value()).toEqual(['kept']);
    }
  });

  it('leaves what the page has set since', async () => {
    const { answer, asked, list } = openList();
    list.reload();
    list.set(['set']);
    // Index 1 is the reload's request, which setting the value has cancelled.
    answer(1, (late) => late.next(['old']));
    await settle();
    expect(list.value()).toEqual(['set']);
    list.reload();
    // Nothing is loading after `set`, so this reload goes through `held` and waits for an effect
    // to send it.
    TestBed.tick();
    answer(2, (latest) => latest.next(['new']));
    await vi.waitFor(() => expect(list.value()).toEqual(['new']));
    expect(asked()).toBe(3);
  });

  it('asks once for several reloads at a time, and for a request that has just changed', async () => {
    const name = signal('news');
    const asked: string[] = [];
    // `name()` is read outside `defer`, so that a change of it makes a new request. The value is
    // the number of requests sent so far, as `push` returns it.
    const list = TestBed.runInInjectionContext(() =>
      load('unlogged', () => ((one) => defer(() => of(`${asked.push(one)}`)))(name()), ''),
    );
    // The first request is made but not yet sent, so it serves for this reload too.
    list.reload();
    await vi.waitFor(() => expect(list.value()).toBe('1'));
    list.reload();
    list.reload();
    await vi.waitFor(() => expect(list.value()).toBe('2'));
    name.set('mails');
    // The changed name has already made a new request that still waits to be sent; a second one
    // for 'mails' would show in `asked`.
    list.reload();
    await vi.waitFor(() => expect(list.value()).toBe('3'));
    await settle();
    expect(asked).toEqual(['news', 'news', 'mails']);
  });
});

it('knows what has come before, and that something else has not', async () => {
  const name = signal('news');
  const faults = new Set<string>();
  const list = TestBed.runInInjectionContext(() =>
    load(
      'unlogged',
      () => {
        const asked = name();
        return defer(() => (faults.has(asked) ? throwError(() => new Error(asked)) : of(asked)));
      },
      '',
    ),
  );
  await vi.waitFor(() => expect(list.value()).toBe('news'));
  expect(list.hasCome?.()).toBe(true);
  // From here both names fail. The failed reload of 'news' keeps `hasCome` true, as the request is
  // the same; the change to 'mails' resets it.
  faults.add('news').add('mails');
  list.reload();
  await vi.waitFor(() => expect(list.status()).toBe('failed'));
  expect(list.hasCome?.()).toBe(true);
  name.set('mails'); // nobody looks while it is on its way
  // Waits for the message, which shows that the failure belongs to the new request and not to
  // 'news'.
  await vi.waitFor(() => expect(list.error()?.message).toBe('mails'));
  expect(list.hasCome?.()).toBe(false);
});

it('keeps what has come, and what a save reads anew, after the page has closed', async () => {
  // A child injector stands for the page, so that it can be destroyed while the test bed lives on.
  const page = Injector.create({ providers: [], parent: TestBed.inject(Injector) });
  const list = load('unlogged', () => of(['old']), [], { injector: page });
  await vi.waitFor(() => expect(list.value()).toEqual(['old']));
  page.destroy();
  expect([list.status(), list.value()]).toEqual(['ready', ['old']]);
  // The resource is gone with its injector; `load` now writes to the copy that it took on closing.
  list.set(['new']);
  expect(list.value()).toEqual(['new']);
});
