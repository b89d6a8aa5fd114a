import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  viewChildren,
  ViewEncapsulation,
  type WritableSignal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import type { Answers, FormValue } from '#data/reports/filter-answers';
import type { ReportFilters } from '#data/reports/report-fields';
import { type FlatReportFilter, ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import type { ReportApi, ReportSearchObject, UserFilterField } from '#protocol/reports/paths';
import { FormBuilderComponent } from '../form-builder/form-builder.component';
import { Waiting } from '../load-failed/waiting';
import { UserReportComponent } from '../user-report/user-report.component';

/** By what a page searches: the filters of a report. */
export interface FilterPlan {
  readonly moduleCode: string;
  readonly reportName: string;
  /** What the preview of users is asked for with; there is none without it. */
  readonly api?: ReportApi;
  /** What that preview leaves out. */
  readonly unseen?: readonly string[];
  readonly load: (service: ReportService, domainID: number) => Promise<ReportFilters | undefined>;
  /** The blocks' titles; that of the users' is a general one unless given. */
  readonly users?: string;
  readonly learning: string;
  /** Keeps the filters for what one learns for the way back; without it they always begin anew. */
  readonly kept?: WritableSignal<Answers>;
  /** Without it the page has no filters for records. */
  readonly records?: string;
  /** The note at the other blocks when only what one learns narrows the search. */
  readonly ignored?: string;
  /** Whether one may ask without any filter, also when they don't load. */
  readonly isOptional?: boolean;
  /** Whether a search without any filter still needs those for users to have loaded. */
  readonly needsUsers?: boolean;
}

/** What somebody searches for. */
export interface FilterChoice {
  /** Missing only where users narrow nothing. */
  readonly users?: ReportSearchObject;
  readonly learning: FlatReportFilter;
  readonly records: FlatReportFilter;
  /** The filters in use for what one learns, one by one. */
  readonly filled: readonly UserFilterField[];
}

/**
 * A report’s filters for users, for what they learn and for their records, with one button. A block
 * marked `own` joins them.
 */
@Component({
  selector: 'app-filter-blocks',
  templateUrl: './filter-blocks.html',
  styleUrl: './report-frame.css',
  encapsulation: ViewEncapsulation.None,
  imports: [FormBuilderComponent, NgTemplateOutlet, TranslatePipe, UserReportComponent, Waiting],
  host: { class: 'reaportpage_container' },
})
export class FilterBlocks {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly reportService = inject(ReportService);

  readonly page = input.required<PageVisit>();
  readonly plan = input.required<FilterPlan>();
  readonly button = input('View Report');
  readonly asked = output<FilterChoice>();

  /** Phones begin with the first block, and have the others closed. */
  protected readonly isWide = innerWidth >= 768;
  protected readonly userBlock = viewChild(UserReportComponent);
  private readonly forms = viewChildren(FormBuilderComponent);
  protected readonly users = signal<ReportSearchObject | undefined>(undefined);
  protected readonly filters = load(
    ['report', 'FilterBlocks', 'getReportFilter'],
    () => this.plan().load(this.reportService, this.page().visitor.domainID),
    undefined,
  );
  /** The blocks beside the users'; their forms stand in the same order. */
  protected readonly parts = computed(() => {
    const { ignored, kept, learning, records } = this.plan();
    const fields = this.filters.value();
    if (!fields) return [];
    return [
      { ...part(learning, fields.learning, kept), name: 'learning', note: '' },
      ...(records ? [{ ...part(records, fields.records), name: 'records', note: ignored }] : []),
    ];
  });
  protected readonly isReady = computed(() => {
    const { ignored, isOptional, needsUsers } = this.plan();
    const hasUsers = this.users() !== undefined;
    if (isOptional) return hasUsers || !needsUsers;
    return this.filters.isReady() && (hasUsers || Boolean(ignored));
  });

  /** Makes room for what was found. */
  fold(): void {
    for (const block of this.host.querySelectorAll<HTMLDetailsElement>(':scope > details'))
      block.open = false;
  }

  protected ask(): void {
    if (![this.userBlock(), ...this.forms()].every((one) => one?.check() ?? true)) return;
    const users = this.users();
    this.asked.emit({
      ...(users && { users }),
      learning: ReportFilterUtil.transactionAndLiObjectData(this.valueOf('learning')),
      records: ReportFilterUtil.transactionAndLiObjectData(this.valueOf('records')),
      filled: ReportFilterUtil.saveUserFilter(this.valueOf('learning')),
    });
  }

  private valueOf(name: string): FormValue {
    return this.forms()[this.parts().findIndex((part) => part.name === name)]?.value() ?? {};
  }
}

function part(
  title: string,
  fields: ReportFilters['learning'],
  answers = signal<Answers>(new Map()),
) {
  return { title, fields, answers };
}
