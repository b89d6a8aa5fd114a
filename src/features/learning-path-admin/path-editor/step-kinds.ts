/** The kinds of steps, with their numbers and words in records. */
export const stepKinds = {
  course: { id: 1, title: 'Elearning', code: 'ELEARNING' },
  assessment: { id: 2, title: 'Assessment', code: 'ASSESSMENT' },
  training: { id: 3, title: 'Training', code: 'TMS' },
  path: { id: 4, title: 'Learning Path', code: 'LEARNINGPATH' },
} as const;

export type StepKind = (typeof stepKinds)[keyof typeof stepKinds];

const all: readonly StepKind[] = Object.values(stepKinds);

export const kindOf = (id: number): StepKind | undefined => all.find((kind) => kind.id === id);

/** The kind of a stored step, which has its number, its code in any case, or both. */
export const storedKind = (id: number, code = ''): number =>
  (kindOf(id) ?? all.find((kind) => kind.code === code.trim().toUpperCase()))?.id ?? 0;
