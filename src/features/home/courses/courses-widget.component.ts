/*
 * Fills a box of the home page with tabs for courses, assessments and learning paths, each with
 * two or three short lists. The visible tabs are settled once, when the component is made; after
 * that the signal `shown` decides which lists appear. `sources` describes the lists without asking
 * for anything: a request starts only when the `load` of an entry is called. The fields depend on
 * their order, since `tabs` needs the session, and the lists that load ahead need the service, the
 * domain and `tabs`.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load, type Loaded } from '#core/load';
import { injectSay } from '#core/say';
import { enAppSession } from '#protocol/session-keys';
import { PageLink } from '#ui/page-link';
import { Tabs } from '#ui/tabs/tabs';
import { hasModule } from '../index/own-modules';
import { CoursesWidgetService } from './courses-widget.service';
import { assessmentItem, courseItem, pathItem, type RecentItem, rowsOf } from './recent-items';
import { RecentList, type RecentSource, step } from './recent-list';

/**
 * `key` links a tab to its lists in `sources` and to its rows in `others`.
 */
interface Tab {
  readonly key: 'course' | 'assessment' | 'learningpath';
  readonly text: string;
  /** The tab's value in the setting `chkModules`. Next comes the user's module that it needs. */
  readonly setting: string;
  readonly ownModule: string;
  /** The value in the setting `chkModuleExpiry`. */
  readonly expiry: string;
  readonly page: string;
}

/**
 * The order counts: the first tab that is allowed is the one shown at first.
 */
const tabs: readonly Tab[] = [
  {
    key: 'course',
    text: 'ELEARN',
    setting: 'LMS',
    ownModule: 'ELEARN',
    expiry: 'ELEARN',
    page: 'elearn',
  },
  {
    key: 'assessment',
    text: 'ASSESSMENTS',
    setting: 'AMS',
    ownModule: 'ASSESS',
    expiry: 'ASSESS',
    page: 'assess',
  },
  {
    key: 'learningpath',
    text: 'LEARNING_PATHS',
    setting: 'LEARNINGPATH',
    ownModule: 'LEARNINGPATH',
    expiry: 'LEARNING PATH',
    page: 'learningpath',
  },
];

const assigned = { title: 'RECENTLY_ASSIGNED', empty: 'NOTHING_ASSIGNED' };
/**
 * `lists` recognises the expiring list by this title, so it must differ from the other two.
 */
const expiring = { title: 'EXPIRING_SOON', empty: 'NOTHING_EXPIRING' };
const opened = { title: 'RECENTLY_OPENED', empty: 'NOTHING_OPENED' };

/** The box with recently assigned, recently used, and soon expiring learning. */
@Component({
  selector: 'app-widgets-courses-component',
  templateUrl: './courses-widget.component.html',
  imports: [PageLink, RecentList, Tabs, TranslatePipe],
  host: { role: 'group', '[attr.aria-label]': "say('RECENTLY_ASSIGNED')" },
})
export class CoursesWidgetComponent extends BaseComponent {
  private readonly service = inject(CoursesWidgetService);
  protected readonly say = injectSay();
  private readonly session = this._base._appSessionObject;
  private readonly domainID = this.session.text(enAppSession.domainID);

  protected readonly tabs = this.visibleTabs();
  /**
   * Undefined if no tab is allowed; `lists` is then empty.
   */
  protected readonly shown = signal(this.tabs[0]);
  protected readonly lists = computed(() => {
    const tab = this.shown();
    const expiry = this.session.tickedValues('chkModuleExpiry');
    if (!tab) return [];
    // Drops the expiring list unless the setting names the tab. If only "ELEARN" is ticked,
    // courses have three lists, assessments two and learning paths one.
    return this.sources()[tab.key].filter(
      ({ title }) => title !== expiring.title || expiry.includes(tab.expiry),
    );
  });

  /** The first lists of the other tabs, which load ahead so that they show at once. */
  private readonly others = this.loadOthers();
  /**
   * Undefined for the tab that was shown first, which isn't in the map, and for another tab until
   * its reply is there.
   */
  protected readonly ahead = computed(() => {
    const tab = this.shown();
    return tab && this.others.get(tab.key)?.value();
  });

