/*
 * Opens the record of each editor in the demo world, saves it without a change and checks what the
 * requests and the stored record make of it. World.retold alters the replies on their way to the
 * page, which gives named months, trailing blanks, missing words on use or a refusal. The first
 * test compares the record before and after; the next two search the bodies that were sent. The
 * last one lets saving fail in three ways and expects a message and an editor that stays open.
 */
import { TestBed } from '@angular/core/testing';
import {
  offeringLanguages,
  offeringLess,
  useName,
  withBlanks,
  withNamedMonths,
  withoutUse,
} from '#demo-server/manners';
import { newWorld } from '#demo-server/new-world';
import { isOff, isOn } from '#protocol/is-on';
import { editors, holdsJson, openRecord } from '#testing/editors';

/** What was told more often before. */
function lost(before: readonly string[], after: readonly string[]): string[] {
  // Counts repeats instead of asking only whether a text still occurs. With a, a, b before and a,
  // b after, the first a uses up the only one, the second finds a count of 0 and is returned, and
  // b is matched.
  const counts = new Map<string, number>();
  for (const one of after) counts.set(one, (counts.get(one) ?? 0) + 1);
  return before.filter((one) => {
    const count = counts.get(one) ?? 0;
    counts.set(one, count - 1);
    return count < 1;
  });
}

// A time zone set for one run would otherwise hold for the tests after it.
afterEach(() => vi.unstubAllEnvs());

it.each(
  editors.flatMap(([address, editor = {}]) =>
    ['tidily', 'roughly', 'with named months'].map((how) => [address, how, editor] as const),
  ),
)('%s keeps an untouched record that comes %s', async (address, manner, editor) => {
  // A day that is read here and stored elsewhere must not move.
  if (manner === 'roughly') vi.stubEnv('TZ', 'Asia/Kolkata');
  const world = newWorld();
  const asTold = manner === 'with named months' ? withNamedMonths : undefined;
  world.retold = asTold;
  // This first opening gives the texts to compare with and the name by which the same record is
  // found again after saving.
  const { name, stored } = await openRecord(world, address, editor);
  TestBed.resetTestingModule();
  // What the record names may no longer be on offer.
  const shorter = editor.needsLanguages ? offeringLanguages : offeringLess;
  // Replies are first cut down by shorter and then get their months named. In the other two
  // manners asTold is undefined, and so is retold.
  world.retold = asTold && ((reply, method) => asTold(shorter(reply, method)));
  const opened = await openRecord(world, address, editor, { rough: manner === 'roughly' });
  const { isDone, paths, said } = await opened.save();
  expect({ isDone, paths, said }).toMatchObject({ isDone: true });
  // The last reading needs the same manner of telling as the first, or texts would differ that
  // saving never touched.
  world.retold = asTold;
  TestBed.resetTestingModule();
  const after = await openRecord(world, address, editor, { name });
  expect(lost(stored, after.stored)).toEqual([]);
});

/** All texts in a value, also in a form or in JSON. */
function textsIn(value: unknown): string[] {
  // Object.values finds no entries in a FormData, so its values are taken out first. The same
  // function then goes through them, JSON texts included.
  if (value instanceof FormData) return textsIn([...value.values()]);
  if (typeof value === 'object' && value !== null) return Object.values(value).flatMap(textsIn);
  if (typeof value !== 'string') return [];
  return holdsJson(value) ? textsIn(JSON.parse(value)) : [value];
}

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s keeps the blanks behind stored names',
  async (address, editor) => {
    const world = newWorld();
    world.retold = withBlanks;
    const opened = await openRecord(world, address, editor);
    // Taken before saving, so it holds only texts that the page had received by then.
    const known = new Set(world.journal.flatMap(({ reply }) => textsIn(reply)));
    const { bodies, isDone, said } = await opened.save();
    expect({ isDone, said }).toMatchObject({ isDone: true });
    // A text counts as cut if the server told it with a blank behind it and never without. After a
    // reply with "Sofia " a request with "Sofia" is reported, unless another reply had "Sofia" as
    // well.
    const cut = textsIn(bodies).filter((text) => known.has(`${text} `) && !known.has(text));
    expect(cut).toEqual([]);
  },
);

/** The members by which a request says this of something's use. */
function useIn(value: unknown, says: (use: unknown) => boolean): string[] {
  if (typeof value === 'string' && holdsJson(value)) return useIn(JSON.parse(value), says);
  if (value instanceof FormData) return useIn(Object.fromEntries(value), says);
  if (typeof value !== 'object' || value === null) return [];
  // A member whose name fits but whose value doesn't satisfy says is searched further, like all
  // the others. Arrays pass through here too, with their indexes as names.
  return Object.entries(value).flatMap(([name, one]) =>
    useName.test(name) && says(one) ? [name] : useIn(one, says),
  );
}

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s leaves in or out of use what comes without a word on it',
  async (address, editor) => {
    const world = newWorld();
    world.retold = withoutUse;
    const opened = await openRecord(world, address, editor);
    const { bodies, isDone, said } = await opened.save();
    expect({ isDone, said }).toMatchObject({ isDone: true });
    // Editors with saysUse may not send that something is on, the others not that it is off, as no
    // reply had said either.
    expect(useIn(bodies, editor.saysUse ? isOn : isOff)).toEqual([]);
  },
);

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s shows no refusal as done',
  async (address, editor) => {
    // This save succeeds and serves to learn which paths the editor calls; the faults below are
    // set on these, each time in a new world.
    const first = await openRecord(newWorld(), address, editor);
    const { paths } = await first.save();
    // The first fault keeps status 200 and refuses only in words, the second replaces that status
    // by 403. The undefined one sets no fault: there, each reply to a method other than GET
    // becomes the refusal with Status 0.
    const faults = [{ says: 'The Record Was Not Changed' }, { status: 403 }, undefined];
    for (const fault of faults) {
      TestBed.resetTestingModule();
      const world = newWorld();
      const opened = await openRecord(world, address, editor);
      for (const path of fault ? paths : [])
        world.faults.push({ path, times: 9, status: 200, delay: 0, ...fault });
      // Only the status says no.
      const refusal = { Status: 0, Message: 'Choose another name' };
      if (!fault) world.retold = (reply, method) => (method === 'GET' ? reply : refusal);
      expect(await opened.save()).toMatchObject({
        isDone: false,
        said: expect.stringMatching(/./) as string,
      });
      // Whoever is refused must still have the entries in front of them to correct.
      expect(opened.isOpen()).toBe(true);
    }
  },
);
