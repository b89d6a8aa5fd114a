import fc from 'fast-check';

/* Plays random stories. One that goes wrong is shortened to the steps that it needs, and
   printed.
   
   PLAY_SECONDS=300 plays new stories for so long; without it they are always the same. */

/** What happened in a story, and what was wrong at the end. */
export interface Outcome {
  readonly told: readonly string[];
  readonly faults: readonly string[];
}

const second = 1000;
const time = Number(process.env['PLAY_SECONDS'] ?? 0) * second;

/** Plays so many stories, or new ones for as long as PLAY_SECONDS says. */
export function playStories<Story>(
  what: string,
  stories: fc.Arbitrary<Story>,
  play: (story: Story) => Promise<Outcome>,
  count: number,
  /** Stories that went wrong once, and would seldom come up by chance. */
  rare: readonly Story[] = [],
): void {
  const limits = {
    examples: rare.map((story): [Story] => [story]),
    ...(time
      ? { numRuns: Infinity, plugins: [fc.interruptAfterTimeLimit(time)] }
      : { numRuns: count, seed: 1 }),
  };
  const isSound = async (story: Story) => (await play(story)).faults.length === 0;
  const test = async () => {
    const { counterexample, numRuns, seed } = await fc.check(
      fc.asyncProperty(stories, isSound),
      limits,
    );
    if (time) process.stdout.write(`${numRuns} stories, the first by seed ${seed}\n`);
    if (!counterexample) return;
    const { faults, told } = await play((counterexample as [Story])[0]);
    const found = [...told, `→ ${faults.join(', ')} (seed ${seed})`].join('\n');
    if (time) process.stdout.write(`${found}\n`); // the other tests may run for long
    throw new Error(found);
  };
  const timeout = 2 * time + 300 * second; // a busy machine takes long to shorten a story
  it(what, { timeout, retry: 0 }, test); // other stories would hide the find
}
