/*
 * Shows the learner's paths, or the catalogue's if the address says so, with filters, counts,
 * ratings and a link to each path. Rows come from the server, or, on a phone without a network,
 * from the list it saved earlier. Computed values then narrow the rows, count them and turn them
 * into items for the shared list component. Whenever the page comes on top, the rows load again,
 * the breadcrumb is set and the visit is logged; progress that has been sent reloads the rows too.
 * The tenant's edition decides which list is requested, how it is counted and where a path opens.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { followTop } from '#core/on-top';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import type { PageLog } from '#core/reply-table';
import { injectSay } from '#core/say';
import { whenProgressSent } from '#data/courses/sent-progress';
import { type Edition, TenantEdition } from '#data/edition';
import { pathPage } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { availabilityOf, lastDay } from '#data/learning-paths/path-expiry';
import { SavedPaths } from '#data/learning-paths/saved-paths';
import { everything, type ListFilters } from '#data/topic-lists/list-filters';
import { type PathPage, WayHere } from '#data/way-here';
import { readableDay } from '#protocol/dates';
import type { LearningPathListRow } from '#protocol/learning-paths/paths';
import { numberOf } from '#protocol/number-of';
import type { RatingCounts } from '#protocol/courses/paths';
import { enAppSession } from '#protocol/session-keys';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FilteredList, type ListWords } from '#ui/learner-list/filtered-list';
import { addressesOnView, type LearnerItem } from '#ui/learner-list/learner-list';
import { averageStars } from '#ui/rating/average-stars';
import { GiveRating } from '#ui/rating/give-rating';
import { choosePaths, countPaths, progressOf } from './path-rows';

/** The differences between the editions of the list. */
interface PathListDifferences {
  /**
   * Goes to getLearningPathList with the domain, to choose the list that is asked for.
   */
  readonly key: 'assigned' | 'b2clearningpath';
  /**
   * Whether a path completed through an equivalent is done. Even where this is true,
   * countsEquivalent() gives false on a phone without a network.
   */
  readonly countsEquivalent: boolean;
  /** Whether the numbers above the list count only the rows that the filters leave. */
  readonly countsShown: boolean;
  /** Whether there is a button that loads the list again. */
  readonly isRefreshable: boolean;
  /** The page for all paths; by default it depends on their kind. */
  readonly page?: PathPage;
}

const business = {
  key: 'assigned',
  countsEquivalent: true,
  countsShown: false,
  isRefreshable: false,
} as const;
/**
 * The Record type makes the compiler demand an entry here for each new Edition.
 */
const differences: Readonly<Record<Edition, PathListDifferences>> = {
  business,
  calculator: business,
  b2c: {
    key: 'b2clearningpath',
    countsEquivalent: false,
    countsShown: true,
    isRefreshable: true,
    page: 'masterdetails',
  },
};

const opened: PageLog = {
  module: 'LEARNINGPATH',
  section: 'LEARNINGPATH',
  action: 'LEARNINGPATHCLICK',
  message: 'LEARNINGPATHCLICK',
};
const states = { open: 'NOT_STARTED', begun: 'IN_PROGRESS', done: 'COMPLETED', missed: '' };

