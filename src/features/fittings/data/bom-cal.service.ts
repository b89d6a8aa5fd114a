import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { BaseService } from '#core/base.service';
import { Device } from '#core/device/device';
import { FileManagerService } from '#core/file-manager.service';
import { LocalBackendService } from '#core/local-backend.service';
import { ModalService } from '#core/modal.service';
import { withoutNulls } from '#core/without-nulls';
import { WishListCount } from '#data/fittings/wish-list-count';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { BOM } from '#protocol/fittings/paths';
import type {
  ArticleEnquiry,
  CalcTopic,
  DesignCenter,
  DrawerMat,
  FlatDataRecord,
  WishListAddRecord,
  WishListArticle,
} from '#protocol/fittings/records';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { BomCalHelper, codeOf, type FlatDataRow } from './bom-cal-helper';
import { type FlatDataFile, isOf, mergeRecords } from './flat-data-cache';
import { type KeptArticle, keepList, markDeleted, shownTo } from './kept-wish-list';
import { type CartReply } from './shop-reply';
import { TopicPictures } from './topic-pictures';

/**
 * What the calculators ask and tell. A browser always asks the server; a phone also keeps what it
 * was told, and answers with that while there is no network.
 */
@Service()
export class BomCalService extends BaseService {
  private readonly backend = inject(LocalBackendService);
  private readonly count = inject(WishListCount);
  private readonly device = inject(Device);
  private readonly files = inject(FileManagerService);
  private readonly modal = inject(ModalService);
  private readonly pictures = inject(TopicPictures);
  private readonly session = inject(AppSessionObject);

  private readonly flatData = this.backend.table<FlatDataFile>('calcFlatData.json');
  private readonly wishList = this.backend.table<readonly KeptArticle[]>('offlineWishList.json');
  /** The last time that this phone asked for flat data. */
  private asked: Promise<readonly FlatDataRecord[]> = Promise.resolve([]);
  private topics: { readonly domainID: string; readonly list: readonly CalcTopic[] } | undefined;

  /** The tenant's tree of topics; `isFresh` asks for it anew, since topics may have been added. */
  async getTopicJSON(domainID: number | string, isFresh = false): Promise<readonly CalcTopic[]> {
    const known = this.topics;
    if (!isFresh && known?.domainID === String(domainID)) return known.list;
    const reply = await this.askOrRead<readonly CalcTopic[] | null>(
      this.api.post(classroomTrainingModuleKeys.topicListDetails, { domainID }),
      'calcTopicListDetails.json',
    );
    const list = listOf(reply);
    if (list.length > 0) this.topics = { domainID: String(domainID), list };
    this.pictures.keep(list);
    return list;
  }

  /** The data of one calculator, as far as the phone has it; in a browser all that the server sends. */
  async getFlatData(domainID: number | string, calCode = ''): Promise<readonly FlatDataRecord[]> {
    if (!this.device.isPhone) return this.askFlatData(domainID, calCode, false);
    const sync = () => this.syncFlatData(domainID, calCode);
    if (!this.device.isOnline()) return sync();
    // The server tells a change only once, so the file must have it before anybody asks again.
    return (this.asked = this.asked.then(sync, sync));
  }

  /** All combinations of one calculator. Fails when its data lacks one of the columns. */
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

