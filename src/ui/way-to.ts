import { afterNextRender, inject, Injector } from '@angular/core';

/**
 * Leads to what somebody has asked for where that stands further down, once it is drawn. View and
 * focus go together: the next key works on what he sees, and a screen reader reads that.
 */
export function injectWayTo(): (find: () => Element | null | undefined) => void {
  const injector = inject(Injector);
  const lead = (place: Element | null | undefined) => {
    if (!place) return;
    if (!place.contains(document.activeElement)) {
      const target = place.querySelector<HTMLElement>('table, .instead') ?? (place as HTMLElement);
      target.tabIndex = -1;
      target.focus({ preventScroll: true });
    }
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    place.scrollIntoView({ behavior: isCalm ? 'auto' : 'smooth' });
  };
  return (find) => void afterNextRender(() => lead(find()), { injector });
}
