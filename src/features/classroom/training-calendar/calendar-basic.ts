import { Calendar, type CalendarOptions } from 'fullcalendar';
import dayGrid from 'fullcalendar/daygrid';
import interaction from 'fullcalendar/interaction';
import list from 'fullcalendar/list';
import classicTheme from 'fullcalendar/themes/classic';
import timeGrid from 'fullcalendar/timegrid';
import { shownCalendar } from './calendar-ranges';

export type CalendarMode = 'agendaDay' | 'agendaWeek' | 'listDay' | 'listWeek' | 'month';

/** The event in the calendar that was clicked. */
type Clicked = Parameters<NonNullable<CalendarOptions['eventClick']>>[0]['event'];

/** Makes an element of these texts, which are never read as HTML. */
function words(className: string, ...content: (HTMLElement | string)[]): HTMLElement {
  const element = document.createElement('span');
  element.className = className;
  element.append(...content);
  return element;
}

let calendar: Calendar | undefined;

/** The calendar of the page, in its element "m_calendarbase". */
export const CalendarBasic = {
  /** Draws the calendar. `modalPopup` is called when an event was clicked. */
  init<Popup extends (event: Clicked) => void>(
    callbackEvent: NonNullable<CalendarOptions['events']>,
    modalPopup: Popup,
    options: CalendarOptions = {},
  ): Popup {
    CalendarBasic.reInitcallbackEvent();
    const host = document.getElementById('m_calendarbase');
    if (!host) return modalPopup;
    calendar = new Calendar(host, {
      plugins: [classicTheme, dayGrid, interaction, list, timeGrid],
      headerToolbar: {
        start: 'prev,next today',
        center: 'title',
        end: 'listWeek,month,agendaWeek,agendaDay',
      },
      views: {
        agendaDay: { type: 'timeGridDay' },
        agendaWeek: {
          type: 'timeGridWeek',
          // Without this, phones would show only the first letter of weekdays.
          dayHeaderContent: ({ date, text }) =>
            /\p{N}/u.test(text) ? text : `${text} ${date.getDate()}`,
        },
        month: { type: 'dayGridMonth' },
      },
      initialView: 'listWeek',
      height: 'auto',
      dayMaxEvents: 2,
      navLinks: true,
      editable: false,
      eventInteractive: true,
      events: callbackEvent,
      eventClick: ({ event, jsEvent }) => {
        jsEvent.preventDefault();
        modalPopup(event);
      },
      eventContent: ({ event, timeText }) => ({
        domNodes: [
          words(
            'entry',
            words(`mark ${String(event.extendedProps['mark'] ?? 'open')}`),
            ...(timeText ? [words('time', timeText), ' '] : []),
            words('title', event.title),
            ' ',
            words('description', String(event.extendedProps['description'] ?? '')),
            words('unseen', ` ${String(event.extendedProps['state'] ?? '')}`),
          ),
        ],
      }),
      // A list calls its entries buttons, which only a group may hold.
      eventDidMount: ({ el: { parentElement: day } }) => {
        if (day?.role === 'list') day.role = 'group';
      },
      datesSet: ({ view }) => (shownCalendar.firstDay = view.activeStart),
      ...options,
    });
    calendar.render();
    return modalPopup;
  },

  reInitcallbackEvent(): void {
    calendar?.destroy();
    calendar = undefined;
    shownCalendar.firstDay = undefined;
  },

  isShown: () => calendar !== undefined,
  /** The day that the calendar shows; undefined while it is closed. */
  day: () => calendar?.getDate(),
  /** Loads the events again, and shows these hours of its days. */
  refresh(from: number, to: number): void {
    calendar?.setOption('slotMinTime', { hours: from });
    calendar?.setOption('slotMaxTime', { hours: to });
    calendar?.refetchEvents();
  },
  show: (mode: CalendarMode) => calendar?.changeView(mode),
  goTo: (day: Date) => calendar?.gotoDate(day),
  move: (to: 'next' | 'prev' | 'today') => calendar?.[to](),
};

// Scripts of tenants use it.
Object.assign(window, { CalendarBasic });
