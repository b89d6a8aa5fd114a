/*
 * Shows the courses of one topic, from the learner's own list or the catalogue, and lets the
 * learner open one or enrol in it. What is on view derives step by step from the list the store
 * holds: the topic's courses are narrowed by the filters, counted by status, then cut down to the
 * chosen statuses, sorted and turned into items. Beside its own filters, the page writes to the
 * store and to wayHere, when a topic is shown, a course is opened or an enrolment succeeds.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { defer, firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { followTop } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { CourseListStore } from '#data/courses/course-list-store';
import { TenantEdition } from '#data/edition';
import { shuffle } from '#data/shuffle';
import { enrolReplies, EnrollCourseService } from '#data/courses/enroll-course.service';
import { SentProgress } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import { TopicTree } from '#data/topic-lists/topic-tree';
import { WayHere } from '#data/way-here';
import type { CourseRecord } from '#protocol/courses/paths';
import { isOn } from '#protocol/is-on';
import { FilteredList } from '#ui/learner-list/filtered-list';
import { addressesOnView, type LearnerItem } from '#ui/learner-list/learner-list';
import { Legend } from '#ui/learner-list/signs';
import {
  countByStatus,
  dayNumber,
  everything,
  narrowRows,
  noFilters,
  readFilters,
  sortBy,
  withStatus,
} from '#data/topic-lists/list-filters';
import { courseAbout, courseNote, isPreAssessmentDone, signsOf } from '../course-texts';
import { courseReader, isExpired, savedForm, topicOf, words } from '../course-reader';
import { listDifferences } from '../courses-edition';
import { RefreshList } from '../refresh-list';

/** The list of courses in a topic. */
@Component({
  selector: 'app-elearncourses',
  templateUrl: './elearn-course-list.component.html',
  imports: [FilteredList, Legend, RefreshList, RouterOutlet],
})
export class ElearnCourseListComponent extends BaseComponent {
  private readonly enrollCourseService = inject(EnrollCourseService);
  private readonly route = inject(ActivatedRoute);
  private readonly sentProgress = inject(SentProgress);
  private readonly store = inject(CourseListStore);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage({
    module: 'ELEARN',
    section: 'ELEARNCOURSE',
    action: 'ELEARNCOURSECLICKED',
    message: 'USERCLICKEDONELEARNCOURSE',
  });
  protected readonly edition = inject(TenantEdition).of(listDifferences);
  protected readonly words = words;
  private readonly isOnTop = followTop();
  /**
   * The learner's courses or the catalogue. It is set again when the page shows, since a page over
   * it may have changed that.
   */
  private readonly source = computed(() => {
    // The value is dropped: the call is there so that this computed depends on it and asks the
    // store again. If the answer is the same as before, nothing that depends on the source runs
    // again.
    this.isOnTop();
    return this.store.source();
  });
  /**
   * Read once, while the component is built, so it is a plain value and doesn't follow later
   * changes of the source. The field above must be set before it.
   */
  protected readonly isCatalogue = this.source() === 'catalogue';

  protected readonly loaded = load<unknown>(
    ['Elearn', 'elearncourses', 'getCourseList'],
    () => {
      const source = this.source();
      if (!this.store.isOnDevice(source)) this.sentProgress.times();
      // B2c has loadsAnew set and so asks anew each time; the other editions do so only when the
      // store calls its list old.
      const anew = this.edition.loadsAnew || this.store.isOld(source);
      return defer(() => this.store.load(source, { anew }));
    },
    undefined,
  );
  protected readonly list = computed(() => this.store.held(this.source()));
  private readonly tree = computed(() => new TopicTree(this.list()?.topics ?? [], topicOf));

  /**
   * The router's paramMap gives its current value on subscription, which requireSync relies on;
   * the signal therefore has a text from the start and is never undefined.
   */
  private readonly topicParameter = toSignal(
    this.route.paramMap.pipe(map((parameters) => parameters.get('topicID') ?? '')),
    { requireSync: true },
  );
  private readonly topicId = computed(() => {
    // The address carries the id in encrypted form. If none can be read from it, the last topic
    // stands in. The id is made text because the courses' topic ids are compared as text, too.
    const id = this._base._encryptedStorage.idIn(this.topicParameter());
    return id ? String(id) : this.wayHere.lastTopic;
  });
  protected readonly topic = computed(() => this.tree().topic(this.topicId()));
  /** The title; a general one if the topic is unknown. */
  protected readonly title = computed(() => {
    // Stays empty during the first load, so that the general title doesn't flash up before the
    // topic's name is known.
    if (!this.list() && this.loaded.isLoading()) return '';
    const module = this.isCatalogue ? 'CATALOGUE' : 'ELEARN';
    return this.topic()?.Topic_Name ?? this.say(module);
  });