  /**
   * Takes the first entry of each tab, so the assigned list has to stay first in `sources`. It
   * asks for `step` rows because `RecentList` treats rows from ahead as a reply to a request of
   * that size; another number would upset its guess whether there are more.
   */
  private loadOthers(): ReadonlyMap<Tab['key'], Loaded<readonly RecentItem[] | undefined>> {
    const sources = this.sources();
    // Comparing the objects themselves works because `visibleTabs` filters this same array and
    // copies nothing.
    const others = tabs.filter((tab) => tab !== this.tabs[0]);
    return new Map(
      others.flatMap(({ key }) =>
        sources[key]
          .slice(0, 1)
          .map(({ load: ask, operation, repeats }) => [
            key,
            load<readonly RecentItem[] | undefined>(
              ['Widget', 'Course', operation],
              () => ask(step),
              undefined,
              { retries: repeats ? 2 : 0 },
            ),
          ]),
      ),
    );
  }

  protected addressOf({ page }: Tab): string {
    return this._base._navigation.addressOf([page]);
  }

  /** The tabs that the tenant's settings and the user's modules allow. */
  private visibleTabs(): readonly Tab[] {
    // A tab needs both: its value ticked in the setting, and the user's own module.
    const ticked = this.session.tickedValues('chkModules');
    return tabs.filter(
      ({ ownModule, setting }) => ticked.includes(setting) && hasModule(this.session, ownModule),
    );
  }

  /** The lists of each tab: assigned, expiring soon, and used. */
  private sources(): Record<Tab['key'], readonly RecentSource[]> {
    const { domainID, service } = this;
    // Joins a function for one row to a whole reply. The parameter type `never` lets functions for
    // different row types pass, and the cast is needed since the reply is unknown. `rowsOf` has by
    // then dropped what isn't an object, so a reply of null gives an empty list.
    const read =
      (item: (row: never) => RecentItem) =>
      (reply: Observable<unknown>): Observable<RecentItem[]> =>
        reply.pipe(map((rows) => (rowsOf(rows) as never[]).map(item)));
    const courses = read(courseItem);
    const assessments = read(assessmentItem);
    const paths = read(pathItem);
    return {
      course: [
        {
          ...assigned,
          operation: 'recentlyAddedCources',
          repeats: true,
          // `count` is the length of the whole list, not of the addition: `RecentList` asks for 5
          // rows, then for 10, from the start each time.
          load: (count) => courses(service.recentlyAddedCourses(domainID, count)),
        },
        {
          ...expiring,
          operation: 'upcomingExpiryCourses',
          load: (count) => courses(service.upcomingExpiryCourses(domainID, count)),
        },
        {
          ...opened,
          operation: 'recentlyAccessedCourses',
          load: (count) => courses(service.recentlyAccessedCourses(domainID, count)),
        },
      ],
      assessment: [
        {
          ...assigned,
          operation: 'recentlyAddedAssessment',
          repeats: true,
          load: (count) => assessments(service.recentlyAddedAssessment(domainID, count)),
        },
        {
          ...expiring,
          operation: 'upcomingExpiryAssesmnt',
          load: (count) => assessments(service.upcomingExpiryAssessment(domainID, count)),
        },
        {
          ...opened,
          operation: 'recentlyAccessedAssessment',
          load: (count) => assessments(service.recentlyAccessedAssessment(domainID, count)),
        },
      ],
      learningpath: [
        {
          ...assigned,
          operation: 'recentlyAccessedlearningpath',
          tellsMore: true,
          // Both lists of this tab use the same request and differ only in the last argument. With
          // `tellsMore`, six rows in reply to a request for five mean that there are more, and
          // only five are shown.
          load: (count) => paths(service.recentlyAccessedlearningpath(domainID, count, 'assigned')),
        },
        {
          ...expiring,
          operation: 'recentlyAccessedlearningpath',
          tellsMore: true,
          // `pathItem` turns a missing expiry date into "", so the filter removes rows without a
          // date.
          load: (count) =>
            paths(service.recentlyAccessedlearningpath(domainID, count, 'expiring')).pipe(
              map((rows) => rows.filter(({ date }) => date)), // some servers don't have this list
            ),
        },
      ],
    };
  }
}
