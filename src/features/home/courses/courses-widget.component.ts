import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { enAppSession } from '#protocol/session-keys';
import { homeForm } from '../index/home-form';
import { CoursesWidgetService } from './courses-widget.service';
import { assessmentItem, courseItem, pathItem, type RecentItem, rowsOf } from './recent-items';
import { RecentList, type RecentSource } from './recent-list';

interface Tab {
  readonly key: 'course' | 'assessment' | 'learningpath';
  readonly text: string;
  /** Ticked in `chkModules`, and the user's own module of that name. */
  readonly setting: string;
  readonly ownModule: string;
  /** Ticked in `chkModuleExpiry`. */
  readonly expiry: string;
  readonly page: string;
}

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

/** What the learner was given lately, has to finish soon, or has used. */
@Component({
  selector: 'app-widgets-courses-component',
  templateUrl: './courses-widget.component.html',
  imports: [RecentList, TranslatePipe],
})
export class CoursesWidgetComponent extends BaseComponent {
  private readonly service = inject(CoursesWidgetService);
  private readonly session = this._base._appSessionObject;
  private readonly domainID = this.session.text(enAppSession.domainID);

  protected readonly tabs = this.visibleTabs();
  protected readonly shown = signal(this.tabs[0]);
  protected readonly lists = computed(() => {
    const tab = this.shown();
    const expiry = this.session.tickedValues('chkModuleExpiry');
    const [assigned, expiring, accessed] = tab ? this.sources()[tab.key] : [];
    const isShown = tab && expiry.includes(tab.expiry);
    return [assigned, isShown ? expiring : undefined, accessed].filter(
      (source) => source !== undefined,
    );
  });

  protected goToRedirectPage(): void {
    void this._base._navigation.navigate([this.shown()?.page ?? 'elearn']);
  }

  /** A tab needs the tenant's setting, and the user's module where he has a list of them. */
  private visibleTabs(): readonly Tab[] {
    const ticked = this.session.tickedValues('chkModules');
    const own = this.session.getUserModules().map(({ Name }) => Name.toUpperCase());
    return tabs.filter(
      ({ ownModule, setting }) =>
        ticked.includes(setting) && (!own.length || own.includes(ownModule)),
    );
  }

  /** What was assigned, what ends soon, what was used. */
  private sources(): Record<Tab['key'], readonly (RecentSource | undefined)[]> {
    const { domainID, service } = this;
    const read =
      (item: (row: never) => RecentItem) =>
      (reply: Observable<unknown>): Observable<RecentItem[]> =>
        reply.pipe(map((rows) => (rowsOf(rows) as never[]).map(item)));
    const courses = read(courseItem);
    const assessments = read(assessmentItem);
    const paths = read(pathItem);
    const assignedType = homeForm() === 'portal' ? 'recentAssigned' : 'RECENTASSIGNED';
    return {
      course: [
        {
          title: 'RECENTLY_ASSIGNED',
          empty: 'NOTHING_ASSIGNED',
          operation: 'recentlyAddedCources',
          repeats: true,
          load: (count) => courses(service.recentlyAddedCourses(domainID, count)),
        },
        {
          title: 'EXPIRING_SOON',
          empty: 'NOTHING_EXPIRING',
          operation: 'upcomingExpiryCourses',
          load: (count) => courses(service.upcomingExpiryCourses(domainID, count)),
        },
        {
          title: 'RECENTLY_OPENED',
          empty: 'NOTHING_OPENED',
          operation: 'recentlyAccessedCourses',
          load: (count) => courses(service.recentlyAccessedCourses(domainID, count)),
        },
      ],
      assessment: [
        {
          title: 'RECENTLY_ASSIGNED',
          empty: 'NOTHING_ASSIGNED',
          operation: 'recentlyAddedAssessment',
          repeats: true,
          load: (count) => assessments(service.recentlyAddedAssessment(domainID, count)),
        },
        {
          title: 'EXPIRING_SOON',
          empty: 'NOTHING_EXPIRING',
          operation: 'upcomingExpiryAssesmnt',
          load: (count) => assessments(service.upcomingExpiryAssessment(domainID, count)),
        },
        {
          title: 'RECENTLY_OPENED',
          empty: 'NOTHING_OPENED',
          operation: 'recentlyAccessedAssessment',
          load: (count) => assessments(service.recentlyAccessedAssessment(domainID, count)),
        },
      ],
      learningpath: [
        {
          title: 'RECENTLY_ASSIGNED',
          empty: 'NOTHING_ASSIGNED',
          operation: 'recentlyAccessedlearningpath',
          tellsMore: true,
          load: (count) =>
            paths(service.recentlyAccessedlearningpath(domainID, count, assignedType)),
        },
      ],
    };
  }
}
