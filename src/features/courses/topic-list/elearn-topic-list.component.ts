/*
 * Shows the topics right below the one in the address as tiles, with counts of courses by status.
 * The store holds the list; computed signals take it through the topic tree, the filters and the
 * sorting to the tiles, so a new list or filter updates them all. A click leads either to a
 * topic's own list of courses or to this page again for its subtopics, handing on the filters.
 * Whenever the list becomes available, the page also sets the breadcrumbs and may go straight on
 * to a single course or topic.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load, type LogPlace } from '#core/load';
import { MultiTenancy } from '#core/multi-tenancy';
import { followTop } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { CourseListStore } from '#data/courses/course-list-store';
import { SentProgress } from '#data/courses/sent-progress';
import { TenantEdition } from '#data/edition';
import { handOnFilters } from '#data/topic-lists/hand-on-filters';
import { hasOwnList, tileClasses, TopicTree } from '#data/topic-lists/topic-tree';
import { WayHere } from '#data/way-here';
import type { TopicRecord } from '#protocol/courses/paths';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { FilteredList } from '#ui/learner-list/filtered-list';
import type { LearnerItem } from '#ui/learner-list/learner-list';
import {
  countByStatus,
  type ListFilters,
  dayNumber,
  everything,
  narrowRows,
  noFilters,
  saveFilters,
  sortBy,
  withStatus,
} from '#data/topic-lists/list-filters';
import { courseReader, savedForm, topicOf, words } from '../course-reader';
import { listDifferences } from '../courses-edition';
import { RefreshList } from '../refresh-list';

const tour: readonly TourStep[] = [
  { element: 'app-status-filter', title: 'TOUR_STATUS', text: 'TOUR_STATUS_TEXT' },
  { element: 'app-course-filters', title: 'TOUR_FILTERS', text: 'TOUR_FILTERS_TEXT' },
  { element: 'app-learner-list', title: 'TOUR_TOPICS', text: 'TOUR_TOPICS_TEXT' },
];

const listPlace: LogPlace = ['Elearn', 'elearntopic', 'getTopicData'];

/** The page with the topics below another one, and the learner's progress in each. */
@Component({
  selector: 'app-elearntopic',
  templateUrl: './elearn-topic-list.component.html',
  imports: [FilteredList, RefreshList, RouterOutlet, TranslatePipe],
})
export class ElearnTopicListComponent extends BaseComponent {
  private readonly guidedTour = inject(GuidedTour);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly route = inject(ActivatedRoute);
  private readonly sentProgress = inject(SentProgress);
  private readonly store = inject(CourseListStore);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage({
    module: 'ELEARN',
    section: 'ELEARNTOPIC',
    action: 'ELEARNTOPICCLICKED',
    message: 'USERCLICKEDONELEARNTOPIC',
  });
  protected readonly edition = inject(TenantEdition).of(listDifferences);
  protected readonly listPlace = listPlace;
  protected readonly words = words;
  /**
   * Read once, when the page is made. The title, addresses and breadcrumbs so keep to one root,
   * even if a page over this one switches the store's source.
   */
  protected readonly isCatalogue = this.store.source() === 'catalogue';
  private readonly rootTitle = this.isCatalogue ? 'CATALOGUE' : this.edition.title;
  private readonly isOnTop = followTop();
  /** The filters from the page of the topic above, if that has led here. */
  private readonly fromAbove = this.filtersFromAbove();
  /**
   * The learner's courses or the catalogue. It is set again when the page shows, since pages over
   * it may have changed that.
   */
  private readonly source = computed(() => (this.isOnTop() ? this.store.source() : undefined));

  protected readonly loaded = load<unknown>(
    listPlace,
    () => {
      const source = this.source();
      // While another page lies over this one there is no source, so nothing is loaded for it.
      if (!source) return undefined;
      // The value isn't used: reading the signal makes the load depend on it, so that newly sent
      // progress asks for the list again. A list on the device is left out of this.
      if (!this.store.isOnDevice(source)) this.sentProgress.times();
      const isOld =
        this.edition.loadsAnew || this.store.isOnDevice(source) || this.store.isOld(source);
      // A page reached from the topic above takes the list as the store has it, even if old. The
      // mere presence of handed-on filters decides this, so an empty choice counts too.
      return defer(() => this.store.load(source, { anew: isOld && !this.fromAbove }));
    },
    undefined,
  );
  /**
   * Reads what the store holds and not the result of the load, so a list held from before can show
   * while a new one is on its way.
   */
  protected readonly list = computed(() => {
    const source = this.source();
    return source && this.store.held(source);
  });
  private readonly tree = computed(() => new TopicTree(this.list()?.topics ?? [], topicOf));

