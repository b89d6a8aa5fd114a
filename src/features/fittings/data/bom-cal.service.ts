import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import { FileManagerService } from '#core/file-manager.service';
import { WishListCount } from '#data/fittings/wish-list-count';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { BOM } from '#protocol/fittings/paths';
import type { CalcTopic, FlatDataRecord, WishListArticle } from '#protocol/fittings/records';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { BomCalHelper, codeOf, type FlatDataRow } from './bom-cal-helper';
import { parsed } from './bom-cal-requests';
import { BomCalSync } from './bom-cal-sync';
import { type FlatDataFile, isOf, mergeRecords } from './flat-data-cache';
import { type KeptArticle, keepList, markDeleted, shownTo } from './kept-wish-list';
import { TopicPictures } from './topic-pictures';

/**
 * The data of the calculators. Browsers always ask the server. Phones also store the replies, for
 * times without a network.
 */
@Service()
export class BomCalService extends BomCalSync {
  private readonly count = inject(WishListCount);
  private readonly files = inject(FileManagerService);
  private readonly pictures = inject(TopicPictures);

  private readonly flatData = this.backend.table<FlatDataFile>('calcFlatData.json');
  /**
   * Users whose last reply wasn't stored. Since the server sends each change only once, they ask
   * for all data the next time.
   */
  private readonly flatDataDue = this.backend.table<readonly string[]>('calcFlatDataDue.json');
  /** The last request for calculators' data, after which the next one begins. */
  private asked: Promise<readonly FlatDataRecord[]> = Promise.resolve([]);
  private topics: { readonly domainID: string; readonly list: readonly CalcTopic[] } | undefined;

  /** The tenant's tree of topics. `isFresh` loads it anew, since topics may have been added. */
  async getTopicJSON(domainID: number | string, isFresh = false): Promise<readonly CalcTopic[]> {
    const known = this.topics;
    if (!isFresh && known?.domainID === String(domainID)) return known.list;
    const reply = await this.askOrRead<readonly CalcTopic[]>(
      this.api.post(classroomTrainingModuleKeys.topicListDetails, { domainID }),
      'calcTopicListDetails.json',
    );
    const list = listOf(reply);
    if (list.length > 0) this.topics = { domainID: String(domainID), list };
    this.pictures.keep(list);
    return list;
  }

  /**
   * The data of a calculator: on phones what is stored and has changed, in browsers what the server
   * sends.
   */
  async getFlatData(domainID: number | string, calCode = ''): Promise<readonly FlatDataRecord[]> {
    if (!this.device.isPhone) return this.askFlatData(domainID, calCode, false);
    const sync = () => this.syncFlatData(domainID, calCode);
    if (!this.device.isOnline()) return sync();
    // The server sends a change only once, so it must be stored before the next request.
    return (this.asked = this.asked.then(sync, sync));
  }

  /**
   * Loads changed data, and returns the phone's file with them. `isCache` asks for all calculators.
   */
  async getFlatDataSynchronization(
    file: FlatDataFile,
    calCode: string,
    domainID: number | string,
    userID: string,
    isCache: boolean,
  ): Promise<FlatDataFile> {
    const received = await this.askFlatData(domainID, calCode, isCache);
    const owner = { UserAccountID: userID, Ref_Domain_ID: String(domainID) };
    const merge = (now: FlatDataFile) => mergeRecords(now, received, owner);
    try {
      const isNew = received.length > 0 || file.length === 0;
      const merged = isNew ? await this.flatData.change([], merge) : file;
      await this.noteDue(`${domainID}/${userID}`, false);
      return merged;
    } catch {
      return merge(file); // the phone may have no room left
    }
  }

  private noteDue(owner: string, isDue: boolean): Promise<readonly string[]> {
    return this.flatDataDue.change([], (all) => [
      ...all.filter((one) => one !== owner),
      ...(isDue ? [owner] : []),
    ]);
  }

  /** All combinations of a calculator. Fails if its data lack one of the columns. */
  async rowsOf(
    domainID: number | string,
    code: string,
    columns: readonly string[] = [],
  ): Promise<readonly FlatDataRow[]> {
    const records = await this.getFlatData(domainID, code);
    const [found] = BomCalHelper.getFlatData(
      records.filter(({ CalCode }) => codeOf(CalCode) === code),
    );
    const rows = found?.data ?? [];
    BomCalHelper.getUniqueArrayData(rows, columns);
    return rows;
  }

