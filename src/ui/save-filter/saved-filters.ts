import { Component, inject, input, linkedSignal, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { ReportService } from '#data/reports/report.service';
import { listOf } from '#protocol/list-of';
import type { ReportSearchObject, UserFilterField } from '#protocol/reports/paths';
import { ChoiceField, type ChoiceID } from '../choice-field/choice-field';
import { FormRow } from '../form-row/form-row';
import { SaveFilterComponent } from './save-filter.component';

/** Taking a saved filter, emptying all filters, and saving them under a name. */
export type FilterOffer = 'choose' | 'clear' | 'save';

/** What stands above the filters for users: whoever has saved some takes them again here. */
@Component({
  selector: 'app-saved-filters',
  templateUrl: './saved-filters.html',
  styleUrl: './saved-filters.css',
  imports: [ChoiceField, FormRow, SaveFilterComponent, TranslatePipe],
  host: { class: 'ant-form ant-form-vertical' },
})
export class SavedFilters {
  private readonly reportService = inject(ReportService);
  private readonly domainID = readVisitor(inject(AppSessionObject)).domainID;

  readonly offers = input.required<readonly FilterOffer[]>();
  readonly reportName = input.required<string>();
  /** The filters for users that would be saved. */
  readonly users = input<ReportSearchObject>();
  readonly busy = input(false);
  /** The filters shall begin anew, with these. */
  readonly started = output<readonly UserFilterField[]>();

  /** The user's saved filters of all reports. */
  protected readonly filters = load(
    ['report', 'SavedFilters', 'getUserFilter'],
    () =>
      this.offers().includes('choose')
        ? this.reportService.getUserFilter(this.domainID).pipe(
            map((filters) =>
              listOf(filters).map((one) => ({
                id: one.userFilterID,
                text: one.userFilterName,
                fields: one.userFilterFiled,
              })),
            ),
          )
        : undefined,
    [],
  );
  /** Another report begins without one, though the people stay. */
  protected readonly chosenID = linkedSignal<string, ChoiceID>({
    source: this.reportName,
    computation: () => 0,
  });
  protected readonly isInUse = linkedSignal({ source: this.reportName, computation: () => false });
  protected readonly isSaving = signal(false);

  protected choose(id: ChoiceID): void {
    this.chosenID.set(id);
    const filter = this.filters.value().findLast((one) => String(one.id) === String(id));
    if (!filter) return;
    this.isInUse.set(true);
    this.started.emit(filter.fields);
  }

  protected clear(): void {
    this.chosenID.set(0);
    this.isInUse.set(false);
    this.started.emit([]);
  }

  protected endSaving(): void {
    this.isSaving.set(false);
    this.filters.reload();
  }
}
