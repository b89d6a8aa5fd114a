import { injectDayText } from '#core/day-text';
import { yearFirst } from '#protocol/dates';

/** Writes the moments of tickets; one that can't be read stays as it came. */
export function injectTicketTime() {
  const dayText = injectDayText();
  return {
    day(text: string): string {
      const moment = yearFirst(text);
      return moment ? dayText(moment, { day: 'numeric', month: 'long', year: 'numeric' }) : text;
    },
    clock(text: string): string {
      const moment = yearFirst(text);
      const two = (n: number) => String(n).padStart(2, '0');
      return moment ? `${two(moment.getHours())}:${two(moment.getMinutes())}` : '';
    },
  };
}
