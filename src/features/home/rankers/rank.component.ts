/*
 * Shows ranked learners in tabs, one list for all and one by department. Each list has its own
 * request, made only if its criterion is ticked or the box is embedded; otherwise it is empty
 * without asking the server. The tabs follow from the ticks and the loaded lists, the shown key
 * follows from the tabs and the user's choice, and the rows follow from that key.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { from, map, of, switchMap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import type { RankRow } from '#protocol/home/home-boxes';
import { enAppSession } from '#protocol/session-keys';
import { HomeBox } from '#ui/home-box/home-box';
import { RankList } from '#ui/rank-list/rank-list';
import { Tabs } from '#ui/tabs/tabs';
import { isEmbedded } from '../index/embedded';
import { RankService } from './rank.service';

const count = 10;

/** The box with the ten best learners, of all and of the department. */
@Component({
  selector: 'app-widgets-rank-component',
  templateUrl: './rank.component.html',
  imports: [HomeBox, RankList, Tabs],
})
export class RankWidgetComponent extends BaseComponent {
  private readonly service = inject(RankService);
  private readonly session = this._base._appSessionObject;
  private readonly domainID = this.session.text(enAppSession.domainID);
  private readonly isEmbedded = isEmbedded();
  private readonly ticked = this.session.tickedValues('chkRankingCriteria');

  /** The type of medals, which tenants' stylesheets set. */
  protected readonly rankImageType = this.isEmbedded
    ? ''
    : this.session.readSettings('rbtTop10Rankers').rbtTop10Rankers.toUpperCase();

  private readonly overall = load(
    ['widget', 'rank', this.isEmbedded ? 'getTopicData' : 'getOverAllData()'],
    () =>
      this.isEmbedded || this.ticked.includes('OVERALL')
        ? this.service.getTop10rank(count, this.domainID)
        : of([]),
    [],
  );
  /**
   * The user's department has to be known before the ranking is requested, because its name
   * filters the rows. Without a department, the list is empty and no ranking is requested.
   */
  private readonly masterWise = load(
    ['widget', 'rank', this.isEmbedded ? 'getTopicData' : 'GetMasterWiseData()'],
    () =>
      this.isEmbedded || this.ticked.includes('MASTER WISE')
        ? from(this.session.getUserMasterData('Department')).pipe(
            switchMap(([department]) => (department ? this.byDepartment(department) : of([]))),
          )
        : of([]),
    [],
  );

  /** The tabs. Lists without rows have none, except within the portal. */
  protected readonly tabs = computed(() => {
    const all = [
      { key: 'overall', text: 'OVERALL', ticked: 'OVERALL', list: this.overall },
      { key: 'master', text: 'DEPARTMENT_WISE', ticked: 'MASTER WISE', list: this.masterWise },
    ] as const;
    // The criterion must be ticked even when embedded. A list that is still loading keeps its tab,
    // which goes once the list turns out to be empty.
    return all.filter(
      ({ list, ticked }) =>
        this.ticked.includes(ticked) &&
        (this.isEmbedded || !list.isReady() || list.value().length > 0),
    );
  });
  protected readonly chosen = signal<'overall' | 'master'>('overall');
  /**
   * The choice itself stays when its tab goes: with 'overall' chosen and only 'master' left,
   * 'master' shows. Without tabs, the fallback depends on the embedding.
   */
  protected readonly shown = computed(() => {
    const keys = this.tabs().map(({ key }) => key);
    const first = keys[0] ?? (this.isEmbedded ? 'master' : 'overall');
    return keys.includes(this.chosen()) ? this.chosen() : first;
  });
  protected readonly list = computed(() =>
    this.shown() === 'master' ? this.masterWise : this.overall,
  );
  protected readonly rows = computed(() => this.list().value());

  private byDepartment({ UserMasterData_Name }: { readonly UserMasterData_Name: string }) {
    // When embedded, rows of other departments stay in the list.
    const isOwn = ({ Master_Name }: RankRow) =>
      !this.isEmbedded || Master_Name === UserMasterData_Name;
    return this.service
      .GetDepartmentWiseRankers(count, this.domainID)
      .pipe(map((rows) => rows.filter(isOwn)));
  }
}
