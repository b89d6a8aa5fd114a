import { Service, signal } from '@angular/core';

/** Remembers which areas are unfolded, until the user comes back from an action plan. */
@Service()
export class OpenAreas {
  private readonly ids = signal<ReadonlySet<string>>(new Set());

  has(id: number | string): boolean {
    return this.ids().has(String(id));
  }

  toggle(id: number | string): void {
    const ids = new Set(this.ids());
    if (!ids.delete(String(id))) ids.add(String(id));
    this.ids.set(ids);
  }
}
