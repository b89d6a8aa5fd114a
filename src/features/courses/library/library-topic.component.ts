/*
 * Shows the learner's documents by topic and lets him open, keep and rate them. `loaded` fetches
 * the list and `list` keeps the last one that arrived; the groups and the document being rated are
 * computed from that, so they follow each new list. On a computer it comes from the server. On a
 * phone the stored list comes first, the server's replaces it when `refresh` is through, and
 * changes in the downloads have the stored one read again.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { lastValue } from '#core/last-value';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { LibraryTopicService } from '#data/courses/library-topic.service';
import { OfflineLibrarySharedDataService } from '#data/courses/on-phone/offline-library-shared-data.service';
import { PackageDownloads, type Wanted } from '#data/courses/on-phone/package-downloads';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import type { DeviceDocumentRecord, LibraryListFile } from '#protocol/courses/library';
import { isOff } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { RowIcon } from '#ui/icon/row-icon';
import { documentIcon, documentKind } from '#ui/library-documents/document-kind';
import { LibraryDocuments, wasSeen } from '#ui/library-documents/library-documents';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PackageDownload } from '#ui/package-download/package-download';
import { GiveRating } from '#ui/rating/give-rating';
import { KeptDocuments } from './kept-documents';

/**
 * Says where an error comes from, for the loading itself as well as for errors that are logged by
 * hand.
 */
const listPlace: LogPlace = ['librarytopic', 'Get Library data', 'getLibraryData'];

const tour: readonly TourStep[] = [
  { element: '#only-one', title: 'TOUR_LIBRARY', text: 'TOUR_LIBRARY_TEXT' },
  {
    element: '.document-row .rate',
    title: 'TOUR_LIBRARY_RATING',
    text: 'TOUR_LIBRARY_RATING_TEXT',
  },
];