  /**
   * Kept as text, since the top level is recognised by comparing with '0'.
   */
  private readonly topicId = String(
    this._base._encryptedStorage.idIn(this.route.snapshot.paramMap.get('topicID') ?? ''),
  );
  protected readonly filters = signal(this.fromAbove ?? noFilters);

  /**
   * The status is left out here on purpose: the counts need the courses of every status, while the
   * tiles narrow by status later. With "completed" chosen, the other counts therefore stay.
   * Editions without the level filter skip the narrowing, even if filters were handed on.
   */
  private readonly narrowed = computed(() => {
    const courses = this.list()?.courses ?? [];
    const hasFilters = this.edition.topicFilters.includes('level');
    return hasFilters ? narrowRows(courses, this.filters(), courseReader) : courses;
  });
  protected readonly counts = computed(() => {
    const { countsEquivalent, depth } = this.edition;
    const below = this.tree().counted(this.topicId, this.narrowed(), depth);
    return countByStatus(below, courseReader, countsEquivalent);
  });
  protected readonly leaves = computed(() => this.tree().leaves(this.topicId));
  private readonly tiles = computed(() => {
    const { countsEquivalent, latestBy } = this.edition;
    const courses = withStatus(
      this.narrowed(),
      this.filters().status,
      courseReader,
      countsEquivalent,
    );
    // Dates become day numbers, so that the sorting can compare topics by the newest course below
    // each.
    const newestBelow = this.tree().newestBelow(courses, (course) => dayNumber(course[latestBy]));
    const tiles = this.tree().tiles(this.topicId, courses);
    return sortBy(tiles, this.filters().sort, ({ Topic_Name }) => Topic_Name, newestBelow);
  });
  /**
   * Asks whether the topic would have tiles without any filter, so it can be true when nothing is
   * filtered. It matters when the list is empty: three tiles without filters and none with them
   * means that the filters hide them, whereas none in both cases means that the topic is empty.
   */
  protected readonly isNarrowed = computed(
    () => this.tree().tiles(this.topicId, this.list()?.courses ?? []).length > 0,
  );
  protected readonly items = computed(() =>
    this.tiles().map((topic, i): LearnerItem => ({
      key: topic.Topic_ID,
      name: topic.Topic_Name,
      about: topic.Topic_Description,
      classes: tileClasses(i),
      address: this.addressOf(topic),
    })),
  );
  protected readonly title = computed(
    () => this.tree().topic(this.topicId)?.Topic_Name ?? this.rootTitle,
  );
  protected readonly about = computed(() => this.tree().topic(this.topicId)?.Topic_Description);

  constructor() {
    super();
    // Reduces the list to whether there is one, so that a renewed list doesn't count as another
    // arrival. When a page over this one closes, the list goes from undefined to held and the
    // effect runs again.
    const isShown = computed(() => this.list() !== undefined);
    effect(() => {
      // Without "untracked", the signals read on arrival would become dependencies, and a change
      // in the tree would repeat the breadcrumbs and the redirect.
      if (isShown()) untracked(() => this.arrive());
    });
    const saved = computed(() => saveFilters(this.filters(), savedForm(this.edition)));
    handOnFilters('elearn_save_filter_obj', saved);
  }

  protected redirectToCourseList({ key }: LearnerItem): void {
    const topic = this.tree().topic(String(key));
    if (!topic) return;
    if (hasOwnList(topic)) {
      // The courses open as a child of this page's route, so the navigation must know that route
      // first.
      this._base._navigation.route = this.route;
      void this._base._navigation.navigateChild(['courses', this.encrypt(topic)]);
    } else {
      // Turns '/elearn/subtopic/X' into 'elearn', 'subtopic' and 'X'. The slash in front goes
      // first, or the words would begin with an empty one.
      const words = this.subtopicAddress(topic).slice(1).split('/');
      // The filters travel in the navigation's "info", which isn't part of the address or the
      // history: a reload starts without them.
      void this._base._navigation.navigate(words, {}, { info: { filters: this.filters() } });
    }
  }

