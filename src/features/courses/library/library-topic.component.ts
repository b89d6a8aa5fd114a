import { Component, computed, effect, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { BaseComponent } from '#core/base.component';
import { lastValue } from '#core/last-value';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { LibraryTopicService } from '#data/courses/library-topic.service';
import type { LibraryDocumentRecord, LibraryList } from '#protocol/courses/library';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { documentIcon, documentKind } from '#ui/library-documents/document-kind';
import { LibraryDocuments } from '#ui/library-documents/library-documents';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { GiveRating } from '#ui/rating/give-rating';

const listPlace: LogPlace = ['librarytopic', 'Get Library data', 'getLibraryData'];

const tour: readonly TourStep[] = [
  { element: '#only-one', title: 'TOUR_LIBRARY', text: 'TOUR_LIBRARY_TEXT' },
  {
    element: '.document-row .rate',
    title: 'TOUR_LIBRARY_RATING',
    text: 'TOUR_LIBRARY_RATING_TEXT',
  },
];

/** The documents that the learner may read, by topic. */
@Component({
  selector: 'app-library-topic-component',
  templateUrl: './library-topic.component.html',
  styleUrl: './library-topic.component.css',
  imports: [
    DialogFrame,
    EmptyState,
    GiveRating,
    LibraryDocuments,
    LoadFailed,
    NzButtonModule,
    NzIconModule,
    TranslatePipe,
  ],
})
export class LibraryTopicComponent extends BaseComponent {
  private readonly guidedTour = inject(GuidedTour);
  private readonly library = inject(LibraryTopicService);

  protected readonly page = openPage('librarytopic');
  protected readonly countPlace: LogPlace = [
    'librarytopic',
    'Increament Download',
    'updateViewCount',
  ];
  protected readonly loaded = load<LibraryList>(
    listPlace,
    () => this.library.getLibrary(this.page.visitor.domainID),
    {},
  );
  /** Stays while it is asked for anew, even when that fails. */
  protected readonly list = lastValue(this.loaded);
  protected readonly groups = computed(() => {
    const { documentList = [], topicList = [] } = this.list() ?? {};
    return topicList
      .map((topic) => ({
        topic,
        documents: documentList
          .filter(({ Topic_ID }) => String(Topic_ID) === String(topic.Topic_ID))
          .map((document) => ({
            ...document,
            icon: documentIcon(document.downloadurl),
            kind: documentKind(document.downloadurl),
            mayKeep: String(document.SaveAs) !== '0',
          })),
      }))
      .filter(({ documents }) => documents.length);
  });
  private readonly ratedId = signal<LibraryDocumentRecord['id'] | undefined>(undefined);
  protected readonly rated = computed(() => {
    const id = this.ratedId();
    const document = this.list()?.documentList?.find((one) => one.id === id);
    if (!document) return undefined;
    const { AVGRating: avgRating, AvgRating: allRatings, rating = 0 } = document;
    return { ...document, rating, avgRating, allRatings };
  });

  constructor() {
    super();
    const title = injectSay()('LIBRARY');
    const trail = this._base._breadCrumbService;
    trail.add(title, '/library', title, 'library', 'breadCrumb_library', true, true);
    const first = effect(() => {
      if (!this.list()) return;
      first.destroy();
      this.page.after(1000, () => this.offerTour());
    });
  }

  private offerTour(): void {
    this.guidedTour.offer('LibraryTutorialUser', tour).catch((error: unknown) => {
      this._base._globalErrorHandler.logError(error, ...listPlace);
    });
  }

  protected ratingPopover({ id }: LibraryDocumentRecord): void {
    this._base._breadCrumbService.isGoback = false;
    this.ratedId.set(id);
  }

  protected modalclose(): void {
    this._base._breadCrumbService.isGoback = true;
    this.ratedId.set(undefined);
  }

  protected reloadAfterRating(): void {
    this.page.after(500, () => this.loaded.reload());
  }
}
