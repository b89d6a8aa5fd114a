interface Outcome {
  readonly found: number;
  readonly placed: number;
  readonly hints: number;
}

export interface Score {
  readonly score: number;
  readonly scoreText: string;
  /** Whether the score is a good one. */
  readonly status: boolean;
}

/** The texts for scores from this percentage on, with few and with many hints. */
const bands = [
  [75, 'WORDS_WELL_PLAYED', 'WORDS_WELL_PLAYED_HINTS'],
  [50, 'WORDS_GREAT', 'WORDS_GREAT_HINTS'],
  [30, 'WORDS_GOOD', 'WORDS_GOOD_HINTS'],
] as const;

/** The score in percent of the words, with its text. Each hint may lower it. */
export function rate({ found, hints, placed }: Outcome, hintPenalty = 0): Score {
  const score = placed ? Math.floor((found * 100) / placed) : 0;
  const band = bands.find(([from]) => score >= from);
  if (!band) {
    return { score, scoreText: score > 0 ? 'WORDS_AVERAGE' : 'WORDS_FAILED', status: false };
  }
  const [, plain, hinted] = band;
  if (hints <= 3) return { score, scoreText: plain, status: true };
  const rest = Math.trunc((found * 100 - hints * hintPenalty) / placed);
  return { score: rest, scoreText: hinted, status: true };
}
