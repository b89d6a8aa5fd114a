import { afterNextRender, DestroyRef, inject, Injector } from '@angular/core';

/**
 * Scrolls to what the user has asked for further down, such as results, and puts the focus there
 * once it is drawn; not if he has typed on meanwhile. The next key then works on what he sees, and
 * a screen reader reads that.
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