  /** The filters that were set on the page of topics. */
  private readonly chosen = String(
    this._base._encryptedStorage.read('elearn_save_filter_obj') ?? '',
  );
  /**
   * The filters of this list. They don't change those of the topics, and are kept until others are
   * set there.
   */
  protected readonly filters = kept(
    `filters of ${this.topicId()} ${this.chosen}`,
    readFilters(this.chosen, savedForm(this.edition)),
  );
  protected readonly own = computed(() =>
    (this.list()?.courses ?? []).filter(({ topicId }) => String(topicId) === this.topicId()),
  );
  private readonly narrowed = computed(() => narrowRows(this.own(), this.filters(), courseReader));
  /**
   * Counted before the status filter applies, so that choosing one status doesn't turn the counts
   * of the others to 0.
   */
  protected readonly counts = computed(() =>
    countByStatus(this.narrowed(), courseReader, this.edition.countsEquivalent),
  );
  private readonly shown = computed(() => {
    const { countsEquivalent, latestBy } = this.edition;
    const { sort, status } = this.filters();
    const wanted = this.isCatalogue ? [] : status; // courses in the catalogue have no status
    const courses = withStatus(this.narrowed(), wanted, courseReader, countsEquivalent);
    return sortBy(
      courses,
      sort,
      ({ name }) => name,
      (course) => dayNumber(course[latestBy]),
    );
  });
  private readonly addressOf = addressesOnView<CourseRecord>(({ id }) => {
    // With a course open over the list, the address already ends in its details. They are cut off
    // first: /elearn/courses/A/details/B becomes /elearn/courses/A, to which the details of this
    // course are added.
    const list = location.pathname.replace(/\/details\/.*/, '');
    return `${list}/details/${this.encrypt(id)}`;
  });
  protected readonly items = computed(() => this.shown().map((course) => this.itemOf(course)));

  constructor() {
    super();
    // Runs when the topic becomes known or changes. Without untracked, each signal read while the
    // trail is set would also start it again.
    effect(() => {
      if (this.topic()) untracked(() => this.leaveTrail());
    });
  }

  protected redirectToCoursedetails({ key }: LearnerItem): void {
    this.wayHere.toListed(key);
    // The steps below have no leading path and count from this route, so it is set before
    // navigating.
    this._base._navigation.route = this.route;
    void this._base._navigation.navigateChild(['details', this.encrypt(key)]);
  }

  /** Sorts the list in a random order. */
  readonly shuffle = shuffle;

  protected enrollcourse({ key }: LearnerItem): Promise<void> {
    return this.page.run('enrollcourse', async () => {
      const { domainID } = this.page.visitor;
      const reply = await firstValueFrom(this.enrollCourseService.enrollcourse(domainID, key));
      // A reply that doesn't pass ends here, with the store and wayHere left as they were.
      if (!this.page.tell(reply, enrolReplies)) return;
      this.wayHere.showOwn();
      // He is enrolled all the same. The list asks once more, and tells if that fails.
      await this.store.renew(this.source()).catch(() => {
        this.store.drop(this.source()); // it would offer the enrolment again
        this.loaded.reload();
      });
    });
  }

  /** Clears the filters. Courses without a level show only then. */
  protected resetFilters(): void {
    this.filters.set(noFilters);
    // The line above chooses all levels, which hides courses without one. The computed list is
    // already up to date here: if a topic has just two courses and neither has a level, it is
    // empty, and the wider filters bring both back.
    if (!this.shown().length) this.filters.set(everything);
  }

  private itemOf(course: CourseRecord): LearnerItem {
    const isReady = isPreAssessmentDone(course, this.edition.countsEquivalent);
    // Inside the getter below, "this" is the item and not the component, hence the local name. The
    // getter puts off encrypting the id until the address is read.
    const { addressOf } = this;
    return {
      key: course.id,
      name: course.name,
      about: courseAbout(course, this.say),
      picture: course.thumbImage,
      status: this.isCatalogue ? undefined : readStatus(course.courseStatus),
      date: courseNote(course, isReady, this.say),
      isLate: isExpired(course),
      signs: signsOf(course, isReady),
      action: this.isCatalogue && !isOn(course.IsEnrolled) ? 'ENROL' : undefined,
      get address() {
        return addressOf(course);
      },
    };
  }

  /**
   * Sets the breadcrumb trail: the topics above this one, and the topic itself. From a step of a
   * learning path, it leads back to the path.
   */
  private leaveTrail(): void {
    const id = this.topicId();
    // Comes before the early return, so that the topic is noted even when the trail is left alone.
    this.wayHere.atTopic(id);
    const { shownCourse } = this.wayHere;
    if (shownCourse && this.wayHere.pathTo(shownCourse)) return;
    const trail = this._base._breadCrumbService;
    const title = this.say(this.isCatalogue ? 'CATALOGUE' : 'ELEARN');
    const module = this.isCatalogue ? 'catalogue/elearn' : 'elearn';
    const root = this.isCatalogue ? '/catalogue/elearnsubtopic/' : '/elearn/subtopic/';
    const above = this.isCatalogue ? 'catalogue' : 'elearn';
    // Parents come from the top down, so the trail reads in that order: for topic 3 below 2 below
    // 1, it gets 1, then 2, and the topic itself after the loop.
    for (const parent of this.tree().parents(id)) {
      trail.add(parent.Topic_Name, root + this.encrypt(parent.Topic_ID), title, above, '');
    }
    const name = this.topic()?.Topic_Name ?? '';
    trail.add(name, `courses/${this.topicParameter()}`, title, module, '');
  }

  private encrypt(id: string | number): string {
    return this._base._encryptedStorage.addressId(id);
  }
}
