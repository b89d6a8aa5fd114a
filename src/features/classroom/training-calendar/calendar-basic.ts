import { Calendar, type CalendarOptions } from 'fullcalendar';
import dayGrid from 'fullcalendar/daygrid';
import interaction from 'fullcalendar/interaction';
import list from 'fullcalendar/list';
import classicTheme from 'fullcalendar/themes/classic';
import timeGrid from 'fullcalendar/timegrid';
import { shownCalendar } from './calendar-ranges';

export type CalendarMode = 'agendaDay' | 'agendaWeek' | 'listWeek' | 'month';

/** An event as a click tells it. */
type Clicked = Parameters<NonNullable<CalendarOptions['eventClick']>>[0]['event'];

/** In nodes of its own, so that no text of an event ever becomes markup. */
function words(className: string, ...content: (HTMLElement | string)[]): HTMLElement {
  const element = document.createElement('span');
  element.className = className;
  element.append(...content);
  return element;
}

let calendar: Calendar | undefined;

/** The one calendar of the page, in its element "m_calendarbase". */
export const CalendarBasic = {
  /** Shows the events; `modalPopup` hears of clicks on them. */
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
          // On phones a head would be the weekday's first letter alone.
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
  /** The day that it stands at; none while it doesn't show. */
  day: () => calendar?.getDate(),
  /** Asks the event source anew, and shows these hours of its days. */
  refresh(from: number, to: number): void {
    calendar?.setOption('slotMinTime', { hours: from });
    calendar?.setOption('slotMaxTime', { hours: to });
    calendar?.refetchEvents();
  },
  show: (mode: CalendarMode, day?: Date) => calendar?.changeView(mode, day),
  move: (to: 'next' | 'prev' | 'today') => calendar?.[to](),
};

// Tenants' own scripts find it there.
Object.assign(window, { CalendarBasic });