  /** The materials for doors, as JSON text. */
  getDoorMaterialValue(domainID: number | string): Promise<string | null> {
    const path = queryText(BOM.GetDoorMaterialValue, { Ref_Domain_ID: domainID });
    return this.askOrRead(this.api.get(path), 'doorMaterialValue.json');
  }

  async getWishList(
    domainID: number | string,
    userID: number | string,
  ): Promise<readonly WishListArticle[]> {
    const list = await this.loadWishList(domainID, userID);
    this.count.set(list.length);
    return list;
  }

  /** Hides entries of the wish list until their deletion can be sent. */
  async deleteOfflineWishList(
    domainID: number | string,
    userID: number | string,
    ids: readonly string[],
  ): Promise<'sucess'> {
    const owner = { Ref_Domain_ID: String(domainID), Ref_User_ID: String(userID) };
    await this.wishList.change([], (entries) => markDeleted(entries, ids, owner));
    return 'sucess';
  }

  /** Downloads a spreadsheet to the phone. Resolves with its path, or "Failed". */
  downloadWishlistExcel(address: string, folder: string): Promise<string> {
    return this.files.downloadExcleFileInExrenal(address, folder);
  }

  private async loadWishList(
    domainID: number | string,
    userID: number | string,
  ): Promise<readonly WishListArticle[]> {
    const query = { Ref_Domain_ID: domainID, Ref_User_ID: userID };
    const request = this.api.get<readonly WishListArticle[]>(queryText(BOM.GetWishList, query));
    if (!this.device.isPhone) return listOf(await ask(request));
    const owner = { Ref_Domain_ID: String(domainID), Ref_User_ID: String(userID) };
    if (this.device.isOnline()) {
      const received = listOf(await ask(request));
      const keep = (before: readonly KeptArticle[]) => keepList(before, received, owner);
      // If the phone has no room left, the list that has arrived still shows.
      return shownTo(owner, await this.wishList.change([], keep).catch(() => keep([])));
    }
    const kept = await this.wishList.read().catch(() => null);
    if (!kept) throw this.withoutNetwork();
    return shownTo(owner, kept);
  }

  private async syncFlatData(
    domainID: number | string,
    calCode: string,
  ): Promise<readonly FlatDataRecord[]> {
    const userID = this.userID();
    const isOwn = isOf({ UserAccountID: userID, Ref_Domain_ID: String(domainID) });
    const own = (file: FlatDataFile) => (file[0] ?? []).filter(isOwn);
    const kept = await this.flatData.read().catch(() => null);
    if (!kept && !this.device.isOnline()) throw this.withoutNetwork();
    let file = kept ?? [];
    if (this.device.isOnline()) {
      const owner = `${domainID}/${userID}`;
      const due = await this.flatDataDue.read().catch(() => null);
      const isNoted = await this.noteDue(owner, true).then(
        () => true,
        () => false,
      );
      const isCache = own(file).length === 0 || !isNoted || Boolean(due?.includes(owner));
      file = await this.getFlatDataSynchronization(file, calCode, domainID, userID, isCache);
    }
    const found = own(file).filter((record) => record.CalCode === calCode);
    if (found.length === 0 && kept) throw new Error(`The phone has no data of "${calCode}"`);
    return found;
  }

  private async askFlatData(
    domainID: number | string,
    calCode: string,
    isCache: boolean,
  ): Promise<readonly FlatDataRecord[]> {
    const isMobile = this.device.isPhone;
    const query = {
      Ref_Domain_ID: domainID,
      Ref_User_ID: this.userID(),
      calCode,
      isMobile,
      isCache,
    };
    const reply = await ask(this.api.get<unknown>(queryText(BOM.GetFlatData, query)));
    return listOf(parsed(reply) as readonly FlatDataRecord[] | null);
  }

  /** The server's reply, which phones store for times without a network. */
  private async askOrRead<Reply>(request: Observable<Reply>, file: string): Promise<Reply | null> {
    const table = this.backend.table<Reply | null>(file);
    if (!this.device.isPhone || this.device.isOnline()) {
      const reply = await ask(request);
      if (this.device.isPhone) await table.write(reply).catch(() => undefined);
      return reply;
    }
    const kept = await table.read().catch(() => null);
    if (kept === null) throw this.withoutNetwork();
    return kept;
  }

  private withoutNetwork(): Error {
    void this.modal.error('Please check Internet connection');
    return new Error('Neither a network nor a copy on the phone');
  }

  private userID(): string {
    return this.session.text(enAppSession.UserAccountID);
  }
}
