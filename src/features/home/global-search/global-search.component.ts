/*
 * Shows the results of a header search in tabs by kind, a limited number of rows at a time. The
 * word comes from `GlobalSearchWrapper` or the browser's history and drives the request in
 * `loaded`; a ready reply becomes `found`, from which groups, tabs and rows are computed. While
 * another search runs, the earlier reply stays on the page with its own word. The tenant's edition
 * decides which kinds are searched and how courses open, which matters again in `placeOf` and
 * `stepPlace`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { BaseComponent } from '#core/base.component';
import { GlobalSearchWrapper } from '#core/global-search-wrapper';
import { Helpers } from '#core/helpers';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { timeAndPlace } from '#data/classroom/time-and-place';
import { TenantEdition } from '#data/edition';
import { LearningLink, type LearningPlace } from '#data/learning-link';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  type FoundItem,
  type FoundStepDetails,
  type GlobalSearchReply,
  searchedWord,
} from '#protocol/home/search';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GrowingList } from '#ui/growing-list/growing-list';
import { documentIcon, documentKind } from '#ui/library-documents/document-kind';
import { LibraryDocuments } from '#ui/library-documents/library-documents';
import { HighlightPipe } from '#ui/lists/highlight.pipe';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { OutsideLinks } from '#ui/outside-links';
import { PageLink } from '#ui/page-link';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';
import { Tabs } from '#ui/tabs/tabs';
import { OfferedCourses } from '../portal-home/offered-courses';
import { foldPaths, sortByDay } from './found-rows';
import { GlobalSearchService } from './global-search.service';

interface Differences {
  readonly kinds: 'ALL' | 'LEARNINGPATH';
  /** The field with a session's start. */
  readonly day: 'SessionStartDate' | 'start';
  /** Whether courses have links that the learner doesn't have yet. */
  readonly showsUnassigned: boolean;
}

const learner: Differences = { kinds: 'ALL', day: 'SessionStartDate', showsUnassigned: false };
const portal: Differences = { kinds: 'LEARNINGPATH', day: 'start', showsUnassigned: true };

const pageful = 50;

/** The results of the search in the header. */
@Component({
  selector: 'app-global-search',
  templateUrl: './global-search.component.html',
  styleUrl: './global-search.component.css',
  imports: [
    EmptyState,
    GrowingList,
    HighlightPipe,
    LibraryDocuments,
    LoadFailed,
    NgTemplateOutlet,
    NzIconModule,
    OutsideLinks,
    PageLink,
    SafeHtmlPipe,
    Tabs,
    TranslatePipe,
    Waiting,
  ],
})
export class GlobalSearchComponent extends BaseComponent {
  private readonly links = inject(LearningLink);
  private readonly globalService = inject(GlobalSearchService);
  /**
   * One of the two constants, not a copy, is expected here: the constructor compares this field
   * with `portal` by identity.
   */
  private readonly edition = inject(TenantEdition).of({
    business: learner,
    calculator: learner,
    b2c: portal,
  });
  private readonly hasCatalogue = this._base._appSessionObject
    .tickedValues('chkModules')
    .includes('CATALOGUE');

  protected readonly page = openPage({
    module: 'PAGEVISITED',
    section: 'GLOBALSEARCH',
    action: 'PAGEVISITED',
    message: 'GLOBALSEARCH',
    result: 'GLOBALSEARCH',
    status: 'PAGEVISITED',
  });
  private readonly offered = new OfferedCourses(this.page);
  protected readonly countPlace: LogPlace = ['globalsearch', 'globalsearch', 'updateViewCount'];

