/*
 * Keeps the library on the phone in one table and the points that wait to be sent in another. A
 * refresh asks the server, removes downloaded documents that have a newer version, and then merges
 * the reply into the table; the merged list, like a stored one, is also set on
 * LibraryTopicService. Points are appended with IsSyn '0', posted one by one and then marked '1'.
 * Both tables can hold rows of several users, so reading and sending pick out the visitor's own.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Device } from '#core/device/device';
import { LocalBackendService } from '#core/local-backend.service';
import { readVisitor } from '#core/visitor';
import type { PointsTableRow } from '#protocol/courses/device-records';
import type { DeviceDocumentRecord, LibraryList, LibraryListFile } from '#protocol/courses/library';
import { UserLibrary } from '#protocol/courses/paths';
import { minuteText } from '#protocol/dates';
import { LibraryTopicService } from '../library-topic.service';
import { isNewer, stamp } from './device-course-list';
import { same } from './download-kinds';
import { LearnerRequests } from './learner-requests';
import { among, mergeRows } from './merge-rows';
import { PhonePackages } from './phone-packages';

type Id = string | number;

/**
 * Keyed by a document's IsDownloadedOffline; merge takes a missing value as '0', which gives
 * 'Download'.
 */
const captions = { '0': 'Download', pending: 'Downloading', '1': 'View Offline' } as const;

/** The phone's copy of the library, and the points that its reader has earned there. */
@Service()
export class OfflineLibrarySharedDataService extends BaseService {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly library = inject(LibraryTopicService);
  private readonly packages = inject(PhonePackages);
  private readonly requests = inject(LearnerRequests);
  private readonly list = this.backend.table<LibraryListFile>('libraryList.json');
  private readonly points = this.backend.table<readonly PointsTableRow[]>('PointsTableList.json');

  /** The reader's library as the phone has it; nothing when it doesn't. */
  async stored(): Promise<LibraryListFile | undefined> {
    const list = await this.list.read().catch(() => null);
    const documentList = list?.documentList?.filter(this.isOwn);
    // Undefined means that the reader has no rows here at all. If there are rows but the filter
    // below hides them all, the result is a list with an empty documentList.
    if (!documentList?.length) return undefined;
    // Without a network nobody knows what has been withdrawn.
    const isOnline = this.device.isOnline();
    const shown = documentList.filter(({ Active }) => !isOnline || Active !== '0');
    return (this.library.livelibrarydetailsdata = { ...list, documentList: shown });
  }

  /** Takes the library from the server, but for what only the phone knows. */
  async setOfflineLibraryData(domainID: Id): Promise<LibraryListFile> {
    const { id } = this.visitor;
    const library = this.library.getLibrary(domainID);
    const reply = (await this.requests.ask<LibraryList | null>(library)) ?? {};
    // This has to come before the merge, which fills courseUpdatedDate from the reply's
    // LastVersionDate. Compared after that, the two dates would be equal and no download would
    // count as outdated.
    await this.removeOutdated(reply);
    this.requests.check(id);
    const { documentList = [], ...list } = await this.list.change({}, (before) =>
      this.merge(before, reply),
    );
    // The table also returns other users' documents and withdrawn ones. They stay in the file but
    // are kept out of what is shown.
    const isShown = (one: DeviceDocumentRecord) => this.isOwn(one) && one.Active !== '0';
    const shown = documentList.filter(isShown);
    return (this.library.livelibrarydetailsdata = { ...list, documentList: shown });
  }

  /** Removes documents that are outdated, so that the reader can download the new version. */
  private async removeOutdated({ documentList: news = [] }: LibraryList): Promise<void> {
    const { documentList = [] } = (await this.list.read().catch(() => null)) ?? {};
    const outdated = documentList.filter((before) => {
      const latest = news.find(({ id }) => same(id, before.id))?.LastVersionDate;
      return (
        this.isOwn(before) &&
        before.IsDownloadedOffline === '1' &&
        isNewer(latest, before.courseUpdatedDate)
      );
    });
    // Documents that share a folder lead to one removal, not several.
    for (const folder of new Set(outdated.map(({ localPath = '' }) => localPath))) {
      await this.packages.remove(folder);
    }
  }

