/*
 * Lists the stored rank records in an app-list-page and provides RankForm for one of them or for a
 * new one. Two loads use the domain of the visitor: the records for the rows, and the user masters
 * for the form's drop-downs. The form gets the reload function of the records, so that a save
 * shows up in the list.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { RankConfigurationRecord } from '#protocol/community/ranks';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { RankConfigurationService } from './rank-configuration.service';
import { RankForm } from './rank-form';

/** The list of user masters by which people are ranked. */
@Component({
  selector: 'app-rankingmanagement',
  template: `
    <app-list-page
      title="RANK_MASTERS"
      about="RANK_MASTERS_TEXT"
      add="NEW_RANK_MASTER"
      emptyTitle="NO_RANK_MASTERS"
      rowKey="Ref_RankConfigure_ID"
      exportedBy="UserMaster"
      [page]="page"
      [rows]="rankconf"
      [columns]="columns"
      [hasTicks]="false"
    >
      <ng-template #form let-record>
        <app-rank-form [record]="record" [masters]="userdata" [reload]="rankconf.reload" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, RankForm],
})
export class RankingManagementComponent extends BaseComponent {
  private readonly _serverService = inject(RankConfigurationService);
  private readonly say = injectSay();

  protected readonly page = openPage('rankmodule');
  /**
   * Has to stand between page, from which it is read, and the loads that use it.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly userdata = this.page.load(
    'UserMaster',
    () =>
      this._serverService.UserMaster(this.domainID).pipe(
        map((rows) =>
          listOf(rows).map((row) => ({
            id: numberOf(row.ref_UserMaster_ID),
            text: row.userMasterName,
          })),
        ),
      ),
    [],
  );
  /**
   * Two records may name the same master, so the rows are keyed by Ref_RankConfigure_ID.
   */
  protected readonly rankconf = this.page.load(
    'RankConfiguration',
    () => this._serverService.RankConfiguration(this.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<RankConfigurationRecord>[] = [
    { field: 'UserMaster', title: 'RANK_MASTER', opens: true },
    {
      field: 'ConfigureAndRankList',
      title: 'RANK_KIND',
      // Treats kinds as RankForm does: whatever isn't RankList is shown as RANK_CONFIGURE.
      text: ({ ConfigureAndRankList: kind }) =>
        this.say(kind === 'RankList' ? 'RANK_LIST' : 'RANK_CONFIGURE'),
    },
  ];
}
