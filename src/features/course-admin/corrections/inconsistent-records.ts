/*
 * Loads the counts of contradictory records into a grid and offers two commands on each row: one
 * opens the records behind it as a report, the other has the server correct them. Both commands
 * post the row itself and run through the page visit. After a correction the server is made to
 * count again before the grid reloads, and `fixed` then tells the parent that its own lists are
 * stale.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { InconsistentData } from '#protocol/course-admin/corrections';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { CustomizeGridReportComponent } from '#ui/report-grid/customize-grid-report.component';
import { columnsAsSent, type ReportGridOptions } from '#ui/report-grid/report-columns';
import { UpdateCourseStatusService } from './update-course-status.service';

/**
 * `fix` hands this to `tell`, and goes on only if that accepts the reply.
 */
const replies: ReplyTable = {
  UPDATEQUERY: { type: 'success', text: 'Process completed successfully' },
};

/** The numbers of contradictory records, with buttons that correct them. */
@Component({
  selector: 'app-inconsistent-records',
  template: `
    <h2>{{ 'INCONSISTENT_RECORDS' | translate }}</h2>
    <p>{{ 'INCONSISTENT_RECORDS_ABOUT' | translate }}</p>
    <app-admin-grid
      emptyTitle="NO_INCONSISTENT_RECORDS"
      [columns]="columns()"
      [commands]="commands"
      [hasFilters]="false"
      [page]="page()"
      [rows]="counts"
    />
    @if (details(); as found) {
      <app-customizegridreport-report [object]="found" (closed)="details.set(undefined)" />
    }
  `,
  styles: `
    @layer page {
      p {
        margin-block: 4px var(--s1);
        color: var(--ink-soft);
      }
    }
  `,
  imports: [AdminGrid, CustomizeGridReportComponent, TranslatePipe],
})
export class InconsistentRecords {
  private readonly say = injectSay();
  private readonly service = inject(UpdateCourseStatusService);

  /**
   * A required input can't be read while the fields are being initialised, so `counts` and the
   * commands read it inside functions.
   */
  readonly page = input.required<PageVisit>();
  /** Records were changed, so lists of them are out of date. */
  readonly fixed = output();

  protected readonly counts = load(
    ['updatecoursestatus', 'updatecoursestatus', 'IncontinenceDataCount'],
    () => this.service.IncontinenceDataCount(this.page().visitor.domainID, 'ELEARN', ''),
    [],
  );
  /**
   * Derived from the rows that came, so there are no fixed columns to maintain here.
   */
  protected readonly columns = computed(() => columnsAsSent(this.counts.value(), this.say));
  /**
   * Holding a value opens the report; undefined closes it.
   */
  protected readonly details = signal<ReportGridOptions | undefined>(undefined);
  protected readonly commands: readonly RowCommand<InconsistentData>[] = [
    { title: 'SHOW_RECORDS', icon: 'eye', right: 'view', act: (row) => this.show(row) },
    { title: 'FIX_RECORDS', icon: 'tool', act: (row) => this.fix(row) },
  ];

  private show(row: InconsistentData): Promise<void> {
    return this.page().run('postData', async () => {
      const reply = this.service.postData<InconsistentData[] | null>(row, 'IncontinenceData');
      // A null reply opens an empty report instead of failing.
      this.details.set({ data: (await ask(reply)) ?? [], xlsFileName: 'Records' });
    });
  }

  private async fix(row: InconsistentData): Promise<void> {
    await this.page().run('postData', async () => {
      const reply = await firstValueFrom(this.service.postData(row, 'FixIncontinenceData'));
      // When the reply isn't accepted nothing is reloaded or emitted, since the lists are still
      // valid.
      if (!this.page().tell(reply, replies)) return;
      // This makes the server count again. Its reply doesn't matter.
      const counted = firstValueFrom(this.service.postData(row, 'IncontinenceData'));
      // Waits so that the reload sees the new count. A rejection is swallowed, because the records
      // are already corrected and the reload and `fixed` must still follow.
      await counted.catch(() => undefined);
      this.counts.reload();
      this.fixed.emit();
    });
  }
}
