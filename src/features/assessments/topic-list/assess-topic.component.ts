/*
 * Shows one level of the topic tree as tiles, either for the learner's own assessments or for the
 * catalogue. The store's list and the chosen filters are signals, and what the page shows is
 * computed from them: first the tree and the narrowed assessments, then the counts and tiles, then
 * the items. Opening a tile leads to the topic's assessments or to the topics below it, and in the
 * second case the filters travel along in the navigation's info. The page can stay alive while
 * another lies on top of it, so reloads and breadcrumbs depend on whether it is in front.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { MultiTenancy } from '#core/multi-tenancy';
import { followTop, onReturn } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import { AssessmentSharedDataService } from '#data/assessments/assessment-shared-data.service';
import { whenProgressSent } from '#data/courses/sent-progress';
import { TenantEdition } from '#data/edition';
import {
  countByStatus,
  dayNumber,
  type ListFilters,
  narrowRows,
  noFilters,
  saveFilters,
  sortBy,
  withStatus,
} from '#data/topic-lists/list-filters';
import { handOnFilters } from '#data/topic-lists/hand-on-filters';
import { hasOwnList, tileClasses, TopicTree } from '#data/topic-lists/topic-tree';
import type { AssessmentTopicRecord } from '#protocol/assessments/assessments';
import { FilteredList } from '#ui/learner-list/filtered-list';
import type { LearnerItem } from '#ui/learner-list/learner-list';
import { assessmentReader, savedForm, statuses, topicOf, words } from '../assessment-reader';
import { assessmentEditions } from '../assessments-edition';
import { openTopicFilters } from './topic-filters';

/** The page with the topics below another one, and the learner's results in each. */
@Component({
  selector: 'app-assesstopic',
  templateUrl: './assess-topic.component.html',
  imports: [FilteredList, RouterOutlet],
})
export class AssessTopicComponent extends BaseComponent {
  /**
   * Stands before the addresses that tiles show for subtopics; follow() gets its addresses without
   * it.
   */
  private readonly model = `/${inject(MultiTenancy).currentDomainModel}`;
  private readonly route = inject(ActivatedRoute);
  private readonly store = inject(AssessmentListStore);
  private readonly say = injectSay();

  protected readonly page = openPage({
    module: 'ASSESS',
    section: 'ASSESSTOPIC',
    action: 'ASSESSTOPICCLICKED',
    message: 'USERCLICKEDONASSESSTOPIC',
  });
  protected readonly edition = inject(TenantEdition).of(assessmentEditions);
  protected readonly isCatalogue = inject(AssessmentSharedDataService).isCatalogue();
  protected readonly statuses = statuses;
  protected readonly words = words;
  private readonly rootTitle = this.isCatalogue ? 'CATALOGUE' : 'ASSESS';
  private readonly isOnTop = followTop();
  /**
   * Has to run while the navigation that creates this page is still current, since the filters
   * handed over are read from it.
   */
  private readonly kept = openTopicFilters();
  protected readonly filters = this.kept.chosen;

  /**
   * Asks for a new list only if no filters were handed over. The page reads the outcome from
   * store.held(), not from here.
   */
  protected readonly loaded = load<unknown>(
    ['Assessment', 'assesstopic', 'getTopicData'],
    () => defer(() => this.store.open({ anew: this.kept.isFirst })),
    undefined,
  );
  protected readonly list = computed(() => this.store.held());
  private readonly tree = computed(() => new TopicTree(this.list()?.topics ?? [], topicOf));

  /**
   * The id '0' is the top level. String() lets the strict comparisons with '0' work for a number
   * too.
   */
  private readonly topicId = String(
    this._base._encryptedStorage.idIn(this.route.snapshot.paramMap.get('topicID') ?? ''),
  );
  protected readonly topic = computed(() => this.tree().topic(this.topicId));
  protected readonly title = computed(() => this.topic()?.Topic_Name ?? this.say(this.rootTitle));

