import { injectDayText } from '#core/day-text';
import { yearFirst } from '#protocol/dates';

/** Returns a function that writes the times of tickets. One that can't be read stays as it is. */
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
