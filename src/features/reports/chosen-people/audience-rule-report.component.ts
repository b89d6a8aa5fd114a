/*
 * A search here runs two requests in turn: one finds the codes of the matching users, the other
 * gets the report on these codes. The reply fills the rows of two lists, and their columns are
 * computed from these rows, so setting or emptying the rows is enough to change both. Both
 * requests and the download go through `page.run`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { ReportRow } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { listOf } from '#protocol/list-of';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { rowsAtHand } from '#ui/admin-grid/grid-rows';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { ExcelExportService } from '#ui/sheets/excel-export.service';
import { PeopleQuery } from './people-query';

/** The report on the audiences of chosen users, and the rules for these audiences. */
@Component({
  selector: 'app-audiencerulereport',
  templateUrl: './audience-rule-report.component.html',
  imports: [AdminGrid, NgTemplateOutlet, PeopleQuery, TranslatePipe],
})
export class AudienceRuleReportComponent extends BaseComponent {
  private readonly exporter = inject(ExcelExportService);
  private readonly groupService = inject(LearningInterventionGroupService);
  private readonly reportService = inject(ReportService);
  private readonly say = injectSay();

  protected readonly page = openPage('audienceRuleReport');
  protected readonly isFilterOpen = signal(true);
  protected readonly hasResult = signal(false);
  /**
   * The order counts: `search` takes the first list for the audiences and the second for the
   * rules. `as const` keeps the pair a tuple, so neither can be undefined there.
   */
  protected readonly lists = [this.list('USERAUDIENCES'), this.list('USERAUDIENCERULES')] as const;

  private list(title: string) {
    const rows = signal<readonly ReportRow[]>([]);
    const columns = computed(() => columnsAsSent(rows(), this.say));
    return { title, rows, columns, loaded: rowsAtHand(rows) };
  }

  /**
   * Finds users by the filters. Values in the user masters aren't sent, since the search for people
   * doesn't know them.
   */
  protected async search({ DomainID, SearchBy, SearchValue }: ReportSearchObject): Promise<void> {
    const { _alertService } = this._base;
    _alertService.clear();
    // Emptied before the first request, so a search that stops early leaves no rows of the one
    // before.
    this.empty();
    const codes = await this.page.run('getuserList', async () => {
      const request = this.groupService.usersManagement({
        DomainID,
        SearchBy,
        SearchValue,
        UserFieldCode: '',
        UserFieldValue: '',
        MasterDataIDs: '',
        AudienceIDs: '',
      });
      return listOf((await ask(request))?.Users).map(({ UserCode }) => UserCode);
    });
    // An empty array is truthy, so a search that finds nobody still goes on and asks for the
    // report with no codes. Only a run that gave no array ends here.
    if (!codes) return;
    const { domainID } = this.page.visitor;
    const reply = await this.page.run(
      'getReport',
      async () => (await ask(this.reportService.audienceRuleReport(domainID, codes))) ?? {},
    );
    // A null reply has become `{}` above, so it passes this check and ends in the message about
    // users instead of stopping in silence.
    if (!reply) return;
    // Set before the rows are checked, so a report without users counts as a result too.
    this.hasResult.set(true);
    const found = listOf(reply.UserAudiences);
    // A reply with rules but without users has nothing to show.
    if (!found.length) {
      window.scrollTo({ top: 0 });
      _alertService.error('USERNOTFOUND');
      return;
    }
    const [audiences, rules] = this.lists;
    // The pattern copies each row without its code. As the columns come from the rows, the code is
    // then missing from the list as well.
    audiences.rows.set(found.map(({ AudienceCode: _, ...row }) => row));
    rules.rows.set(listOf(reply.UserAudienceRules).map(({ RuleCode: _, ...row }) => row));
  }

  protected backToSearch(): void {
    this.empty();
    this.isFilterOpen.set(true);
  }

  private empty(): void {
    this.hasResult.set(false);
    for (const { rows } of this.lists) rows.set([]);
  }

  /**
   * The title is a text key, and its translation becomes the name given to the export, such as
   * `Audiences`.
   */
  protected async download(title: string, rows: readonly ReportRow[]): Promise<void> {
    await this.page.run('exportAsExcelFile', () =>
      this.exporter.exportAsExcelFile(rows, this.say(title)),
    );
  }
}