/** The page of the library, with the learner's documents by topic. */
@Component({
  selector: 'app-library-topic-component',
  templateUrl: './library-topic.component.html',
  styleUrl: './library-topic.component.css',
  imports: [
    DialogFrame,
    EmptyState,
    GiveRating,
    KeptDocuments,
    LibraryDocuments,
    LoadFailed,
    PackageDownload,
    RowIcon,
    TranslatePipe,
  ],
})
export class LibraryTopicComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly downloads = inject(PackageDownloads);
  private readonly guidedTour = inject(GuidedTour);
  private readonly library = inject(LibraryTopicService);
  private readonly offline = inject(OfflineLibrarySharedDataService);
  private readonly outbox = inject(PhoneOutbox);

  protected readonly page = openPage('librarytopic');
  protected readonly countPlace: LogPlace = [
    'librarytopic',
    'Increament Download',
    'updateViewCount',
  ];
  /**
   * `defer` puts off `listOnPhone` until somebody subscribes, so a reload reads the phone's list
   * anew instead of getting the first result again.
   */
  protected readonly loaded = load<LibraryListFile>(
    listPlace,
    () =>
      this.device.isPhone
        ? defer(() => this.listOnPhone())
        : this.library.getLibrary(this.page.visitor.domainID),
    {},
  );
  /** The last list that has arrived. It stays while it loads again, and if that fails. */
  protected readonly list = lastValue(this.loaded);
  /**
   * Topics without documents are left out, and so is a document whose topic isn't in `topicList`.
   * The ids are compared as strings, so 7 and '7' are the same topic.
   */
  protected readonly groups = computed(() => {
    const { documentList = [], topicList = [] } = this.list() ?? {};
    return topicList
      .map((topic) => ({
        topic,
        documents: documentList
          .filter(({ Topic_ID }) => String(Topic_ID) === String(topic.Topic_ID))
          .map((document) => ({
            ...document,
            name: replyText(document.name),
            icon: documentIcon(document.downloadurl),
            kind: documentKind(document.downloadurl),
            mayKeep: !isOff(document.SaveAs),
            package: this.packageOf(document),
          })),
      }))
      .filter(({ documents }) => documents.length);
  });
  /**
   * Holds the id and not the record, so that `rated` finds the current record after the list has
   * been replaced. If the document is no longer in it, `rated` is undefined.
   */
  private readonly ratedId = signal<DeviceDocumentRecord['id'] | undefined>(undefined);
  protected readonly rated = computed(() => {
    const id = this.ratedId();
    const document = this.list()?.documentList?.find((one) => one.id === id);
    if (!document) return undefined;
    // Two different fields whose names differ only in case. They get distinct names here, and a
    // missing `rating` becomes 0.
    const { AVGRating: avgRating, AvgRating: allRatings, rating = 0 } = document;
    return { ...document, rating, avgRating, allRatings };
  });

  constructor() {
    super();
    const title = injectSay()('LIBRARY');
    const trail = this._base._breadCrumbService;
    trail.add(title, '/library', title, 'library', 'breadCrumb_library', true, true);
    if (this.device.isPhone) {
      void this.outbox.send();
      effect(() => {
        // Reading this signal is what makes the effect run again. What `showStored` reads after
        // its first `await` is not tracked.
        this.downloads.changes(); // when a download ends, the phone's documents change
        void this.showStored();
      });
    }
    // Waits for the first list and then destroys itself, so later lists don't offer the tour
    // again. `first` is already assigned when the callback runs, because Angular runs effects
    // after the constructor.
    const first = effect(() => {
      if (!this.list()) return;
      first.destroy();
      this.page.after(1000, () => this.offerTour());
    });
  }

  /** The phone's list, which shows at once. The server's follows if there is a network. */
  private async listOnPhone(): Promise<LibraryListFile> {
    const known = await this.offline.stored();
    // With nothing stored there is nothing to show meanwhile, so this waits for the server, and a
    // failure becomes the failure of the load.
    if (!known) return this.offline.setOfflineLibraryData(this.page.visitor.domainID);
    // Not awaited, as the stored list would otherwise appear only once the server has answered.
    if (this.device.isOnline()) void this.refresh();
    return known;
  }

  private async refresh(): Promise<void> {
    try {
      this.loaded.set(await this.offline.setOfflineLibraryData(this.page.visitor.domainID));
    } catch (error) {
      // Just logged, because the phone's list is already on the page and remains usable.
      this._base._globalErrorHandler.logError(error, ...listPlace);
    }
  }

  private async showStored(): Promise<void> {
    const known = await this.offline.stored();
    // While a load is under way it is left alone, since it brings a list of its own.
    if (known && !this.loaded.isLoading()) this.loaded.set(known);
  }

  /**
   * Describes what is to be downloaded. Undefined means that the document can't be kept: on a
   * computer, or when it has no address.
   */
  private packageOf({ downloadurl, id, name }: DeviceDocumentRecord): Wanted | undefined {
    if (!this.device.isPhone || !downloadurl) return undefined;
    const { domainID, id: userID } = this.page.visitor;
    // Turns 'docs\a.pdf' into 'docs/a.pdf', as the stored addresses may contain backslashes.
    const address = downloadurl.replaceAll('\\', '/');
    return { kind: 'document', id, userID, domainID, name, address };
  }

  /** Opens a document, from the phone if the server can't be reached. */
  protected async view(
    document: DeviceDocumentRecord,
    viewer: LibraryDocuments,
    kept: KeptDocuments,
  ): Promise<void> {
    // Being online goes before having a copy, so a phone with a network uses the viewer even for a
    // downloaded document. Without a network a document that isn't on the phone ends in the
    // message.
    if (!this.device.isPhone || this.device.isOnline()) await viewer.downloadDocument(document);
    else if (document.IsDownloadedOffline === '1') await kept.open(document);
    else await this._base._modalService.error('Please check Internet');
  }

  private offerTour(): void {
    void this.guidedTour.offer('LibraryTutorialUser', tour, (error) => {
      this._base._globalErrorHandler.logError(error, ...listPlace);
    });
  }

  /**
   * Whether he has opened it or has it on the phone. The server counts no views of what opens in a
   * window, and those of a film only at its end.
   */
  protected mayRate(document: DeviceDocumentRecord): boolean {
    const { id, IsDownloadedOffline } = document;
    // One of the three is enough. `hasOpened` covers what was opened but not, or not yet, counted
    // by the server.
    return wasSeen(document) || IsDownloadedOffline === '1' || this.library.hasOpened(id);
  }

  protected ratingPopover({ id }: DeviceDocumentRecord): void {
    // Going back is switched off while the rating is open. `modalclose` has to switch it on again,
    // so the two must stay a pair.
    this._base._breadCrumbService.isGoback = false;
    this.ratedId.set(id);
  }

  protected modalclose(): void {
    this._base._breadCrumbService.isGoback = true;
    this.ratedId.set(undefined);
  }

  protected reloadAfterRating(): void {
    // Asks again half a second after the rating. On a phone this runs through `listOnPhone` once
    // more, so the stored list comes first and the server's after it.
    this.page.after(500, () => this.loaded.reload());
  }
}
