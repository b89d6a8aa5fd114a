/** The page of its section on which a question stands. */
export interface Paged {
  readonly page: number;
  /** Whether a page ends after it. */
  readonly hasBreak: boolean;
}

/** The questions of a section, and the page on which the next new section begins. */
export interface Pages<Question extends Paged> {
  readonly questions: readonly Question[];
  readonly counter: number;
}

/** The page of a question that is added at this place. */
export function pageAt(questions: readonly Paged[], at: number, counter: number): number {
  const [there, last] = [questions[at], questions.at(-1)];
  if (there) return there.page;
  return last ? last.page + (last.hasBreak ? 1 : 0) : counter;
}

/** Begins a new page after a question, or removes that page break. */
export function toggleBreak<Question extends Paged>(
  { questions, counter }: Pages<Question>,
  at: number,
): Pages<Question> {
  const isSet = !questions[at]?.hasBreak;
  const step = isSet ? 1 : -1;
  const changed = questions.map((one, i) => {
    if (i === at) return { ...one, hasBreak: isSet };
    return i > at ? { ...one, page: one.page + step } : one;
  });
  const last = changed.at(-1)?.page ?? 0;
  const isBehind = isSet ? last >= counter : counter > 0 && counter > last;
  return { questions: changed, counter: isBehind ? counter + step : counter };
}

/**
 * The questions without this one. An empty page is removed, and a page break moves to the question
 * before.
 */
export function withoutQuestion<Question extends Paged>(
  { questions, counter }: Pages<Question>,
  at: number,
): Pages<Question> {
  const gone = questions[at];
  const others = questions.toSpliced(at, 1);
  if (!gone) return { questions, counter };
  if (others.some(({ page }) => page === gone.page)) {
    const heirs = others.map((one, i) =>
      i === at - 1 && gone.hasBreak ? { ...one, hasBreak: true } : one,
    );
    return { questions: heirs, counter };
  }
  return {
    questions: others.map((one, i) => (i >= at ? { ...one, page: one.page - 1 } : one)),
    counter: Math.max(0, counter - 1),
  };
}
