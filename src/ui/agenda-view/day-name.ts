import { injectDayText } from '#core/day-text';

const whole = { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' } as const;

/** Writes days in the user's language: "Monday, 9 March 2026". */
export function injectDayName(): (day: Date | undefined) => string {
  const dayText = injectDayText();
  return (day) => (day ? dayText(day, whole) : '');
}
