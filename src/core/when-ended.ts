import type { Injector, Signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom, map } from 'rxjs';

/** Waits until a signal is false; resolves with false when the page was left before. */
export function whenEnded(isUnderWay: Signal<boolean>, injector: Injector): Promise<boolean> {
  const end = toObservable(isUnderWay, { injector }).pipe(
    filter((isOn) => !isOn),
    map(() => true),
  );
  return firstValueFrom(end, { defaultValue: false });
}
