/** Plain keys that show the latest progress to whoever follows a course. Older builds kept it there alone. */
export const places = { record: 'UserKeyValues', values: 'pending_SCORM_data' } as const;

/** What describes the attempt whose progress waits. */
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

/** A full storage stops nobody, but then what is old must not stay: false. */
export function tell(key: string, value: string): boolean {
  try {
    localStorage.setItem(key, value);
    return true;
  } catch {
    localStorage.removeItem(key);
    return false;
  }
}

/** Follows a change, unless the place shows something else by now. */
export function changePlace(kind: string, before: string, after: string): void {
  const key = places[kind as keyof typeof places] as string | undefined;
  if (key && before && localStorage.getItem(key) === before) tell(key, after);
}

/** Empties the description of an attempt once no place shows progress, as far as it is unchanged. */
export function dropContext(context: Context): void {
  if (Object.values(places).some((key) => localStorage.getItem(key))) return;
  for (const key of contextKeys) {
    if (key === 'courseLaunchEnvironment') continue;
    if ((localStorage.getItem(key) ?? '') === (context[key] ?? '')) tell(key, '');
  }
}
