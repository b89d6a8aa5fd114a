import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { masterNames, type UserRow, userRows } from '#data/users/found-rows';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { AdminGrid } from '../admin-grid/admin-grid';
import { cellText, cellValue, type GridColumn } from '../admin-grid/grid-rows';
import { dayOrder } from '../day-field/day-input';
import { changeTicks } from '../lists/ticks';
import { injectListExport } from '../sheets/list-export';
import { UserReportComponent } from '../user-report/user-report.component';
import { foundColumns, tellCount } from './found-users';

/** Finds users who are to learn something, and ticks them. Ticks last over several searches. */
@Component({
  selector: 'app-user-finder',
  templateUrl: './user-finder.html',
  styles: `
    @layer page {
      details > button {
        margin-top: var(--s1);
      }
    }
  `,
  imports: [AdminGrid, TranslatePipe, UserReportComponent],
})
export class UserFinder {
  private readonly alertService = inject(AlertService);
  private readonly dayOrder = dayOrder();
  private readonly export = injectListExport();
  private readonly say = injectSay();
  private readonly service = inject(LearningInterventionGroupService);

  readonly page = input.required<PageVisit>();
  /** Whether the filter itself can show whom it means. */
  readonly hasPreview = input(false, { transform: booleanAttribute });
  /** Whether cells without a value show a dash. */
  readonly hasDashes = input(false, { transform: booleanAttribute });
  /** The codes of the ticked users. */
  readonly ticked = model<ReadonlySet<string>>(new Set());

  private readonly filter = viewChild.required(UserReportComponent);
  protected readonly isFilterOpen = signal(true);
  protected readonly wanted = signal<ReportSearchObject | undefined>(undefined);
  private readonly asked = signal<ReportSearchObject | undefined>(undefined);
  private readonly masters = signal<readonly string[]>([]);
  protected readonly users = load(
    ['learninginterventions', 'LIuserAssignment', 'getuserList'],
    () => {
      const search = this.asked();
      if (!search) return undefined;
      const { DomainID, MasterDataIDs, SearchBy, SearchValue } = search;
      const others = { UserFieldCode: '', UserFieldValue: '', AudienceIDs: '' } as const;
      return this.service
        .usersManagement({ DomainID, SearchBy, SearchValue, MasterDataIDs, ...others })
        .pipe(
          tap((found) => this.masters.set(masterNames(found))),
          map(userRows),
          tap({
            next: ({ length }) => tellCount(this.alertService, this.say, length),
            error: () => this.alertService.error('SOMETHING_WENT_WRONG'),
          }),
        );
    },
    [],
  );
  protected readonly columns = computed(() =>
    foundColumns(this.masters(), this.say).map((column) => ({
      ...(this.hasDashes() ? withDashes(column, this.dayOrder) : column),
      opens: false,
    })),
  );
  /** How many of the ticked users the present list doesn't hold. */
  protected readonly elsewhere = computed(() => {
    const shown = new Set(this.users.value().map(({ UserCode }) => UserCode));
    return [...this.ticked()].filter((code) => !shown.has(code));
  });

  /** Searches, unless a filter is invalid: without that the search would find everybody. */
  protected searchUsers(): void {
    if (!this.filter().check()) return;
    const search = this.wanted();
    this.alertService.clear();
    this.isFilterOpen.set(false);
    this.asked.set(search && { ...search }); // asks again, though the filter may be the same
  }

  protected untickElsewhere(): void {
    this.ticked.set(changeTicks(this.ticked(), this.elsewhere(), false));
  }

  /**
   * Exports the ticked users of this list and takes all ticks away; exports all if none is ticked.
   */
  protected saveRows(): Promise<void> {
    return this.page().run('export', async () => {
      const all = this.users.value();
      const chosen = all.filter(({ UserCode }) => this.ticked().has(UserCode));
      const rows = (chosen.length ? chosen : all).toSorted(
        (one, other) => one.Ref_User_ID - other.Ref_User_ID,
      );
      await this.export('USERS', rows, this.columns());
      if (chosen.length) this.ticked.set(new Set());
    });
  }

  /** Closes the list of found users and takes all ticks away. The filter stays. */
  close(): void {
    this.ticked.set(new Set());
    this.asked.set(undefined);
    this.isFilterOpen.set(true);
  }
}

/** Cells without a value show a dash; workbooks and orders take what there is. */
function withDashes(column: GridColumn<UserRow>, order: string): GridColumn<UserRow> {
  return {
    ...column,
    value: (row) => cellValue(row, column),
    text: (row) => String(ReportFilterUtil.checkValue(cellText(row, column, order))),
  };
}
