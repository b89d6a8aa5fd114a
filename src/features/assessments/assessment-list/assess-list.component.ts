/*
 * Lists the assessments of the topic in the address, in the learner's own area and in the
 * catalogue alike. Loading fills a shared store, and the rows are computed from what the store
 * holds: first those of the topic, then those that fit the filters, then those with the chosen
 * statuses, sorted and turned into items. An enrolment therefore needs to renew just one record in
 * the store for the list to follow. The list loads again after progress was sent, or when the
 * learner comes back to it and the store's data is old.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { defer, firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { followTop, onReturn } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import { AssessmentSharedDataService } from '#data/assessments/assessment-shared-data.service';
import { whenProgressSent } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import { TenantEdition } from '#data/edition';
import {
  countByStatus,
  dayNumber,
  narrowRows,
  noFilters,
  readFilters,
  sortBy,
  withStatus,
} from '#data/topic-lists/list-filters';
import { TopicTree } from '#data/topic-lists/topic-tree';
import { WayHere } from '#data/way-here';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import { FilteredList } from '#ui/learner-list/filtered-list';
import { addressesOnView, type LearnerItem } from '#ui/learner-list/learner-list';
import { Legend } from '#ui/learner-list/signs';
import { assessmentReader, savedForm, statuses, topicOf, words } from '../assessment-reader';
import { assessmentAbout, assessmentNote, signsOf } from '../assessment-texts';
import { assessmentEditions } from '../assessments-edition';
import { EnrollAssessService } from '../enroll-assess.service';

/** The list of assessments in a topic. */
@Component({
  selector: 'app-assesslist',
  templateUrl: './assess-list.component.html',
  imports: [FilteredList, Legend, RouterOutlet],
})
export class AssessListComponent extends BaseComponent {
  private readonly enrollAssessService = inject(EnrollAssessService);
  private readonly route = inject(ActivatedRoute);
  private readonly store = inject(AssessmentListStore);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage({
    module: 'ASSESS',
    section: 'ASSESSLIST',
    action: 'ASSESSLISTCLICKED',
    message: 'USERCLICKEDONASSESSLIST',
  });
  protected readonly edition = inject(TenantEdition).of(assessmentEditions);
  protected readonly isCatalogue = inject(AssessmentSharedDataService).isCatalogue();
  protected readonly statuses = statuses;
  private readonly isOnTop = followTop();
  protected readonly words = words;

  /**
   * This class takes no rows from the load itself. It uses `loaded` to know whether loading goes
   * on and to start it again.
   */
  protected readonly loaded = load<unknown>(
    ['Assessment', 'assesslist', 'getAssessmentList'],
    () => defer(() => this.store.open()),
    undefined,
  );
  protected readonly list = computed(() => this.store.held());
  /**
   * Without a list the tree is empty, so the lookups below work before the first reply as well.
   */
  private readonly tree = computed(() => new TopicTree(this.list()?.topics ?? [], topicOf));

  /**
   * The parameter is kept as it stands in the address too, since the breadcrumb trail links back
   * with it.
   */
  private readonly topicParameter = this.route.snapshot.paramMap.get('topicID') ?? '';
  private readonly topicId = String(this._base._encryptedStorage.idIn(this.topicParameter));
  protected readonly topic = computed(() => this.tree().topic(this.topicId));
  /** The title; a general one if the topic is unknown. */
  protected readonly title = computed(() => {
    // The title stays empty during the first load, so that the general one doesn't flash up before
    // the topic's name. A reload keeps the name, as the old list is still held.
    if (!this.list() && this.loaded.isLoading()) return '';
    return this.topic()?.Topic_Name ?? this.say(this.isCatalogue ? 'CATALOGUE' : 'ASSESS');
  });

  /** The filters that were set on the page of topics. */
  private readonly chosen = String(
    this._base._encryptedStorage.read('assessment_save_filter_obj') ?? '',
  );
  /**
   * The filters of this list. They don't change those of the topics, and are kept until others are
   * set there.
   */
  protected readonly filters = kept(
    `filters of ${this.topicId} ${this.chosen}`,
    readFilters(this.chosen, savedForm(this.edition)),
  );
  /**
   * Both sides are compared as strings, because the ID from the address was made one: a `Topic_ID`
   * of 12 fits '12'.
   */
  protected readonly own = computed(() =>
    (this.list()?.assessmentList ?? []).filter((one) => String(topicOf(one)) === this.topicId),
  );
  private readonly narrowed = computed(() =>
    narrowRows(this.own(), this.filters(), assessmentReader),
  );
  /**
   * The count starts from the rows before `items` applies the chosen statuses. Choosing `done`
   * there thus takes nothing from the count of `missed`.
   */
  protected readonly counts = computed(() =>
    countByStatus(this.narrowed(), assessmentReader, this.edition.countsEquivalent),
  );
  /**
   * The address is relative to this route, so the same code serves the list under `assess`, under
   * a subtopic and in the catalogue.
   */
  private readonly addressOf = addressesOnView<AssessmentRecord>(({ id }) => {
    const words = ['assessdetails', this._base._encryptedStorage.addressId(id)];
    const { router } = this._base._navigation;
    return router.createUrlTree(words, { relativeTo: this.route }).toString();
  });
  protected readonly items = computed(() => {
    const { sort, status } = this.filters();
    const wanted = this.isCatalogue ? [] : status; // assessments in the catalogue have no status
    const { countsEquivalent } = this.edition;
    const rows = withStatus(this.narrowed(), wanted, assessmentReader, countsEquivalent);
    const sorted = sortBy(
      rows,
      sort,
      ({ name }) => name,
      ({ startDate }) => dayNumber(startDate),
    );
    return sorted.map((assessment) => this.itemOf(assessment));
  });

