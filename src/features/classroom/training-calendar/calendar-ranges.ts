import { dayText } from '#protocol/dates';

/** A day, and the first and last day around it to load, as requests write them: "09-03-2026". */
type DateRange = readonly [day: string, from: string, to: string];

/** The first day that the calendar shows; undefined while it is closed. */
export const shownCalendar: { firstDay?: Date | undefined } = {};

function writeDay(day: Date): string {
  return dayText(day).split('-').reverse().join('-');
}

/** The same day in another month, or its last one if the month is shorter. */
function addMonths(day: Date, months: number): Date {
  const last = new Date(day.getFullYear(), day.getMonth() + months + 1, 0);
  const date = Math.min(day.getDate(), last.getDate());
  return new Date(last.getFullYear(), last.getMonth(), date);
}

function rangeAround(day: Date, monthsAfter: number): DateRange {
  return [writeDay(day), writeDay(addMonths(day, -2)), writeDay(addMonths(day, monthsAfter))];
}

export const PrevNextClickRange = {
  init: (viewType: string): DateRange =>
    rangeAround(shownCalendar.firstDay ?? new Date(), viewType === 'ListView' ? 24 : 2),
};

const TodayClickRange = { init: (): DateRange => rangeAround(new Date(), 2) };

/** The days of the present month. */
const ListOfDays = {
  init: (): { Date: string; FormattedDate: string }[] => {
    const today = new Date();
    const count = new Date(today.getFullYear(), today.getMonth() + 1, 0).getDate();
    return Array.from({ length: count }, (_, i) => {
      const day = new Date(today.getFullYear(), today.getMonth(), i + 1);
      return { Date: writeDay(day), FormattedDate: dayText(day) };
    });
  },
};

// Scripts of tenants use these.
Object.assign(window, { PrevNextClickRange, TodayClickRange, ListOfDays });