  private readonly asked = toSignal(inject(GlobalSearchWrapper).watchSearchString());
  /** The search word of this entry in the browser's history, for a reload or the way back. */
  private readonly before = (history.state as { searched?: string } | null)?.searched ?? '';
  /**
   * Until the wrapper has given a search, the word from the history stands in. A page opened for
   * the first time has neither, so the text is "".
   */
  protected readonly search = computed(() => this.asked() ?? { text: this.before });
  protected readonly loaded = load<GlobalSearchReply>(
    ['globalsearch', 'globalsearch', 'getGlobalSearchResult'],
    () => {
      const { text } = this.search();
      const { domainID, isSignedIn } = this.page.visitor;
      // Without a word or a signed-in visitor there is nothing to request. Both are read inside
      // this function, as is the search, so a new search leads to a new request.
      if (!text || !isSignedIn) return undefined;
      const { kinds } = this.edition;
      return this.globalService.getGlobalSearchResult(searchedWord(text), domainID, kinds);
    },
    {},
  );
  /** The last results, which stay until others arrive. */
  protected readonly found = linkedSignal<Found | undefined, Found | undefined>({
    // Reply, word and search are captured together once the reply is ready, so the marked word
    // fits the rows even after the user has searched for another.
    source: () =>
      this.loaded.isReady()
        ? { reply: this.loaded.value(), word: this.search().text, search: this.search() }
        : undefined,
    // An undefined source keeps the previous value: during a search for "radio" the results for
    // "crane" stay. Before the first reply there is no previous value, and the result is
    // undefined.
    computation: (latest, last) => latest ?? last?.value,
  });

  /** The word of the results that show; before these, the searched word. */
  protected readonly word = computed(() => this.found()?.word ?? this.search().text);

  /**
   * The keys serve three purposes: they identify the tabs, form their translation keys, and by
   * their order set the order of the tabs. Paths are folded with the word of the reply, not the
   * one being searched.
   */
  private readonly groups = computed(() => {
    const { reply = {}, word = '' } = this.found() ?? {};
    return {
      ElearnObjects: reply.ElearnObjects ?? [],
      AssessmentObjects: reply.AssessmentObjects ?? [],
      LibraryObjects: reply.LibraryObjects ?? [],
      TrainingObjects: sortByDay(reply.TrainingObjects ?? [], this.edition.day),
      FAQObjects: reply.FAQObjects ?? [],
      LearningPathObjects: foldPaths(reply.LearningPathObjects ?? [], word),
    };
  });
  /**
   * Kinds without results get no tab. Paths count as folded, so three step rows of one path add 1,
   * not 3.
   */
  protected readonly tabs = computed(() =>
    Object.entries(this.groups())
      .map(([key, { length: count }]) => ({ key, count, text: `FOUND_${key.toUpperCase()}` }))
      .filter(({ count }) => count),
  );
  /**
   * Compared by identity, not by text. Another reply to the same search object leaves the chosen
   * tab open, while a new search object resets it even for the same word.
   */
  private readonly answered = computed(() => this.found()?.search);
  /** The open tab. New results begin with the first one. */
  protected readonly chosen = linkedSignal({ source: this.answered, computation: () => '' });
  /**
   * Falls back to the first tab when nothing is chosen or the chosen kind has no results; "" if
   * there are no tabs at all.
   */
  protected readonly tab = computed(() => {
    const tabs = this.tabs();
    return (tabs.find(({ key }) => key === this.chosen()) ?? tabs[0])?.key ?? '';
  });
  /**
   * The source is a text, so the limit returns to 50 only when the word or the tab changes. A
   * repeated reply for the same word and tab leaves a grown list as it is.
   */
  protected readonly limit = linkedSignal({
    source: () => [this.word(), this.tab()].join(' '),
    computation: () => pageful,
  });
  private readonly all = computed((): readonly unknown[] => {
    const groups: Readonly<Record<string, readonly unknown[]>> = this.groups();
    return groups[this.tab()] ?? [];
  });
  /**
   * With 2000 results the first 50 show; one call of `grow` makes it 100. The slice simply ends
   * early when fewer are left.
   */
  protected readonly rows = computed(() => this.all().slice(0, this.limit()));
  protected readonly hasMore = computed(() => this.all().length > this.limit());

  protected readonly timeAndPlace = timeAndPlace;
  protected readonly documentIcon = documentIcon;
  protected readonly documentKind = documentKind;