/** The list of the learner's paths, or of those in the catalogue. */
@Component({
  selector: 'app-index',
  templateUrl: './learning-path-list.component.html',
  imports: [DialogFrame, GiveRating, FilteredList, RouterOutlet, TranslatePipe],
})
export class LearningPathListComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly paths = inject(LearningPathService);
  private readonly saved = inject(SavedPaths);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);
  private readonly isOnTop = followTop();

  protected readonly page = openPage('LearningPath', { component: 'Index' });
  protected readonly edition = inject(TenantEdition).of(differences);
  /**
   * Read once, when the component is made. It decides the title, breadcrumb, addresses and rating
   * action, and whether a phone may save the rows or read them back.
   */
  private readonly isCatalogue = pageAddress().includes('catalogue/learningpath');
  protected readonly words: ListWords = {
    all: 'ALL_PATHS',
    noneFits: ['NO_PATHS_FIT'],
    none: ['NO_PATHS_HERE', 'NO_PATHS_HERE_TEXT'],
    byDay: 'SORTED_BY_END',
  };
  protected readonly title = this.say(this.isCatalogue ? 'CATALOGUE' : 'LEARNINGPATHS');

  /**
   * The paths. They load again whenever the list shows, since the learner may have made progress.
   */
  protected readonly loaded = load<readonly LearningPathListRow[]>(
    ['LearningPath', 'Index', 'getLearningPathList'],
    () => (this.isOnTop() ? defer(() => this.loadRows()) : undefined),
    [],
  );
  protected readonly filters = kept<ListFilters>('filters', everything);
  private readonly shown = computed(() =>
    choosePaths(this.loaded.value(), this.filters(), this.countsEquivalent()),
  );
  /**
   * Without countsShown the numbers cover all loaded rows, so they stay the same while the learner
   * filters; with it they follow the filters.
   */
  protected readonly counts = computed(() =>
    countPaths(
      this.edition.countsShown ? this.shown() : this.loaded.value(),
      this.countsEquivalent(),
    ),
  );
  /**
   * An edition with a fixed page sends all its paths there; otherwise the type of the path picks
   * the page. For b2c this gives learningpath, masterdetails and the encoded id, with catalogue in
   * front when the list is the catalogue's.
   */
  private readonly addressOf = addressesOnView<LearningPathListRow>(
    ({ LearningPathType, REF_LP_ID }) =>
      this._base._navigation.addressOf([
        ...(this.isCatalogue ? ['catalogue'] : []),
        pageAddress().includes('gamification') ? 'gamification' : 'learningpath',
        this.edition.page ?? pathPage(LearningPathType),
        this._base._encryptedStorage.addressId(REF_LP_ID),
      ]),
  );
  protected readonly items = computed(() => this.shown().map((row) => this.itemOf(row)));

  protected readonly ratedID = signal<LearnerItem['key'] | undefined>(undefined);
  /** The learner's own stars, which the rows lack. Everybody can rate a path once. */
  private readonly given = new Map<number, number>();
  /** The path whose rating shows in the dialog. */
  protected readonly rated = computed(() => {
    const id = this.ratedID();
    // Compared with undefined rather than tested for truth, so that a key of 0 would still find
    // its row.
    const row =
      id === undefined ? undefined : this.loaded.value().find((one) => one.REF_LP_ID === id);
    if (!row) return undefined;
    const { avgRating, LearningPath_Name: name, RatingOption } = row;
    // Turns the list of counts into named fields: a Rating of 4 with Counts of 7 becomes rating_4:
    // 7. A row without RatingOption gives an empty object.
    const counts = RatingOption?.map(({ Counts, Rating }) => [`rating_${Rating}`, Counts]) ?? [];
    const allRatings = Object.fromEntries(counts) as Partial<RatingCounts>;
    // The map is not a signal, so new stars show here only when ratedID or the loaded rows change;
    // the reload in rateLater brings that about.
    const rating = this.given.get(row.REF_LP_ID);
    return { id: row.REF_LP_ID, name, rating, avgRating: avgRating ?? undefined, allRatings };
  });

  constructor() {
    super();
    // Only isOnTop may trigger this effect. Without untracked, signals read inside arrive() would
    // also run it, and the visit would be logged again.
    effect(() => {
      if (this.isOnTop()) untracked(() => this.arrive());
    });
    whenProgressSent(() => this.loaded.reload());
  }

  protected redirectToLearningPathDeatils({ address, key }: LearnerItem): void {
    // Must come before the navigation, so that requests of the opened page already name the path.
    // Editions with a fixed page skip it.
    if (!this.edition.page) this.wayHere.onPath(String(key));
    void this._base._navigation.follow(address);
  }

  protected passGiveRating({ key }: LearnerItem): void {
    this.ratedID.set(key);
  }

  protected rateLater(pathID: number, stars: number): void {
    this.given.set(pathID, stars);
    // The stars are remembered at once, but the list waits a second before it loads again with its
    // averages.
    this.page.after(1000, () => this.loaded.reload());
  }

  protected SyncedAlldata(): void {
    this.resetFilters();
    this.loaded.reload();
  }

  protected resetFilters(): void {
    this.filters.set({ ...everything });
  }

  /** Whether equivalents count. Phones without a network have only percentages. */
  private countsEquivalent(): boolean {
    // Both the rows and the counts ask this, so a path never shows as done in one and as begun in
    // the other.
    return this.edition.countsEquivalent && (!this.device.isPhone || this.device.isOnline());
  }

  private async loadRows(): Promise<readonly LearningPathListRow[]> {
    if (this.device.isPhone && !this.device.isOnline()) {
      try {
        // Thrown inside the try on purpose: the catalogue then ends in the same message as a saved
        // list that can't be read.
        if (this.isCatalogue) throw new Error('Phones keep only the learner’s own paths');
        return await this.saved.list.read();
      } catch (error) {
        void this._base._modalService.error('Please connect to Internet and try again.');
        // Thrown again so that the loader sees a failure instead of an empty list, which would
        // look like a learner without paths.
        throw error;
      }
    }
    const { domainID } = this.page.visitor;
    // Taken before the request, not after it. Loads can overlap, and the saver's place in the
    // order lets a slow, older answer arrive last without replacing a newer saved list.
    const save = this.saved.list.saver();
    const rows = (await ask(this.paths.getLearningPathList(domainID, this.edition.key))) ?? [];
    // Only the learner's own list is saved, since that is what loadRows reads back without a
    // network. Catalogue rows would overwrite it.
    if (this.device.isPhone && !this.isCatalogue) {
      await save(rows).catch((error: unknown) => {
        this.page.report(error, 'getLearningPathList'); // the list shows all the same
      });
    }
    return rows;
  }

  private itemOf(row: LearningPathListRow): LearnerItem {
    const { ExpiryDate, LearningPath_Name: name = '', REF_LP_ID: key } = row;
    const progress = progressOf(row, this.countsEquivalent());
    const isLate = availabilityOf(ExpiryDate) === 'expired';
    // Inside the getter below, "this" is the item and not the component, so the function is taken
    // out first.
    const { addressOf } = this;
    return {
      key,
      name,
      about: [
        // An equivalent may have completed the path before its own steps.
        progress === 'done' && numberOf(row.percentage) < 100
          ? ''
          : this.say('PATH_PERCENT', { percent: numberOf(row.percentage) }),
        averageStars(row.avgRating),
      ]
        .filter(Boolean)
        .join(' '),
      action: this.isCatalogue ? undefined : 'RATING',
      isAside: true,
      status: progress && { progress, text: states[progress] },
      date: isLate ? this.say('EXPIRED') : this.untilText(ExpiryDate),
      isLate,
      // A getter, so the address is worked out when an item's address is read and not for each row
      // as the list is built.
      get address() {
        return addressOf(row);
      },
    };
  }

  private untilText(text: string | null | undefined): string | undefined {
    const day = lastDay(text);
    // lastDay can give something other than a Date; the item then shows no day at all.
    if (!(day instanceof Date)) return undefined;
    const order = this._base._appSessionObject.text(enAppSession.DateFormatID);
    return this.say('UNTIL_DAY', { day: readableDay(day, order) });
  }

  private arrive(): void {
    this.beginTrail();
    this.page.log(opened);
  }

  private beginTrail(): void {
    const [text, address, module, icon] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/learningpath', 'catalogue/learningpath', 'breadCrumb_catalogue']
      : ['LEARNINGPATH', '/learningpath', 'learningpath', 'breadCrumb_learningpath'];
    const name = this.say(text);
    this._base._breadCrumbService.add(name, address, name, module, icon, true, true);
  }
}
