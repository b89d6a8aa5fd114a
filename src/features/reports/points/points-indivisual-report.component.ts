/*
 * Searches for learners by a range of points and by the users chosen in the filter blocks, and
 * shows them in a grid that can be exported. The filters are built from rows that the server sends
 * for this report. A search turns the choice into a request, flattens the reply with learnerPoints
 * and puts it in one signal, from which the grid's rows and the export both read.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { rowsFor, textOf } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { firstLook, type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { FilterBlocks, type FilterChoice } from '#ui/report-frame/filter-blocks';
import { injectListExport } from '#ui/sheets/list-export';
import { tellCount } from '#ui/user-finder/found-users';
import { pointFilters } from './point-filters';
import { type LearnerPoints, learnerPoints } from './point-rows';
import { PointsIndivisualReportService } from './points-indivisual-report.service';

const [moduleCode, reportName] = ['POINT', 'POINTSINDIVIDUALREPORT'];

/** The report on learners with a certain number of points. */
@Component({
  selector: 'app-pointIndivisual-report',
  templateUrl: './points-indivisual-report.component.html',
  styleUrl: './points-report.css',
  imports: [AdminGrid, FilterBlocks, TranslatePipe],
})
export class PointsIndivisualReportComponent extends BaseComponent {
  private readonly pointsService = inject(PointsIndivisualReportService);
  private readonly say = injectSay();
  private readonly saveList = injectListExport();

  protected readonly page = openPage('pointsIndivisualReport', {
    component: 'PointsIndivisualReportComponent',
  });
  /**
   * The reply can describe several types of filter; of the rows picked for "LI", just the text
   * ranges become fields. Their two ends come back in searchUsers as StepsFrom and StepsTo.
   */
  protected readonly filters = pointFilters(moduleCode, reportName, async (domainID) => {
    const { ReportFilter } = await this.pointsService.LPApi(domainID, moduleCode, reportName);
    const ranges = rowsFor('LI', ReportFilter).filter(
      ({ FilterType }) => FilterType === 'text-range',
    );
    return ReportFilterUtil.dynamicFieldsCreate(ranges, {}, { ranges: ['Point Filter'] });
  });

  /** The learners; undefined before the first search. */
  protected readonly found = signal<readonly LearnerPoints[] | undefined>(undefined);
  /**
   * The grid needs a list even before the first search, while `found` itself stays undefined so
   * that "not searched yet" differs from "nobody found".
   */
  protected readonly rows = rowsAtHand(computed(() => this.found() ?? []));
  /** The state of the list. A new search keeps its page, if it has that many. */
  protected readonly look = signal(firstLook);
  protected readonly columns: readonly GridColumn<LearnerPoints>[] = [
    { field: 'User_name', title: 'NAME' },
    { field: 'User_code', title: 'USER_CODE' },
    { field: 'Total_Point', title: 'REPORT_POINTS' },
    { field: 'country', name: 'Country', isSpare: true },
    { field: 'State', name: 'State', isSpare: true },
    { field: 'City', name: 'City', isSpare: true },
    { field: 'Department', name: 'Department' },
    { field: 'Designation', name: 'Designation', isSpare: true },
  ];

  protected async searchUsers({ learning, users }: FilterChoice): Promise<void> {
    // Without a choice of users there is nothing to ask for, and a search during another operation
    // of the page is ignored.
    if (!users || this.page.busy()) return;
    const { DomainID, MasterDataIDs, SearchBy, SearchValue } = users;
    // The ends of the range go as texts; an untouched range sends "" for both. The keys have to
    // keep the spelling of the request type.
    const request = {
      Start_Rage: textOf(learning['StepsFrom']),
      End_Range: textOf(learning['StepsTo']),
      ReportType: 'NORMAL',
      DomainID,
      SearchBy,
      SearchValue,
      UserFieldCode: '',
      UserFieldValue: '',
      MasterDataIDs,
      AudienceIDs: '',
    } as const;
    // A reply of null becomes an empty list, so it counts as a search that found nobody and not as
    // a failure.
    const found = await this.page.run('searchUsers', async () =>
      learnerPoints((await ask(this.pointsService.usersManagement(request))) ?? []),
    );
    this.found.set(found);
    // An empty list is truthy, so a count of 0 is told as well; just an undefined result passes
    // without a count.
    if (found) tellCount(this._base._alertService, this.say, found.length);
  }

  protected async save(): Promise<void> {
    // Exports the rows already loaded, with the same columns as the grid, and sends no new search
    // for them.
    const write = () => this.saveList('POINTS_REPORT', this.rows.value(), this.columns);
    await this.page.run('allLIData', write);
  }
}
