/*
 * Tests `ApiService` with its real signing and storage, but with a backend that sends nothing.
 * Each request ends up in `sent`, and `reply` decides the answer, so a test sets `reply`,
 * subscribes and then looks at both. The backend answers at once, which is why many tests read
 * `sent` right after `subscribe()`. What the service reads from storage arrives later and has to
 * be awaited.
 */
import {
  HttpBackend,
  HttpErrorResponse,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, map, of, throwError } from 'rxjs';
import { enAppSession } from '#protocol/session-keys';
import { signature } from '#protocol/signing/signature';
import { ApiService } from './api.service';
import { BrowserDevice } from './device/browser-device';
import { Device } from './device/device';
import { EncryptedStorage } from './encrypted-storage';
import { load } from './load';

const sent: HttpRequest<unknown>[] = [];
let api: ApiService;
let storage: EncryptedStorage;
let reply: unknown;

beforeEach(() => {
  // This also removes the learning path's id, which `getLPID` would put into the headers.
  localStorage.clear();
  sent.length = 0;
  reply = 'INSERTED';
  const handle = (request: HttpRequest<unknown>) => {
    sent.push(request);
    // `reply` is read when a request comes, so a test can change it after the service was made. An
    // `HttpErrorResponse` fails the request; anything else is the body of a success.
    if (reply instanceof HttpErrorResponse) return throwError(() => reply);
    return of(new HttpResponse({ body: reply }));
  };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      { provide: HttpBackend, useValue: { handle } },
      { provide: Device, useClass: BrowserDevice },
    ],
  });
  api = TestBed.inject(ApiService);
  storage = TestBed.inject(EncryptedStorage);
});

/**
 * A timer fires after the promises that are already in line, so what `sign` began to read is there
 * by then.
 */
const soon = () => new Promise((resolve) => setTimeout(resolve));
const header = (name: string) => sent.at(-1)?.headers.get(name);

// The columns are the body given, the body sent and whether the signature ends in a hash. Only a
// text that isn't empty is turned into JSON: `plain` leaves with quotes, "" as it is. Form data is
// sent but not hashed.
it.each([
  ['an object', { b: 1, a: ['ü'] }, { b: 1, a: ['ü'] }, 'hashed'],
  ['a text', 'plain', '"plain"', 'hashed'],
  ['nothing', '', '', 'empty'],
  ['an empty list', [], [], 'empty'],
  ['form data', new FormData(), expect.any(FormData), 'empty'],
])('signs exactly what leaves with %s as body', (_, body, leaves, hash) => {
  api.post("v1/User/Signin?Name=d'Arc é", body).subscribe();

  const [request] = sent;
  // The signature covers the address as the browser escapes it: `'` becomes %27, the space %20 and
  // é %C3%A9.
  expect(request?.url).toBe(`${location.origin}/api/v1/User/Signin?Name=d%27Arc%20%C3%A9`);
  expect(request?.body).toEqual(leaves);
  // `requestTimeStamp` still holds the second that was signed, so the test needs no fixed clock.
  const expected = signature({
    userCode: '',
    secret: '',
    domainID: api.DomainID,
    apiId: api.apiId,
    apiSecretKey: api.apiSecretKey,
    method: 'POST',
    address: request?.url ?? '',
    seconds: api.requestTimeStamp,
    body,
  });
  expect(header('authorization')).toBe(`amx ${expected}`);
  expect(header('authorization')).toMatch(hash === 'empty' ? /:$/ : /==$/);
});

it('signs the first request after a sign-in with the values from before it', async () => {
  storage.set(enAppSession.UserCode, 'ana');
  api.get('v1/a').subscribe();
  // Nothing between "amx " and the colon means no user. The request itself started the reading of
  // "ana", which came too late for its own signature.
  expect(header('authorization')).toMatch(/^amx :/);
  await soon();

  api.get('v1/b').subscribe();

  expect(header('authorization')).toMatch(/^amx ana:/);
  // An absent value is sent as an empty header; a header left out would read as null here.
  expect(header('CouponCode')).toBe('');
  expect(header('LPID')).toBe('');
});

