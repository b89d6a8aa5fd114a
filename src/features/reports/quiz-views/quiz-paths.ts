import { textOf } from '#data/reports/report-fields';
import type { AssessDrivenPathRow } from '#protocol/reports/quiz-rankings';

interface Choice {
  readonly value: string;
  readonly label: string;
}

type Row = Readonly<Record<string, unknown>>;

const isId = (name: string) => /id$/i.test(name);
const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'number';

/** The name of a row: its first text that isn't an id. */
function labelOf(row: Row, otherwise: string): string {
  const found = Object.keys(row).find(
    (name) => !isId(name) && typeof row[name] === 'string' && row[name].trim(),
  );
  return found ? textOf(row[found]) : otherwise;
}

export function pathChoices(paths: readonly AssessDrivenPathRow[]): Choice[] {
  return paths.map((path) => {
    const value = String(path.Ref_ADLP_ID ?? '');
    return { value, label: labelOf(path, value) };
  });
}

/**
 * The quizzes of a learning path. Their list is found by its form, since its member has no fixed
 * name.
 */
export function quizChoices(path: AssessDrivenPathRow | undefined): Choice[] {
  const rows = Object.values(path ?? {}).find(
    (value): value is Row[] => Array.isArray(value) && typeof value[0] === 'object',
  );
  return (rows ?? []).flatMap((row) => {
    const ids = Object.keys(row).filter((name) => isId(name) && isPlain(row[name]));
    const id = ids.find((name) => /quiz|assess/i.test(name)) ?? ids[0];
    const value = id ? String(row[id]) : '';
    return value ? [{ value, label: labelOf(row, value) }] : [];
  });
}

export const hasNumber = (path: string) => path.trim() !== '' && Number.isFinite(Number(path));

/**
 * The ids of the path and quiz in a request; 0 stands for all. A path without an id has no quizzes
 * of its own.
 */
export function askedFor(path: string, quiz: string): readonly [path: number, quiz: number] {
  return hasNumber(path) ? [Math.trunc(Number(path)), Math.trunc(Number(quiz)) || 0] : [0, 0];
}
