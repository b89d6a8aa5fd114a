/*
 * Loads the top ten of each known ranking that the tenant's settings name, and has one of them
 * selected at a time. Each tab carries its own loaded list, and the learner's own place is looked
 * up in the list of the selected tab. The fields build on one another: the tabs need the settings
 * and the visitor of the page, so those have to be initialised first.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { load, type Loaded } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { TopRankService } from '#data/community/top-rank.service';
import type { RankRow } from '#protocol/home/home-boxes';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { AmountPipe } from '#ui/amount-pipe';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { RankList } from '#ui/rank-list/rank-list';
import { Tabs } from '#ui/tabs/tabs';
import { UserPhoto } from '#ui/user-photo/user-photo';

const count = 10;

/** The rankings by the tenant's words for them, in the order of their tabs. */
const rankings = {
  Overall: { text: 'OVERALL', operation: 'getTopicData', request: 'getOverAllRankers' },
  'Master Wise': {
    text: 'DEPARTMENT_WISE',
    operation: 'GetAllDepartmentTopRankData',
    request: 'GetMasterWiseRankers',
  },
} as const;
type Criterion = keyof typeof rankings;
/**
 * Object.keys gives plain strings, hence the cast. The keys keep the order in which they are
 * written, so Overall comes before Master Wise.
 */
const criteria = Object.keys(rankings) as Criterion[];

/**
 * The rankings: the ten learners with the most points, of all and of the learner's own group, and
 * his place.
 */
@Component({
  selector: 'app-rankers-index',
  templateUrl: './rankers.component.html',
  styleUrl: './rankers.component.css',
  imports: [AmountPipe, EmptyState, RankList, Tabs, TranslatePipe, UserPhoto, Waiting],
})
export class RankersComponent extends BaseComponent {
  private readonly _Toprankservice = inject(TopRankService);
  private readonly session = this._base._appSessionObject;

  protected readonly page = openPage('rankers', { component: 'index' });
  protected readonly fullName = this.page.visitor.fullName;
  protected readonly userId = this.page.visitor.id;
  protected readonly department =
    this.session
      .list(enAppSession.UserMasters)
      .find(({ UserMaster_Name }) => UserMaster_Name === 'Department')?.UserMasterData_Name ?? '';
  /** The type of medals, which tenants' stylesheets set. */
  protected readonly rankImgType = this.session
    .readSettings('rbtTop10Rankers')
    .rbtTop10Rankers.toUpperCase();
  /**
   * The names are matched exactly against the keys of rankings, and their order is the order in
   * which the lists are asked for. With Master Wise before Overall, the department's list is
   * requested first, though the second sort below puts Overall first among the tabs.
   */
  private readonly chkRankingCriteria = this.session.settingValues('chkRankingCriteria');

  /** The tabs that the tenant's settings have. */
  protected readonly tabs = criteria
    .filter((criterion) => this.chkRankingCriteria.includes(criterion))
    .toSorted((a, b) => this.chkRankingCriteria.indexOf(a) - this.chkRankingCriteria.indexOf(b))
    .map((key) => ({ key, text: rankings[key].text, list: this.loadRanks(key) }))
    .toSorted((a, b) => criteria.indexOf(a.key) - criteria.indexOf(b.key));
  /**
   * Starts with the first tab and can be set to another; undefined if the settings name no known
   * ranking.
   */
  protected readonly shown = linkedSignal(() => this.tabs[0]);
  /** The learner's own place; 0 if he isn't among the first. */
  protected readonly own = computed(() => {
    const row = this.shown()
      ?.list.value()
      .find(({ Id }) => numberOf(Id) === this.userId);
    return { rankNo: numberOf(row?.RankNo), totalPoint: numberOf(row?.Total_Point) };
  });

  constructor() {
    super();
    const title = injectSay()('TOPRANKERS');
    const trail = this._base._breadCrumbService;
    const icon = 'breadCrumb_top_10_rankers';
    trail.add(title, '/TOP 10 Rankers', title, 'rankers', icon, true, true);
  }

  /**
   * The request named in rankings is looked up as a method of the service, so each must take the
   * count and the domain id. For Overall this calls getOverAllRankers with 10 and the visitor's
   * domain.
   */
  private loadRanks(criterion: Criterion): Loaded<RankRow[]> {
    const { operation, request } = rankings[criterion];
    return load<RankRow[]>(
      ['rankers', 'index', operation],
      () => this._Toprankservice[request](count, this.page.visitor.domainID),
      [],
    );
  }
}