  private merge(before: LibraryListFile, reply: LibraryList): LibraryListFile {
    const { student_name: _, ...owner } = stamp(this.visitor);
    const { documentList: stored = [] } = before;
    const news = (reply.documentList ?? []).map((document): DeviceDocumentRecord => {
      const { LastVersionDate } = document;
      return {
        ...document,
        ...owner,
        ...(LastVersionDate && { courseUpdatedDate: LastVersionDate }),
      };
    });
    // Rows are matched by id alone, so another user's copy of the same document must not take
    // part; those rows are put back unchanged below.
    const own = mergeRows<DeviceDocumentRecord>(stored.filter(this.isOwn), news, {
      keyOf: ({ id }) => String(id),
      fresh: { newUpdatedPath: '', IsDownloadedOffline: '0', IsSyn: '1', unzipContent: [] },
      newer: () => [],
      // A withdrawn document is marked, not dropped, because stored still shows it while there is
      // no network.
      gone: (document) => ({ ...document, Active: '0' }),
    });
    // If the reply has no topics, the stored ones are kept.
    const topics = (reply.topicList ?? []).map((topic) => ({ ...topic, ...owner }));
    return {
      ...reply,
      ...before,
      topicList: topics.length ? topics : (before.topicList ?? []),
      documentList: [
        ...stored.filter((document) => !this.isOwn(document)),
        ...own.map((document) => ({
          ...document,
          showingDocuemntText: captions[document.IsDownloadedOffline ?? '0'],
        })),
      ],
    };
  }

  /** Notes something that earns points; they are sent with all else that waits. */
  async PointsTablejson(
    userID: Id,
    moduleID: Id,
    domainID: Id,
    ModuleType: string,
    ModuleStatus: string,
  ): Promise<void> {
    const row: PointsTableRow = {
      Ref_User_ID: Number(userID),
      Ref_Module_ID: Number(moduleID),
      Ref_Domain_ID: Number(domainID),
      ModuleType,
      ModuleStatus,
      CREATED_DATETIME: minuteText(new Date()),
      IsSyn: '0',
    };
    await this.points.change([], (rows) => [...rows, row]);
  }

  /** Sends the reader's points, each by itself. Those that were sent before leave the table. */
  async synDataWithDatabseForPoint(): Promise<void> {
    const rows = (await this.points.read().catch(() => null)) ?? [];
    const waiting = rows.filter(
      (row) => row.IsSyn === '0' && same(row.Ref_User_ID, this.visitor.id),
    );
    if (!waiting.length) return;
    // One refused post doesn't stop the others, and the replies keep the order of waiting, so the
    // index below finds the right row.
    const replies = await Promise.allSettled(
      waiting.map((row) => this.requests.tell(row.Ref_User_ID, this.sendPoints(row))),
    );
    const taken = waiting.filter((_, i) => replies[i]?.status === 'fulfilled');
    const isTaken = among(taken);
    // Works on the rows as they are now, so points noted during the posts aren't lost. With A at
    // '1', and B and C at '0', of which the server took B: A leaves, B becomes '1', and C stays
    // '0' for the next attempt.
    await this.points.change([], (now) =>
      now
        .filter(({ IsSyn }) => IsSyn === '0')
        .map((row) => (isTaken(row) ? { ...row, IsSyn: '1' } : row)),
    );
    // Thrown after the table has changed, so that the rows already taken aren't posted again.
    if (taken.length < waiting.length) throw new Error('all points post to server');
  }

  private sendPoints({ IsSyn: _, ...row }: PointsTableRow): Observable<unknown> {
    return this.api.post(UserLibrary.points, { ...row, Massage: 'string' });
  }

  /**
   * An arrow function, so that it can be handed to filter without losing this.
   */
  private readonly isOwn = ({ Ref_UserId }: DeviceDocumentRecord) =>
    same(Ref_UserId, this.visitor.id);

  private get visitor() {
    return readVisitor(this._baseServiceHelper._appSessionObject);
  }
}