  /** The materials of doors, as JSON text. */
  getDoorMaterialValue(domainID: number | string): Promise<string> {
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

  addWishList(record: WishListAddRecord): Observable<unknown> {
    return this.api.post(BOM.AddWishList, record);
  }

  /** 1 when the entries are gone; their ids are joined by ",". */
  async deleteWishList(
    domainID: number | string,
    userID: number | string,
    ids: string,
  ): Promise<unknown> {
    const values = { Ref_Domain_ID: domainID, Ref_User_ID: userID, Ref_WishList_ID: ids };
    return parsed(await firstValueFrom(this.api.get(queryText(BOM.DeleteWishList, values))));
  }

  /** Hides the entries until the server can be told. */
  async deleteOfflineWishList(
    domainID: number | string,
    userID: number | string,
    ids: readonly string[],
  ): Promise<'sucess'> {
    const owner = { Ref_Domain_ID: String(domainID), Ref_User_ID: String(userID) };
    await this.wishList.change([], (entries) => markDeleted(entries, ids, owner));
    return 'sucess';
  }

  /** A status, "#", and where the spreadsheet lies on the server; it goes out by mail or download. */
  sendWishListMailToSupport(
    domainID: number | string,
    userID: number | string,
    isDownload: boolean,
    articleNo = '',
  ): Promise<string> {
    const values = { Ref_Domain_ID: domainID, Ref_User_ID: userID, isDownload, articleNo };
    return firstValueFrom(this.api.get<string>(queryText(BOM.SendWishListMailToSupport, values)));
  }

  /** The phone's copy of a spreadsheet; "Failed" without one. */
  downloadWishlistExcel(address: string, folder: string): Promise<string> {
    return this.files.downloadExcleFileInExrenal(address, folder);
  }

  /** The server hands the order on to the web shop. */
  addCart(param: string, serviceURL: string): Observable<CartReply | null> {
    return this.api.get(queryText(BOM.AddCart, { param, serviceURL }));
  }

  /** Tells which articles the shop took and which it doesn't have. */
  articlesNotAvailableInPS(
    domainID: number | string,
    userID: number | string,
    ArticlesNo: string,
    ArticlesDes: string,
    CalName = '',
    Platform = '',
  ): Observable<unknown> {
    const values = { ArticlesNo, ArticlesDes, CalName, Platform };
    const query = { Ref_Domain_ID: domainID, Ref_User_ID: userID, ...values };
    return this.api.get(queryText(BOM.ArticlesNotAvailableInPS, query));
  }

  sendEnquiry(enquiry: ArticleEnquiry): Observable<unknown> {
    return this.api.post(BOM.SendMailEnquiry, enquiry);
  }

  GetDesignCenterList(domainID: number | string): Observable<readonly DesignCenter[]> {
    return this.api.get(queryText(BOM.GetDesignCenterList, { Ref_Domain_ID: domainID }));
  }

  /** The mats that drawers can have. */
  GetDrawerMat(
    domainID: number | string,
    userID: number | string,
  ): Promise<{ readonly Table?: readonly DrawerMat[] } | null> {
    const query = { Ref_Domain_ID: domainID, Ref_User_ID: userID };
    return firstValueFrom(this.api.get(queryText(BOM.GetDrawerMat, query)));
  }

  private async loadWishList(
    domainID: number | string,
    userID: number | string,
  ): Promise<readonly WishListArticle[]> {
    const query = { Ref_Domain_ID: domainID, Ref_User_ID: userID };
    const ask = async () =>
      listOf(
        await firstValueFrom(
          this.api.get<readonly WishListArticle[] | null>(queryText(BOM.GetWishList, query)),
        ),
      );
    if (!this.device.isPhone) return ask();
    const owner = { Ref_Domain_ID: String(domainID), Ref_User_ID: String(userID) };
    if (this.device.isOnline()) {
      const received = await ask();
      const keep = (before: readonly KeptArticle[]) => keepList(before, received, owner);
      // A full phone still shows what has arrived.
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
    const owner = { UserAccountID: this.userID(), Ref_Domain_ID: String(domainID) };
    const kept = await this.flatData.read().catch(() => null);
    const own = (file: FlatDataFile) => (file[0] ?? []).filter(isOf(owner));
    if (!kept && !this.device.isOnline()) throw this.withoutNetwork();
    let file = kept ?? [];
    if (this.device.isOnline()) {
      const received = await this.askFlatData(domainID, calCode, own(file).length === 0);
      if (received.length > 0 || !kept) {
        const merge = (now: FlatDataFile) => mergeRecords(now, received, owner);
        file = await this.flatData.change([], merge).catch(() => merge(file)); // a phone may be full
      }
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
    const reply = await firstValueFrom(this.api.get<unknown>(queryText(BOM.GetFlatData, query)));
    return listOf(parsed(reply) as readonly FlatDataRecord[] | null);
  }

  /** The server's answer, which a phone keeps for the time without a network. */
  private async askOrRead<Reply>(request: Observable<Reply>, file: string): Promise<Reply> {
    const table = this.backend.table<Reply>(file);
    if (!this.device.isPhone || this.device.isOnline()) {
      const reply = await firstValueFrom(request);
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

/** Some replies are JSON within JSON; an empty text says nothing. */
export function parsed(reply: unknown): unknown {
  return typeof reply === 'string' ? withoutNulls(JSON.parse(reply.trim() || 'null')) : reply;
}