  constructor() {
    super();
    const say = injectSay();
    const trail = this._base._breadCrumbService;
    const [label, title] = [say('Globalsearch'), say('GLOBALSEARCH')];
    trail.add(label, '/globalsearch', title, 'globalsearch', '', true, true);
    effect(() => {
      const error = this.loaded.error();
      if (error) void this._base._modalService.error(error);
    });
    // The earlier results stay meanwhile.
    effect((onEnd) => {
      // Without earlier results there is nothing to keep on the page, so this loader isn't used
      // for the first search.
      if (!this.found() || !this.loaded.isLoading()) return;
      // Waits a second, so that a quick reply doesn't make the loader flash. The cleanup runs when
      // loading ends, when the effect runs again or when the component goes; it must both stop the
      // timer and hide the loader, since either may be pending.
      const timer = setTimeout(() => Helpers.setLoading(true, true), 1000);
      onEnd(() => {
        clearTimeout(timer);
        Helpers.setLoading(false);
      });
    });
    effect(() => {
      const { text } = this.search();
      if (!text) return;
      // Spreads the existing state because the router keeps its own data in the same object;
      // replacing it whole would lose that. The address stays as it is, and no entry is added to
      // the history.
      history.replaceState({ ...(history.state as object | null), searched: text }, '');
      if (this.edition === portal) localStorage.setItem('searchKeyword', text);
    });
  }

  protected grow(): void {
    this.limit.update((limit) => limit + pageful);
  }

  /** The page of a course or assessment; undefined if the learner may not have it. */
  protected placeOf(item: FoundItem): LearningPlace | undefined {
    // The open tab tells what the item is, so this method suits only rows of that tab. Whatever
    // isn't a course is treated as an assessment.
    const isCourse = this.tab() === 'ElearnObjects';
    const topicID = item.topicId ?? item.Topic_ID ?? 0;
    const isAssigned = !isOff(item.IsEnrolled);
    // Assigned items link to their own page in both editions. On the portal unassigned ones do
    // too, and `courseOf` learns the difference through `isAssigned`.
    if (isAssigned || this.edition.showsUnassigned) {
      return isCourse
        ? this.courseOf(item.id, topicID, isAssigned)
        : this.links.assessment(item.id, topicID);
    }
    // What the learner doesn't have yet can only be reached through the catalogue, and the link
    // leads to the item's topic there, not to the item.
    if (!this.hasCatalogue) return undefined;
    const list = isCourse ? ['elearn', 'courses'] : ['assess', 'assesslist'];
    const topic = this._base._encryptedStorage.addressId(topicID);
    const address = this._base._navigation.addressOf(['catalogue', ...list, topic]);
    return { address, open: () => this._base._navigation.follow(address) };
  }

  /**
   * The page of a step. It opens alone, since as a step it would add the learner to its path, which
   * the results don't say.
   */
  protected stepPlace(step: FoundStepDetails): LearningPlace | undefined {
    // The course has priority if a step names both a course and an assessment. With neither, or
    // with an ID of 0, the step has no page.
    const { CourseID, Ref_Assestment_ID, Topic_ID = 0 } = step;
    if (CourseID) return this.courseOf(CourseID, Topic_ID);
    return Ref_Assestment_ID ? this.links.assessment(Ref_Assestment_ID, Topic_ID) : undefined;
  }

  private courseOf(courseID: string | number, topicID: string | number, isAssigned = true) {
    const place = this.links.course(courseID, topicID, { isAssigned });
    // The portal keeps the address of the link but replaces what a click does: `OfferedCourses`
    // opens the course, and it gets both IDs as numbers.
    if (!this.edition.showsUnassigned) return place;
    const open = () => this.offered.open(numberOf(courseID), numberOf(topicID));
    return { ...place, open };
  }
}

/**
 * A reply together with the search that it answers. The object in `search` serves only to tell one
 * search from the next.
 */
interface Found {
  readonly reply: GlobalSearchReply;
  readonly word: string;
  readonly search: object;
}
