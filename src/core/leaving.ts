import { inject, Service } from '@angular/core';
import type { CanDeactivateFn, Routes } from '@angular/router';
import { ConfirmDialogService } from './confirm-dialog.service';

/** What people lose, or what goes on without them, when they leave a page. */
@Service()
export class Leaving {
  private readonly dialog = inject(ConfirmDialogService);
  private readonly reasons = new Set<() => string | Promise<string>>();
  private asking?: Promise<boolean>;

  /** The text key is asked before the page is left, "" isn't; a page may first wait. Ends with the returned function. */
  askWith(reason: () => string | Promise<string>): () => void {
    this.reasons.add(reason);
    return () => void this.reasons.delete(reason);
  }

  /** Pages that lie in one another ask once. */
  async mayLeave(): Promise<boolean> {
    const reasons = await Promise.all([...this.reasons].map(async (one) => one()));
    const reason = reasons.find(Boolean);
    if (!reason) return true;
    this.asking ??= this.dialog
      .confirm(reason, { button: 'LEAVE' })
      .finally(() => (this.asking = undefined));
    return this.asking;
  }
}

/** Whoever is signed out can't stay. */
const mayLeave: CanDeactivateFn<unknown> = (_, __, ___, { url }) =>
  /^\/(login|logout|b2chome)\b/.test(url) || inject(Leaving).mayLeave();

/** The pages, each of which may ask before it is left. */
export function askBeforeLeaving(table: Routes): Routes {
  return table.map((route) => {
    const children = route.children && { children: askBeforeLeaving(route.children) };
    const isPage = Boolean(route.loadComponent ?? route.component) && route.path !== '';
    const canDeactivate = [...(route.canDeactivate ?? []), mayLeave];
    return { ...route, ...children, ...(isPage && { canDeactivate }) };
  });
}
