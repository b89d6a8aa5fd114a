import { inject, Injectable } from '@angular/core';
import { tap } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { AudienceManagementService } from '#data/audiences/audience-management.service';

/** The user masters and people from which audiences are made. */
@Injectable()
export class AudienceChoices {
  private readonly audienceService = inject(AudienceManagementService);
  private readonly visitor = readVisitor(inject(AppSessionObject));
  /**
   * How often the masters are loaded again automatically after a failure, while the page is open.
   */
  private repeats = 2;

  readonly masters = load(
    ['Audience Management', 'AudeinceManagement', 'bindMasterData'],
    () =>
      this.audienceService
        .getMasterData(this.visitor.domainID, this.visitor.id)
        .pipe(tap({ error: () => (this.repeats = Math.max(0, this.repeats - 1)) })),
    [],
    { retries: () => this.repeats },
  );
  readonly authorities = load(
    ['AudienceManagement', 'Index', 'targetfilterMasterData'],
    () => this.audienceService.filterMasterData(this.visitor.domainID, 'test'),
    [],
  );

  reload(): void {
    this.masters.reload();
    this.authorities.reload();
  }
}
