/** The size and words of a puzzle. */
export interface PuzzlePlan {
  readonly width: number;
  readonly height: number;
  readonly words: readonly string[];
}

/**
 * The first puzzle. It is high and narrow, so that phones show whole rows, and nearly all words fit
 * in.
 */
export const builtInPlan: PuzzlePlan = {
  width: 14,
  height: 20,
  words: [
    'blessedness',
    'beatitude',
    'beatification',
    'radiance',
    'belonging',
    'bonheur',
    'cheerfulness',
    'blitheness',
    'contentment',
    'gaiety',
    'merriment',
    'gladness',
    'gladfulness',
    'gladsomeness',
    'rejoicing',
  ],
};

/** The valid widths and heights: 1 to 100. */
export const sizePattern = /^0*([1-9]\d?|100)$/;

export function keepPlan({ height, width, words }: PuzzlePlan): void {
  localStorage.setItem('width', String(width));
  localStorage.setItem('height', String(height));
  localStorage.setItem('words', JSON.stringify(words));
}

export function forgetPlan(): void {
  for (const key of ['width', 'height', 'words']) localStorage.removeItem(key);
}

/** The plan that was last stored; the first puzzle's if there is none, or it makes no puzzle. */
export function keptPlan(): PuzzlePlan {
  const width = localStorage.getItem('width') ?? '';
  const height = localStorage.getItem('height') ?? '';
  const words = keptWords();
  const isWhole = sizePattern.test(width) && sizePattern.test(height) && words.length > 0;
  return isWhole ? { width: Number(width), height: Number(height), words } : builtInPlan;
}

function keptWords(): readonly string[] {
  try {
    const kept: unknown = JSON.parse(localStorage.getItem('words') ?? '[]');
    const isWord = (word: unknown): word is string =>
      typeof word === 'string' && /^[a-z]+$/i.test(word);
    return Array.isArray(kept) ? kept.filter(isWord) : [];
  } catch {
    return [];
  }
}
