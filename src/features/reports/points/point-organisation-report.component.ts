/*
 * Shows the points that learners have earned, one list for each activity, and exports them. A
 * search stores all lists of the reply; the ticked positions then decide which of them are joined
 * in the grid. Rows, columns and export follow from that choice without another request. Each new
 * search goes back to showing its first list.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { withoutTypes } from '#data/reports/report-fields';
import { type ReportRow, ReportFilterUtil } from '#data/reports/report-filter-util';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { firstLook, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { FilterBlocks, type FilterChoice } from '#ui/report-frame/filter-blocks';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { injectListExport } from '#ui/sheets/list-export';
import { pointFilters } from './point-filters';
import { PointOrganisationReportService } from './point-organisation-report.service';

/**
 * Used both for the filter plan and for the request that loads its fields, so the two name the
 * same report.
 */
const [moduleCode, reportName] = ['ORGANISATIONPOINT', 'POINTORGANISATIONREPORT'];

/** The report on the points that learners have earned by each activity. */
@Component({
  selector: 'app-pointOrganisation-report',
  templateUrl: './point-organisation-report.component.html',
  styleUrl: './points-report.css',
  imports: [AdminGrid, FilterBlocks, TranslatePipe],
})
export class PointOrganisationReportComponent extends BaseComponent {
  private readonly pointsService = inject(PointOrganisationReportService);
  private readonly say = injectSay();
  private readonly saveList = injectListExport();

  protected readonly page = openPage('PointOrganisationReport', {
    component: 'PointOrganisationReportComponent',
  });
  protected readonly filters = pointFilters(moduleCode, reportName, (domainID) =>
    this.loadFilters(domainID),
  );

  /** The lists in the reply; undefined before the first search. */
  protected readonly found = signal<readonly (readonly ReportRow[])[] | undefined>(undefined);
  /**
   * Positions in `found`, not ids, so they lose their meaning when a new reply comes.
   */
  protected readonly ticked = signal<ReadonlySet<number>>(new Set());
  /** Whether the search is new. It shows its first list until the user ticks some. */
  private readonly isFresh = signal(true);
  /** The rows of the ticked lists. */
  protected readonly rows = rowsAtHand(
    computed(() => {
      // After a search with lists A, B and C only A is shown. Once 2 and then 0 are ticked, the
      // grid has A's rows before C's, because the order is that of `found` and not of the ticks.
      const ticked = this.isFresh() ? new Set([0]) : this.ticked();
      return (this.found() ?? []).filter((_, i) => ticked.has(i)).flat();
    }),
  );
  protected readonly columns = computed(() => columnsAsSent(this.rows.value(), this.say));
  /** The state of the list. A new search keeps its page, if it has that many. */
  protected readonly look = signal(firstLook);

  private async loadFilters(domainID: number) {
    const loaded = await this.pointsService.LPApi(domainID, moduleCode, reportName);
    // The list may be null, and activities without a title are left out, since they would be
    // choices without a text.
    const activities = (loaded.pointMaster ?? []).filter(({ Point_Title }) => Point_Title);
    const own = loaded.ReportFilter.filter(({ FilterUseBy }) => FilterUseBy === 'LI');
    const rows = withoutTypes(own, 'multiselect');
    const lists = {
      'Point Activity': { entries: activities, text: 'Point_Title', id: 'Point_UserMasterID' },
    };
    // All drop-downs are empty at first, since only one filter can be used: the first with a value.
    return ReportFilterUtil.dynamicFieldsCreate(rows, lists, { first: {}, others: 'none' });
  }

  protected async searchActivity({ filled, users }: FilterChoice): Promise<void> {
    // Does nothing while another request runs, so replies can't overtake each other.
    if (!users || this.page.busy()) return;
    const { MasterDataIDs, SearchBy, SearchValue } = users;
    // Only the first filled filter is sent. If none is filled, its name and value go out as empty
    // strings.
    const [first] = filled;
    const request = {
      ReportType: 'NORMAL',
      DomainID: this.page.visitor.domainID,
      SearchBy,
      SearchValue,
      filedName: first?.filedName ?? '',
      filedValue: first?.filedValue ?? '',
      UserFieldCode: '',
      UserFieldValue: '',
      MasterDataIDs,
      AudienceIDs: '',
    } as const;
    const lists = await this.page.run('searchActivity', async () => {
      const parts = await ask(this.pointsService.pointManagement(request));
      // A part without a report becomes an empty list instead of being dropped, so the positions
      // that are ticked still match the parts of the reply.
      return (parts ?? []).map(({ pointorganisationreport }) => pointorganisationreport ?? []);
    });
    // These three are set without a wait between them, so new lists aren't shown with old ticks.
    // If the request gave nothing, `found` is undefined again, as before the first search.
    this.isFresh.set(true);
    this.ticked.set(new Set());
    this.found.set(lists);
  }

  protected ChangePointTable(list: number, isTicked: boolean): void {
    // Until now the first list was shown without being in `ticked`. So ticking list 2 right after
    // a search leaves only list 2, not 0 and 2.
    this.isFresh.set(false);
    const others = ReportFilterUtil.removeValueFromArray([...this.ticked()], list);
    // A new Set is needed, since a signal doesn't notice changes inside the one it holds.
    this.ticked.set(new Set(isTicked ? [...others, list] : others));
  }

  protected selectAll(isTicked: boolean): void {
    this.isFresh.set(false);
    // The keys of the array are its positions, 0 to length - 1. Before the first search there are
    // none, and the Set is empty.
    this.ticked.set(new Set(isTicked ? this.found()?.keys() : []));
  }

  protected async save(): Promise<void> {
    // Taken before the export starts, so the file holds what was on screen at the click even if
    // ticks change meanwhile.
    const [rows, columns] = [this.rows.value(), this.columns()];
    const write = () => this.saveList('POINTS_ORGANISATION_REPORT', rows, columns, 'ACTIVITYNAME');
    await this.page.run('allLIData', write);
  }
}
