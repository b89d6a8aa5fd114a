import { afterNextRender, DestroyRef, inject, Injector } from '@angular/core';

/**
 * Leads to what somebody has asked for where that stands further down, once it is drawn. View and
 * focus go together: the next key works on what he sees, and a screen reader reads that. Whoever
 * fills in more while he waits stays there.
 */
export function injectWayTo(): (find: () => Element | null | undefined) => void {
  const injector = inject(Injector);
  const end = new AbortController();
  inject(DestroyRef).onDestroy(() => end.abort());
  let fillsIn = false;
  const follow = ({ type }: Event) => (fillsIn = type === 'input');
  for (const type of ['click', 'input', 'submit']) {
    document.addEventListener(type, follow, { capture: true, signal: end.signal });
  }
  const lead = (place: Element | null | undefined) => {
    if (!place || fillsIn) return;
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