  constructor() {
    super();
    // While another page lies on top, the news is passed over here. The check in `onReturn` below
    // makes up for it if the store's data is old by then.
    whenProgressSent(() => {
      if (this.isOnTop()) this.loaded.reload();
    });
    effect(() => {
      // The trail waits until the topic is known. `untracked` keeps the signals that `leaveTrail`
      // reads from running this effect again.
      if (this.topic()) untracked(() => this.leaveTrail());
    });
    onReturn(this.isOnTop, () => {
      if (this.store.isOld()) this.loaded.reload();
    });
  }

  protected redirectToAssessdetails({ address }: LearnerItem): void {
    // Whoever opens an assessment from the list hasn't come by a learning path. The remembered one
    // is cleared before the navigation, so that the details page doesn't take him for coming from
    // it.
    this.wayHere.toPath(undefined);
    void this._base._navigation.follow(address);
  }

  protected enrollassess({ key }: LearnerItem): Promise<void> {
    return this.page.run('enrollassess', async () => {
      const { domainID } = this.page.visitor;
      const reply = await firstValueFrom(this.enrollAssessService.enrollassess(domainID, key));
      // The edition's table decides what he is told: `ENROLLATTEMPTSEXCEEDED` gives an error, and
      // a reply without an entry of its own falls to `*`, a success. If `tell` returns false, the
      // record stays as it is.
      if (!this.page.tell(reply, this.edition.enrolReplies)) return;
      // He is enrolled all the same. The list asks once more, and tells if that fails.
      await this.store.renew(key).catch(() => this.loaded.reload());
    });
  }

  protected resetFilters(): void {
    // This clears the filters taken over from the page of topics as well, instead of going back to
    // them.
    this.filters.set(noFilters);
  }

  /**
   * The texts and address of a row. They are made only for rows in view, since the list may be
   * long.
   */
  private itemOf(assessment: AssessmentRecord): LearnerItem {
    const { id, name, status, thumbnailURL } = assessment;
    // Inside the getters below, `this` is the item and not the component, so both functions are
    // taken out first.
    const { addressOf, say } = this;
    return {
      key: id,
      name,
      // As a getter, the text is made when a row reads it. Plain properties such as `signs` are
      // worked out for every row at once, so costly work belongs in a getter.
      get about() {
        return assessmentAbout(assessment, say);
      },
      picture: thumbnailURL || this.edition.noPicture.list,
      status: this.isCatalogue ? undefined : readStatus(status),
      get date() {
        return assessmentNote(assessment, say);
      },
      isLate: assessmentReader.isExpired(assessment),
      signs: signsOf(assessment),
      action: this.store.isOffered(assessment) ? 'ENROL' : undefined,
      get address() {
        return addressOf(assessment);
      },
    };
  }

  /** Sets the breadcrumb trail: the topics above this one, and the topic itself. */
  private leaveTrail(): void {
    const trail = this._base._breadCrumbService;
    // The three values go together: the key of the title, the module of the topic's own entry, and
    // the start of its parents' addresses.
    const [title, module, root] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/assess', '/catalogue/subtopic/']
      : ['ASSESS', 'assess', '/assess/subtopic/'];
    for (const parent of this.tree().parents(this.topicId)) {
      const address = root + this._base._encryptedStorage.addressId(parent.Topic_ID);
      // In the catalogue the parents belong to `catalogue`, but the topic itself to
      // `catalogue/assess`. Elsewhere both have the module `assess`.
      const above = this.isCatalogue ? 'catalogue' : module;
      trail.add(parent.Topic_Name, address, this.say(title), above, '');
    }
    // The effect calls this method once the topic is known, so the empty name is just a fallback
    // for the type.
    const name = this.topic()?.Topic_Name ?? '';
    const icon = this.isCatalogue ? '' : 'assess';
    trail.add(name, `assesslist/${this.topicParameter}`, this.say(title), module, icon);
  }
}
