import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import type { DueDiligenceRow } from './due-diligence-row';
import { exampleRows } from './example-rows';

/**
 * The requests to look into third parties, for lists, counts and map. No service knows them yet, so
 * these are examples; once there is one, only this class changes.
 */
@Service()
export class DueDiligenceRequests {
  private readonly session = inject(AppSessionObject);

  /** All of them, for whoever is signed in now. */
  rows(): readonly DueDiligenceRow[] {
    return exampleRows(readVisitor(this.session).fullName);
  }
}
