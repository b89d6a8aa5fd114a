import { Component, computed, effect, inject, resource, signal, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { MultiTenancy } from '#core/multi-tenancy';
import { followTop } from '#core/on-top';
import { openPage } from '#core/open-page';
import { CourseListStore } from '#data/course-list-store';
import { TenantEdition } from '#data/edition';
import type { TopicRecord } from '#protocol/courses';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { type LearnerItem, LearnerList } from '#ui/learner-list/learner-list';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { StatusFilter } from '#ui/status-filter/status-filter';
import {
  countByStatus,
  dayNumber,
  narrowCourses,
  noFilters,
  saveFilters,
  sortBy,
  withStatus,
} from '../course-filters';
import { listDifferences } from '../courses-edition';
import { FilterRow } from '../filter-row';
import { TopicTree } from '../topic-tree';

const tour: readonly TourStep[] = [
  { element: 'app-status-filter', title: 'TOUR_STATUS', text: 'TOUR_STATUS_TEXT' },
  { element: 'app-course-filters', title: 'TOUR_FILTERS', text: 'TOUR_FILTERS_TEXT' },
  { element: 'app-learner-list', title: 'TOUR_TOPICS', text: 'TOUR_TOPICS_TEXT' },
];

/** The topics below one topic, with what the learner has done there. */
@Component({
  selector: 'app-elearntopic',
  templateUrl: './elearn-topic-list.component.html',
  imports: [
    EmptyState,
    FilterRow,
    LearnerList,
    LoadFailed,
    RouterOutlet,
    StatusFilter,
    TranslatePipe,
  ],
})
export class ElearnTopicListComponent extends BaseComponent {
  private readonly guidedTour = inject(GuidedTour);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly route = inject(ActivatedRoute);
  private readonly store = inject(CourseListStore);
  private readonly translate = inject(TranslateService);

  protected readonly page = openPage({
    module: 'ELEARN',
    section: 'ELEARNTOPIC',
    action: 'ELEARNTOPICCLICKED',
    message: 'USERCLICKEDONELEARNTOPIC',
  });
  protected readonly edition = inject(TenantEdition).of(listDifferences);
  protected readonly source = this.store.source();
  protected readonly isCatalogue = this.source === 'catalogue';
  private readonly isOnTop = followTop();

  protected readonly loaded = resource({
    loader: () => this.store.load(this.source, { anew: this.edition.loadsAnew }),
  });
  private readonly list = computed(() => this.store.held(this.source));
  private readonly tree = computed(() => new TopicTree(this.list()?.topics ?? []));

  protected readonly topicId = signal(this.topicOfAddress()).asReadonly();
  protected readonly filters = signal(noFilters);

  private readonly narrowed = computed(() =>
    narrowCourses(this.list()?.courses ?? [], this.filters()),
  );
  protected readonly counts = computed(() => {
    const ids = this.tree().ids(this.topicId(), this.edition.depth);
    const below = this.narrowed().filter(({ topicId }) => ids.has(String(topicId)));
    return countByStatus(below, this.edition.countsEquivalent);
  });
  protected readonly leaves = computed(() => this.tree().leaves(this.topicId()));
  private readonly tiles = computed(() => {
    const { countsEquivalent, latestBy } = this.edition;
    const courses = withStatus(this.narrowed(), this.filters().status, countsEquivalent);
    const newest = new Map<string, number>();
    for (const course of courses) {
      const id = String(course.topicId);
      newest.set(id, Math.max(newest.get(id) ?? 0, dayNumber(course[latestBy])));
    }
    const newestBelow = ({ Topic_ID }: TopicRecord) =>
      Math.max(...[...this.tree().ids(String(Topic_ID))].map((id) => newest.get(id) ?? 0));
    const tiles = this.tree().tiles(this.topicId(), courses);
    return sortBy(tiles, this.filters().sort, ({ Topic_Name }) => Topic_Name, newestBelow);
  });
  protected readonly items = computed(() =>
    this.tiles().map((topic, i): LearnerItem => ({
      key: topic.Topic_ID,
      name: topic.Topic_Name,
      about: topic.Topic_Description,
      classes: `topic_boxes ${['bg_one', 'bg_two', 'bg_three', 'bg_four'][i % 4] ?? ''}`,
      address: this.addressOf(topic),
    })),
  );
  protected readonly title = computed(
    () =>
      this.tree().topic(this.topicId())?.Topic_Name ??
      (this.isCatalogue ? 'CATALOGUE' : this.edition.title),
  );
  protected readonly about = computed(() => this.tree().topic(this.topicId())?.Topic_Description);

  constructor() {
    super();
    effect(() => {
      const isReady = this.isOnTop() && this.loaded.hasValue();
      if (isReady) untracked(() => this.arrive());
    });
    effect(() => {
      const filters = saveFilters(this.filters());
      this._base._encryptedStorage.set('elearn_save_filter_obj', filters);
    });
  }

  /** A topic with courses opens their list, others show what lies below them. */
  protected open({ key }: LearnerItem): void {
    const topic = this.tree().topic(String(key));
    if (!topic) return;
    if (Number(topic.IsContentAvailable) === 1 && Number(topic.IsParent) === 0) {
      this._base._navigation.route = this.route;
      void this._base._navigation.navigateChild(['courses', this.encrypt(topic)]);
    } else {
      const words = this.subtopicAddress(topic).slice(1).split('/');
      void this._base._navigation.navigate(words);
    }
  }

  protected reset(): void {
    this.filters.set(noFilters);
  }

  protected retry(): void {
    this.loaded.reload();
  }

  /** What happens only while this page itself shows, not when a course below it does. */
  private arrive(): void {
    const id = this.topicId();
    localStorage.setItem('currenttopicId', id);
    this.leaveTrail(id);
    if (this.multiTenancy.isCompleteVersion === 'no') void this.openOnlyCourse();
    else if (id === '0') this.offerTour();
  }

  private leaveTrail(id: string): void {
    const trail = this._base._breadCrumbService;
    const module = this.isCatalogue ? 'catalogue/elearn' : 'elearn';
    const name = this.translate.instant(
      this.isCatalogue ? 'CATALOGUE' : this.edition.title,
    ) as string;
    const icon = this.isCatalogue ? 'breadCrumb_catalogue' : 'breadCrumb_elearn';
    const root = this.isCatalogue ? '/catalogue/elearn/' : '/elearn/subtopic/';
    if (id === '0') {
      trail.add(name, root, name, module, icon, true, true);
      return;
    }
    const topic = this.tree().topic(id);
    for (const one of [...this.tree().parents(id), ...(topic ? [topic] : [])]) {
      trail.add(one.Topic_Name, this.subtopicAddress(one), name, module, '');
    }
  }

  /** Tenants that show a single topic or course begin there. */
  private async openOnlyCourse(): Promise<void> {
    const first = this.list()?.courses[0];
    if (!first) return;
    const topic = this._base._encryptedStorage.encrypt(String(first.topicId));
    const words = ['elearn', 'courses', topic];
    const { topicStructure } = this.multiTenancy;
    if (topicStructure === this.edition.singleCourse) {
      words.push('details', this._base._encryptedStorage.encrypt(String(first.id)));
    } else if (topicStructure !== this.edition.singleTopic) return;
    await this._base._navigation.navigate(words);
  }

  private offerTour(): void {
    this.guidedTour
      .offer('ElernHomeTutorialUser', tour)
      .catch((error: unknown) => this.page.report(error, 'walkthrough'));
  }

  private topicOfAddress(): string {
    const text = this.route.snapshot.paramMap.get('topicID');
    if (!text || text === '0') return '0';
    try {
      return this._base._encryptedStorage.decrypt(text);
    } catch {
      return '0';
    }
  }

  private addressOf(topic: TopicRecord): string {
    const model = `/${this.multiTenancy.currentDomainModel}`;
    const isLeaf = Number(topic.IsContentAvailable) === 1 && Number(topic.IsParent) === 0;
    const root = this.isCatalogue ? '/catalogue/elearn' : '/elearn';
    return (
      model + (isLeaf ? `${root}/courses/${this.encrypt(topic)}` : this.subtopicAddress(topic))
    );
  }

  private subtopicAddress(topic: TopicRecord): string {
    const root = this.isCatalogue ? '/catalogue/elearnsubtopic/' : '/elearn/subtopic/';
    return root + this.encrypt(topic);
  }

  private encrypt({ Topic_ID }: TopicRecord): string {
    return this._base._encryptedStorage.encrypt(String(Topic_ID));
  }
}
