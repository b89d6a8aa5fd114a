import { afterNextRender, inject, Injector, type Signal, signal } from '@angular/core';

export interface PanelSteps {
  /** The ids of the panels that show. */
  readonly shown: Signal<readonly string[]>;
  /** Hides panels and shows the next one, whose heading gets the focus. */
  step(hidden: readonly string[], next: string): void;
}

export function panelSteps(...first: readonly string[]): PanelSteps {
  const injector = inject(Injector);
  const shown = signal<readonly string[]>(first);
  return {
    shown,
    step(hidden, next) {
      shown.update((all) => [...all.filter((id) => !hidden.includes(id) && id !== next), next]);
      const focus = () => document.querySelector<HTMLElement>(`#${next} h2`)?.focus();
      afterNextRender(focus, { injector });
    },
  };
}