  /** Clears the filters. Courses without a level show only then. */
  protected resetFilters(): void {
    this.filters.set(noFilters);
    // The tiles are computed afresh from the filters set just above, so this tests the cleared
    // state. Only if that is still empty are courses without a level let in.
    if (!this.tiles().length) this.filters.set(everything);
  }

  private filtersFromAbove(): ListFilters | undefined {
    // The router knows its current navigation only while it runs, so this has to be read as the
    // page is made; later it would give nothing.
    const { info } = this._base._navigation.router.currentNavigation()?.extras ?? {};
    return (info as { filters?: ListFilters } | undefined)?.filters;
  }

  /** Called when this page shows, not one over it. */
  private arrive(): void {
    const id = this.topicId;
    this.wayHere.atTopic(id);
    this.leaveTrail(id);
    // The redirect is tried at any level, the tour only at the top and only if the page stays.
    if (!this.redirectToElearnModuleWithNoMenu() && id === '0') this.offerTour();
  }

  private leaveTrail(id: string): void {
    const trail = this._base._breadCrumbService;
    const name = this.say(this.isCatalogue ? 'CATALOGUE' : 'ELEARN');
    const title = this.rootTitle === 'CALCULATOR' ? this.rootTitle : name;
    const [module, icon, root] = this.isCatalogue
      ? ['catalogue/elearn', 'breadCrumb_catalogue', '/catalogue/elearn/']
      : ['elearn', 'breadCrumb_elearn', '/elearn/subtopic/'];
    // The top level has no topic of its own, so it leaves one crumb for the root. Below it, the
    // parents are added first and the topic last, each with its own address.
    if (id === '0') {
      trail.add(name, root, title, module, icon, true, true);
      return;
    }
    const topic = this.tree().topic(id);
    for (const one of [...this.tree().parents(id), ...(topic ? [topic] : [])]) {
      trail.add(one.Topic_Name, this.subtopicAddress(one), title, module, '');
    }
  }

  /** Leads to the only topic or course, if the tenant has just one. Returns whether it does. */
  private redirectToElearnModuleWithNoMenu(): boolean {
    const first = this.list()?.courses[0];
    // Only the text 'no' allows the redirect. An empty list ends it too, as there is no course to
    // lead to.
    if (!first || this.multiTenancy.isCompleteVersion !== 'no') return false;
    const topic = this._base._encryptedStorage.addressId(first.topicId);
    const words = ['elearn', 'courses', topic];
    const { topicStructure } = this.multiTenancy;
    // A single course gives 'elearn', 'courses', topic, 'details', course; a single topic stops
    // after the topic. With any other structure the page stays.
    if (topicStructure === this.edition.singleCourse) {
      words.push('details', this._base._encryptedStorage.addressId(first.id));
    } else if (topicStructure !== this.edition.singleTopic) return false;
    void this._base._navigation.navigate(words);
    return true;
  }

  private offerTour(): void {
    void this.guidedTour.offer('ElernHomeTutorialUser', tour, (error, operation) => {
      const place = this.edition.tourPlace ?? ['Elearn', 'elearntopic', operation];
      this._base._globalErrorHandler.logError(error, ...place);
    });
  }

  /**
   * The address for a tile's link, with the tenant's part in front, as in
   * '/b2b/elearn/subtopic/X'. It has to choose by the same test as redirectToCourseList, or a link
   * opened in a new tab would lead elsewhere than a click.
   */
  private addressOf(topic: TopicRecord): string {
    const model = `/${this.multiTenancy.currentDomainModel}`;
    if (!hasOwnList(topic)) return model + this.subtopicAddress(topic);
    const root = this.isCatalogue ? '/catalogue/elearn' : '/elearn';
    return `${model}${root}/courses/${this.encrypt(topic)}`;
  }

  private subtopicAddress(topic: TopicRecord): string {
    const root = this.isCatalogue ? '/catalogue/elearnsubtopic/' : '/elearn/subtopic/';
    return root + this.encrypt(topic);
  }

  private encrypt({ Topic_ID }: TopicRecord): string {
    return this._base._encryptedStorage.addressId(Topic_ID);
  }
}
