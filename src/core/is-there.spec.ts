/*
 * Checks the three answers of isThere against a mocked fetch: true for a success or a redirect,
 * false for a refusal by our own server, "unknown" for another origin or a timeout.
 */
import { isThere } from './is-there';

const answer = (reply: Partial<Response>) => () => Promise.resolve(reply as Response);
const refuse = (name: string) => () => Promise.reject(new DOMException('', name));

it.each<[string, boolean | 'unknown', typeof fetch, string?]>([
  ['a file', true, answer({ ok: true })],
  ['a part of one', true, answer({ ok: true, status: 206 })],
  ['a file that has moved', true, answer({ ok: false, type: 'opaqueredirect' })],
  ['no file', false, answer({ ok: false, status: 404 })],
  ['no server', false, refuse('NetworkError')],
  ['a file of another site', 'unknown', refuse('NetworkError'), 'https://files.example/a.docx'],
])('tells of %s whether it is there: %s', async (_, expected, reply, file) => {
  vi.spyOn(window, 'fetch').mockImplementation(reply);
  expect(await isThere(file ?? `${location.origin}/a.docx`)).toBe(expected);
});

it('says of a slow file that nobody knows, also where browsers call that an abort', async () => {
  // The signal has already aborted when fetch rejects. isThere looks at the signal and not at the
  // error's name, so an AbortError gives "unknown" too.
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.abort());
  vi.spyOn(window, 'fetch').mockImplementation(refuse('AbortError'));
  expect(await isThere(`${location.origin}/a.docx`)).toBe('unknown');
});
