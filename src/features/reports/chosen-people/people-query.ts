/*
 * The button below the filters and the filter component work together through events. A click
 * calls the filter's `viewReport()`; its `onSubmit` event stores the chosen users, and its
 * `onViewReport` event makes `ask` emit them and fold the filters away.
 */
import { Component, input, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { UserReportComponent } from '#ui/user-report/user-report.component';

/**
 * The filters for the users of a report, with its button. Further content stands beside the button,
 * and a `note` below the filters.
 */
@Component({
  selector: 'app-people-query',
  template: `
    <details #block [open]="isOpen()" (toggle)="isOpen.set(block.open)">
      <summary>
        {{ 'REPORT_USERS' | translate }}
        @if (filter.used(); as count) {
          <small>{{ 'REPORT_FILTERS' | translate: { count } }}</small>
        }
      </summary>
      <app-user-report
        #filter
        [ModuleCode]="moduleCode()"
        [offers]="['save']"
        [ReportName]="reportName()"
        (entered)="view.click()"
        (onSubmit)="users.set($event.UserDeatils)"
        (onViewReport)="ask()"
      />
      <ng-content select="[note]" />
    </details>
    <div class="filter-actions">
      <button
        #view
        class="ant-btn ant-btn-primary"
        type="button"
        [disabled]="!filter.isReady() || page().busy()"
        (click)="filter.viewReport()"
      >
        {{ 'View Report' | translate }}
      </button>
      <ng-content />
    </div>
  `,
  styles: `
    @layer page {
      :host {
        display: block;
        margin-bottom: var(--s3);
      }
    }
  `,
  imports: [TranslatePipe, UserReportComponent],
})
export class PeopleQuery {
  readonly page = input.required<PageVisit>();
  readonly moduleCode = input.required<string>();
  readonly reportName = input.required<string>();
  /**
   * Written from two sides: the `toggle` event reports what the user did with the fold, and `ask`
   * shuts it. As a model, it can also be set by the parent.
   */
  readonly isOpen = model(true);
  readonly asked = output<ReportSearchObject>();

  protected readonly users = signal<ReportSearchObject | undefined>(undefined);

  protected ask(): void {
    // `onSubmit` has to come before `onViewReport`. If no users were stored yet, nothing is
    // emitted and the filters stay open.
    const users = this.users();
    if (!users) return;
    this.isOpen.set(false);
    this.asked.emit(users);
  }
}
