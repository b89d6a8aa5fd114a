import type { EventBus } from '#core/event-bus';

/** The phone's back button first closes the header's search. False when it wasn't open. */
export function closeSearch(events: EventBus): boolean {
  const isOpen = document.querySelector('.search.open') !== null;
  if (isOpen) events.publish('serach:backbutton');
  return isOpen;
}