  private readonly all = computed(() => this.list()?.assessmentList ?? []);
  private readonly narrowed = computed(() =>
    narrowRows(this.all(), this.filters(), assessmentReader),
  );
  /**
   * Counts before withStatus is applied, so choosing a status in the filters doesn't change these
   * numbers. With countsAll they cover the whole tree from '0', whatever topic is open.
   */
  protected readonly counts = computed(() => {
    const { countsAll, countsEquivalent } = this.edition;
    const level = countsAll ? '0' : this.topicId;
    const below = this.tree().counted(level, this.narrowed(), Infinity);
    return countByStatus(below, assessmentReader, countsEquivalent);
  });
  private readonly tiles = computed(() => {
    const { sort, status } = this.filters();
    const wanted = this.isCatalogue ? [] : status; // assessments in the catalogue have no status
    const { countsEquivalent } = this.edition;
    const rows = withStatus(this.narrowed(), wanted, assessmentReader, countsEquivalent);
    // Stands in for a topic's date where dayNumber gives 0 or NaN for its courseCreateDate. It
    // looks at the filtered rows only, so the order by date can shift with the filters.
    const newest = this.tree().newestBelow(rows, ({ startDate }) => dayNumber(startDate));
    return sortBy(
      this.tree().tiles(this.topicId, rows),
      sort,
      ({ Topic_Name }) => Topic_Name,
      (topic) => dayNumber(topic.courseCreateDate) || newest(topic),
    );
  });
  /**
   * Leaves the filters out on purpose: if this is true while items() is empty, the filters hide
   * everything; if it is false, there is nothing to show here at all.
   */
  protected readonly isNarrowed = computed(
    () => this.tree().tiles(this.topicId, this.all()).length > 0,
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

  constructor() {
    super();
    // When another page covers this one, nothing is loaded here; onReturn below catches up if the
    // store's list is old by then.
    whenProgressSent(() => {
      if (this.isOnTop()) this.loaded.reload();
    });
    // Only topics need the list for their names.
    const isShown = computed(() => this.topicId === '0' || this.list() !== undefined);
    // Depends on the boolean alone, so replacing one list with another doesn't write the trail
    // again. Without untracked, the tree and topic read in leaveTrail would become triggers too.
    effect(() => {
      if (isShown()) untracked(() => this.leaveTrail());
    });
    // Pages on top leave trails of their own, so this page writes its trail again when it comes
    // back to the front.
    onReturn(this.isOnTop, () => {
      if (isShown()) this.leaveTrail();
      if (this.store.isOld()) this.loaded.reload();
    });
    const saved = computed(() => saveFilters(this.filters(), savedForm(this.edition)));
    handOnFilters('assessment_save_filter_obj', saved);
  }

  /** Opens a topic: its assessments, or the topics below it. */
  protected redirectToAssessList({ key }: LearnerItem): void {
    const topic = this.tree().topic(String(key));
    if (!topic) return;
    // Only the way to subtopics passes the filters in the navigation's info, through follow().
    if (hasOwnList(topic)) void this._base._navigation.follow(this.addressOf(topic));
    else this.follow(this.subtopicAddress(topic));
  }

  /**
   * Applies the filters. A status filters this page, while any other change leads back to the first
   * one.
   */
  protected applyFilters(filters: ListFilters): void {
    // Compares by reference, and before set() replaces the old value. Callers must pass the same
    // status object when it is unchanged, or the page stays where it is instead of going to the
    // first one.
    const isStatus = filters.status !== this.filters().status;
    this.filters.set(filters);
    if (isStatus || this.topicId === '0') return;
    this.follow(this.isCatalogue ? '/catalogue/assess' : '/assess');
  }

  /**
   * Stays on this page, unlike applyFilters, even below the first one.
   */
  protected resetFilters(): void {
    this.filters.set(noFilters);
  }

  /**
   * Dropping the leading slash avoids an empty first word: '/catalogue/assess' becomes
   * ['catalogue', 'assess']. The extras are made at this moment, so they hold filters that were
   * set just before.
   */
  private follow(address: string): void {
    const words = address.slice(1).split('/');
    void this._base._navigation.navigate(words, {}, this.kept.extras());
  }

  private leaveTrail(): void {
    const trail = this._base._breadCrumbService;
    const name = this.say(this.rootTitle);
    const [module, icon] = this.isCatalogue
      ? ['catalogue/assess', 'breadCrumb_catalogue']
      : ['assess', 'breadCrumb_assess'];
    if (this.topicId === '0') {
      trail.add(name, `/${module}`, name, module, icon, true, true);
      return;
    }
    const topic = this.topic();
    if (!topic) return;
    // The parents go in before the topic itself, so the open topic ends the trail.
    for (const one of [...this.tree().parents(this.topicId), topic]) {
      trail.add(one.Topic_Name, this.subtopicAddress(one), name, module, '');
    }
  }

  /**
   * A topic with its own list gets an address below the current route, while other topics get an
   * absolute one that starts with the model.
   */
  private addressOf(topic: AssessmentTopicRecord): string {
    if (!hasOwnList(topic)) return this.model + this.subtopicAddress(topic);
    const words = ['assesslist', this.encrypt(topic)];
    const { router } = this._base._navigation;
    return router.createUrlTree(words, { relativeTo: this.route }).toString();
  }

  private subtopicAddress(topic: AssessmentTopicRecord): string {
    return `/${this.isCatalogue ? 'catalogue' : 'assess'}/subtopic/${this.encrypt(topic)}`;
  }

  private encrypt({ Topic_ID }: AssessmentTopicRecord): string {
    return this._base._encryptedStorage.addressId(Topic_ID);
  }
}
