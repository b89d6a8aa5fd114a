/**
 * Plain keys of local storage that show a course's latest progress to the page that follows it.
 * Older builds stored progress only there.
 */
export const places = { record: 'UserKeyValues', values: 'pending_SCORM_data' } as const;

/** Plain keys that describe the attempt. Waiting progress keeps a copy of them for reports. */
const contextKeys = [
  'courseId',
  'courseName',
  'APIError',
  'lesson_status',
  'lesson_score',
  'communicationid',
  'courseLaunchEnvironment',
] as const;
export type Context = Readonly<Partial<Record<(typeof contextKeys)[number], string>>>;

export function presentContext(): Context {
  return Object.fromEntries(contextKeys.map((key) => [key, localStorage.getItem(key) ?? '']));
}

/**
 * Writes a plain key. If the storage is full, it removes the old value instead, and returns false.
 */
export function tell(key: string, value: string): boolean {
  try {
    localStorage.setItem(key, value);
    return true;
  } catch {
    localStorage.removeItem(key);
    return false;
  }
}

/** Tells which result of an attempt the server has. */
export function tellResult({ score, status }: Readonly<Record<'score' | 'status', string>>): void {
  tell('lesson_status', status);
  tell('lesson_score', score);
}

/**
 * Changes the record that the plain key shows from one text to another, unless it shows something else by
 * now.
 */
export function changePlace(before: string, after: string): void {
  if (before && localStorage.getItem(places.record) === before) tell(places.record, after);
}

/** Empties unchanged keys that describe an attempt, once no plain key shows progress. */
export function dropContext(context: Context): void {
  if (Object.values(places).some((key) => localStorage.getItem(key))) return;
  for (const key of contextKeys) {
    if (key === 'courseLaunchEnvironment') continue;
    if ((localStorage.getItem(key) ?? '') === (context[key] ?? '')) tell(key, '');
  }
}
