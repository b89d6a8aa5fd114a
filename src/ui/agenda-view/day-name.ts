import { injectDayText } from '#core/day-text';

const whole = { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' } as const;

/** Writes days in the user's language: "Monday, 9 March 2026", and a last one if there is any. */
export function injectDayName(): (day: Date | undefined, until?: Date) => string {
  const dayText = injectDayText();
  return (...days) =>
    days
      .filter((day) => day !== undefined)
      .map((day) => dayText(day, whole))
      .join(' – ');
}