it('tells a page that somebody leaves of cut requests only if it stays', async () => {
  vi.useFakeTimers();
  const fail = vi.fn();
  reply = new HttpErrorResponse({ status: 0 });
  // Status 0 after this event may mean that leaving the page cut the request, so the error is held
  // back: still at 5 seconds, but no longer at 10.
  dispatchEvent(new Event('beforeunload'));
  api.get('v1/a').subscribe({ error: fail });
  await vi.advanceTimersByTimeAsync(5000);
  expect(fail).not.toHaveBeenCalled();

  await vi.advanceTimersByTimeAsync(5000);
  expect(fail).toHaveBeenCalledWith(reply);
  // By now the page counts as staying, so this error arrives at once, without another wait.
  api.get('v1/a').subscribe({ error: fail });
  vi.useRealTimers();
  expect(fail).toHaveBeenCalledTimes(2);
});

it('takes the tenant’s credentials once there is a tenant', async () => {
  // No tenant is stored yet, so the build's credentials stay in force.
  await api.SwitchEnvoirement(false);
  const build = api.apiSecretKey;
  storage.set(enAppSession.domainID, 5);
  storage.set(enAppSession.apiSecretKey, 'tenant key');
  // Storing a key changes nothing until the next `SwitchEnvoirement(false)`.
  expect(api.apiSecretKey).toBe(build);

  const inForce = new Set<string>();
  const look = () => inForce.add(`${api.DomainID} ${api.apiSecretKey}`);
  const switched = api.SwitchEnvoirement(false).finally(look);
  // Looks after each of twenty promise turns while the switch is under way. Fields assigned one by
  // one between the reads would add a third, mixed pair to the set.
  for (let turn = 0; turn < 20; turn++) await Promise.resolve().then(look);
  await switched;

  expect([...inForce]).toEqual([`20184 ${build}`, '5 tenant key']); // never half of each
  expect([api.DomainID, api.apiSecretKey, api.url]).toEqual([
    '5',
    'tenant key',
    `${location.origin}/api`,
  ]);
});

// The last column lists the bodies sent. With "old" still in force after renewal there is one
// request; with "new" the sign-in goes out again.
it.each([
  ['a visitor, with the key of before', '', 'old', ['old']],
  ['a visitor, with another key', '', 'new', ['old', 'new']],
  ['a visitor beside somebody’s session', 'ana', 'new', ['old', 'new']],
])('sends a refused sign-in of %s', async (_, userCode, today, keys) => {
  const take = async (key: string) => {
    storage.set(enAppSession.apiSecretKey, key);
    await api.SwitchEnvoirement(false);
  };
  // The domain has to be stored before `take`, or the switch would ignore the key, and a 401 under
  // the build's key is not tried again.
  storage.set(enAppSession.domainID, 5);
  storage.set(enAppSession.UserCode, userCode);
  // `takeUser` loads "ana" into the service, so the last case shows that a sign-in is still
  // treated as a visitor's.
  await Promise.all([take('old'), api.takeUser()]);
  api.renewKey = () => take(today);
  reply = new HttpErrorResponse({ status: 401 });
  // The body is a function that runs for each sending, so the repeat carries the renewed key.
  const answer = firstValueFrom(api.signIn('v1/User/Signin', () => api.apiSecretKey));
  // The repeat is refused as well, and that error goes to the caller without a third try.
  await expect(answer).rejects.toBe(reply);
  expect(sent.map(({ body }) => body)).toEqual(keys.map((key) => `"${key}"`));
});

// A list of nothing but null becomes empty, while `[null, 2]` keeps its null and so its positions.
// Fields that are null vanish from objects.
it.each([
  ['', null],
  [[null], []],
  [
    [null, 2],
    [null, 2],
  ],
  [
    { rows: [null], name: '', about: null },
    { rows: [], name: '' },
  ],
])('reads the reply %j as %j', (came, read) => {
  reply = came;
  const replies: unknown[] = [];
  api.get('v1/a').subscribe((one) => replies.push(one));
  expect(replies).toEqual([read]);
});

it('hands no refusal to a page that asks for rows, but to whoever acts', async () => {
  reply = { Status: 0, Message: 'Session limit exceeded' };
  const rows = () =>
    api.get<{ readonly rows?: string[] }>('v1/a').pipe(map((found) => found.rows ?? []));
  // Inside `load` the refusal has to become an error; otherwise `found.rows ?? []` would pass it
  // off as an empty list.
  const list = TestBed.runInInjectionContext(() => load('unlogged', rows, []));
  await vi.waitFor(() => expect(list.status()).toBe('failed'));
  // Asked for directly, the same reply arrives whole, so the caller can read its `Message`.
  expect(await firstValueFrom(api.get('v1/a'))).toEqual(reply);
});
