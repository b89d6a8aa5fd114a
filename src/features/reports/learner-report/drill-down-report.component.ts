import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import type { DrillDownReply } from '#protocol/reports/drill-down';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { rowsAtHand } from '#ui/admin-grid/grid-rows';
import { tellingMembers } from '#ui/report-grid/row-figures';
import { DrillDownReportService } from './drill-down-report.service';
import { tellingColumns } from './report-rows';

/** A level on the way down. */
interface PassedLevel {
  readonly masterId: string;
  readonly masterName: string | null;
  /** The value that was clicked to get there; "" for the first level. */
  readonly masterData: string;
}

const isLastLevel = (masterName: string | null) =>
  masterName === null || masterName === 'User' || masterName === 'Users';

/** The results of a team: first by a user master, then level by level down to each learner. */
@Component({
  selector: 'app-grildown-report',
  template: `
    @if (canGoBack()) {
      <nav class="filter-actions" [attr.aria-label]="'DRILLDOWNREPORT' | translate">
        <button class="ant-btn" type="button" [disabled]="page().busy()" (click)="breadCrumbBack()">
          {{ 'BACK' | translate }}
        </button>
        <span>
          @for (level of breadcrumbArray(); track $index) {
            {{ $first ? '' : '›' }} {{ level.masterData || ('ALL' | translate) }}
          }
          @if (isEmptyLevel()) {
            › {{ emptyLevel() }}
          }
        </span>
        <button class="link" type="button" [disabled]="page().busy()" (click)="selectTemplate()">
          {{ 'START_AGAIN' | translate }}
        </button>
      </nav>
    }
    <app-admin-grid
      emptyTitle="NOBODY_HERE"
      [columns]="columns()"
      [hasFilters]="false"
      [rows]="rows"
      (opened)="open($event)"
    />
  `,
  imports: [AdminGrid, TranslatePipe],
})
export class DrillDownReportComponent implements OnInit {
  private readonly say = injectSay();
  private readonly service = inject(DrillDownReportService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  /** Values in user masters to which the whole team is limited. */
  readonly masterIds = input.required<string>();

  /** The id of the only course in the report; "" for all. */
  private courseId = '';
  protected readonly breadcrumbArray = signal<readonly PassedLevel[]>([]);
  /** The id of the course in the last request. */
  private wanted = '';
  private readonly treeData = signal<readonly ReportRow[]>([]);
  private readonly masterName = signal<string | null>('');
  private readonly status = signal<'failed' | 'loading' | 'ready'>('loading');
  /** The value that was clicked to get to a level without rows, which isn't part of the trail. */
  protected readonly emptyLevel = signal<string | undefined>(undefined);
  protected readonly isEmptyLevel = computed(() => Boolean(this.emptyLevel()));
  protected readonly canGoBack = computed(
    () => this.breadcrumbArray().length > (this.isEmptyLevel() ? 0 : 1),
  );
  protected readonly rows = {
    ...rowsAtHand(this.treeData),
    status: this.status,
    error: computed(() =>
      this.status() === 'failed' ? new Error('There are no rows') : undefined,
    ),
    reload: () => {
      void this.restart(this.wanted);
      return true;
    },
  };
  protected readonly columns = computed(() => {
    const name = this.masterName() ?? '';
    const opens = !isLastLevel(this.masterName());
    return tellingColumns(this.treeData(), this.say).map((column, i) =>
      i ? column : { ...column, name, opens },
    );
  });

  ngOnInit(): void {
    this.page().log({
      module: 'DRILLDOWNREPORT',
      section: 'DRILLDOWNREPORT',
      action: 'TASKFORMS',
      message: 'DRILLDOWNREPORT',
    });
  }

  /**
   * Begins again with this course and the page's user masters. Resolves with whether the rows have
   * arrived.
   */
  restart(courseId: string): Promise<boolean> {
    this.wanted = courseId;
    return this.getReportsData('', '', false, 0, '', true);
  }

  /** Goes back to the first level, for the whole team. */
  protected selectTemplate(): void {
    void this.getReportsData('', '', false, 0, '', false);
  }

  protected open(row: ReportRow): void {
    const trail = this.breadcrumbArray();
    const path = [trail.at(-1)?.masterId, textOf(row['Ref_UserMasterData_ID'])]
      .filter(Boolean)
      .join();
    const label = textOf(row[tellingMembers(this.treeData())[0] ?? '']);
    void this.getReportsData(path, this.masterName(), false, trail.length, label, false);
  }

  /** Goes up one level. From a level without rows, that is the last one that had some. */
  protected breadCrumbBack(): void {
    const trail = this.breadcrumbArray();
    const at = trail.length - (this.isEmptyLevel() ? 1 : 2);
    const level = trail[at];
    if (!level) return;
    const { masterData, masterId, masterName } = level;
    void this.getReportsData(masterId, at ? masterName : '', true, at, masterData, false);
  }

  /**
   * Opens a level. `masterName` is that of the clicked row. After a failure the present rows stay.
   */
  async getReportsData(
    masterIds: string,
    masterName: string | null,
    back: boolean,
    level: number,
    masterData: string,
    useInputs: boolean,
  ): Promise<boolean> {
    if (isLastLevel(masterName)) return false;
    const courseId = useInputs ? this.wanted : this.courseId;
    const path = (useInputs && this.masterIds()) || masterIds;
    const request = {
      DomainID: this.session.text(enAppSession.domainID),
      UserID: this.session.text(enAppSession.UserAccountID),
      CourseID: courseId,
      Condition: '',
      SelectedMasterDataIDs: path,
    };
    const reply = await this.page().run(
      ['DrillDownReportModule', 'DrillDownReportComponent', 'getReportsData'],
      async (): Promise<DrillDownReply> =>
        (await ask(this.service.getDrilDownReportData(request))) ?? {
          MasterName: null,
        },
    );
    if (!reply) {
      this.status.update((before) => (before === 'ready' ? before : 'failed'));
      return false;
    }
    this.status.set('ready');
    this.courseId = courseId;
    const { MasterName, ReportData } = reply;
    this.treeData.set(ReportData ?? []);
    this.masterName.set(MasterName);
    this.emptyLevel.set(ReportData?.length ? undefined : masterData);
    if (!level && !back) this.breadcrumbArray.set([]);
    if (ReportData?.length) {
      this.breadcrumbArray.update((trail) => [
        ...(back ? trail.slice(0, level) : trail),
        { masterId: path, masterName: MasterName, masterData },
      ]);
    }
    return true;
  }
}
