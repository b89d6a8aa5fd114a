/*
 * Adds a picker of path masters to the shared user search, so that ticked masters narrow the
 * search. The masters are loaded for the visitor's domain, and `chosen` turns the ticks into the
 * extra master data that the search page receives. Ticks can be there before the masters are. The
 * search is locked for that time, since they would be missing from `chosen`.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import { UserSearchPage } from '#ui/audience-user-filter/user-search-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { ticksIn } from '#ui/master-picker/narrow-masters';
import { pathMasters } from './path-masters';

/** The search for users to whom a path of assessments is to be assigned. */
@Component({
  selector: 'app-admin-searchuser',
  template: `
    <app-user-search-page
      heading="ASSIGN_ASSESSMENT_PATH"
      [isLocked]="masters.isLoading() && ticked().size > 0"
      [moreMasterData]="chosen()"
    >
      @if (masters.error()) {
        <app-load-failed text="" [of]="masters" />
      } @else if (masters.value().length) {
        <section [attr.aria-label]="'PATH_MASTERS' | translate">
          <h2>{{ 'PATH_MASTERS' | translate }}</h2>
          <app-master-picker
            closingUnticks
            [masters]="masters.value()"
            [(open)]="open"
            [(ticked)]="ticked"
          />
        </section>
      }
    </app-user-search-page>
  `,
  styles: `
    @layer page {
      h2 {
        margin-block: var(--s4) var(--s2);
        font: var(--type-heading);
      }
    }
  `,
  imports: [LoadFailed, MasterPicker, TranslatePipe, UserSearchPage],
})
export class AdminSearchUserComponent extends BaseComponent {
  private readonly pathService = inject(AdminLearningPathService);

  protected readonly page = openPage('searchuser');
  /**
   * A null reply becomes an empty list, for which the template shows no section at all. A failed
   * load shows its own notice instead.
   */
  protected readonly masters = load(
    'unlogged',
    () =>
      this.pathService
        .getUserMaster(this.page.visitor.domainID)
        .pipe(map((rows) => pathMasters(rows ?? []))),
    [],
  );
  protected readonly ticked = kept<ReadonlySet<string>>('path-masters', new Set());
  protected readonly open = kept<ReadonlySet<string>>('open-path-masters', new Set());
  /**
   * Goes through the loaded masters, not through the ticks, so a tick that belongs to none of them
   * adds nothing. Ticks in two masters end up in one flat list, in the order of the masters.
   */
  protected readonly chosen = computed(() =>
    this.masters.value().flatMap((master) => ticksIn(master, this.ticked())),
  );
}
