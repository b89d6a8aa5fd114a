/*
 * Phones without a network store wish list additions, orders and calculator usage here in three
 * queues on the device, each with its own file. Wish list deletions have no queue: they are marks
 * in the phone's copy of the list, which the subclass sets and this code reads. One sync pass
 * works through the deletions and then the queues, one kind after another, while the entries
 * within a queue go out together. An entry leaves its queue only after its delivery has resolved,
 * so whatever fails waits for a later pass.
 */
import { inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { DeviceError } from '#core/device/device';
import { LocalBackendService } from '#core/local-backend.service';
import { ModalService } from '#core/modal.service';
import { BOM } from '#protocol/fittings/paths';
import type { WishListAddRecord } from '#protocol/fittings/records';
import { isOn } from '#protocol/is-on';
import { queryText } from '#protocol/query-text';
import { checkTaken } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { BomCalRequests } from './bom-cal-requests';
import { deletedBy, type KeptArticle, withoutSent } from './kept-wish-list';
import { OfflineQueue, type Queued } from './offline-queue';
import {
  type ArticleSource,
  type CartReply,
  getCalCode,
  lastTopic,
  readShopReply,
} from './shop-reply';

export interface OfflineCartEntry {
  /** The order as the shop wants it. */
  readonly param: string;
  /**
   * Together with `user`, this text decides whether an order waits already. It is compared as a
   * whole, so the same articles in another sequence count as a different order.
   */
  readonly articleNos: string;
  /** The calculator's topic path. If the articles come from several, `optionalData` has them. */
  readonly CalCode?: string;
  /**
   * Read only when `CalCode` is empty or absent, to find the calculator from the articles in the
   * shop's reply.
   */
  readonly optionalData?: readonly ArticleSource[];
  readonly user: string;
  readonly thirdPartyUrl: string;
  readonly Platform: string;
}

interface CalculatorUsageEntry {
  readonly Ref_Domain_ID: number | string;
  readonly Ref_User_ID: number | string;
  readonly calCode: string;
  /**
   * Goes to the server under the name `UserType`.
   */
  readonly userTypeData: string;
  readonly Platform: string;
}

/** Keeps what the user has done in the calculators without a network, and sends it later. */
export abstract class BomCalSync extends BomCalRequests {
  protected readonly backend = inject(LocalBackendService);
  private readonly common = inject(CommonService);
  protected readonly device = inject(Device);
  protected readonly modal = inject(ModalService);
  protected readonly session = inject(AppSessionObject);

  protected readonly wishList = this.backend.table<readonly KeptArticle[]>('offlineWishList.json');
  /**
   * Ids may be numbers or strings, so they are compared as text: user 7 and user "7" are the same.
   * The article data must match exactly.
   */
  private readonly additions = new OfflineQueue<WishListAddRecord>(
    this.backend.table<readonly Queued<WishListAddRecord>[]>('storeOfflineWishList.json'),
    (a, b) =>
      a.ArticleData === b.ArticleData &&
      a.ChildArticleData === b.ChildArticleData &&
      String(a.UserID) === String(b.UserID) &&
      String(a.DomainID) === String(b.DomainID),
  );
  private readonly carts = new OfflineQueue<OfflineCartEntry>(
    this.backend.table<readonly Queued<OfflineCartEntry>[]>('storedOfflineAddtoCard.json'),
    (a, b) => a.articleNos === b.articleNos && a.user === b.user,
  );
  /**
   * Has no comparison, so the queue's default applies and repeated usages are all kept.
   */
  private readonly usages = new OfflineQueue<CalculatorUsageEntry>(
    this.backend.table<readonly Queued<CalculatorUsageEntry>[]>('calculatorUsagesByUser.json'),
  );
  /**
   * The pass under way, or undefined between passes.
   */
  private running: Promise<'sucess'> | undefined;

  /**
   * Resolves with the same word for a duplicate, so callers can't tell it from a new entry; only
   * the message shows it. A failure to store the entry rejects.
   */
  async storedOfflineWishList(record: WishListAddRecord): Promise<'sucess'> {
    if (!(await this.additions.add(record))) void this.modal.error('Aleady added in offline');
    return 'sucess';
  }

  async offlineAddtoCard(entry: OfflineCartEntry): Promise<'sucess'> {
    if (!(await this.carts.add(entry))) void this.modal.error('Already added in offline');
    return 'sucess';
  }

  /** Reports that somebody has opened a calculator, or keeps that until there is a network. */
  async calculatorUsageByUser(
    domainID: number | string,
    userID: number | string,
    calCode: string,
    userTypeData: string,
    Platform: string,
  ): Promise<void> {
    // Only a phone that is offline queues the report. If a direct request fails, the error goes to
    // the caller and nothing is kept.
    if (this.device.isPhone && !this.device.isOnline()) {
      await this.storeOfflinecalCulatorUsagesByUser(
        domainID,
        userID,
        calCode,
        userTypeData,
        Platform,
      );
      return;
    }
    const entry = { Ref_Domain_ID: domainID, Ref_User_ID: userID, calCode, userTypeData, Platform };
    await firstValueFrom(this.tellUsage(entry));
  }

  /** Keeps such a report. Each one counts, also of the same calculator. */
  async storeOfflinecalCulatorUsagesByUser(
    domainID: number | string,
    userID: number | string,
    calCode: string,
    userTypeData: string,
    Platform: string,
  ): Promise<'sucess'> {
    const owner = { Ref_Domain_ID: domainID, Ref_User_ID: userID };
    await this.usages.add({ ...owner, calCode, userTypeData, Platform });
    return 'sucess';
  }

  /**
   * Sends everything that waits. Further calls meanwhile share the result. It fails only if the
   * last step does; other failures are tried again at the next visit.
   */
  syncBomCaldatatoServer(): Promise<'sucess'> {
    // Two passes at once could read the same entry before either has removed it, and send it
    // twice. The field is cleared after a failure too, or every later call would get the old
    // rejection.
    this.running ??= this.sendAll().finally(() => (this.running = undefined));
    return this.running;
  }

  private async sendAll(): Promise<'sucess'> {
    const log = (error: unknown) => console.error(error);
    // Each of these steps catches its own error, so that a failure doesn't keep the next ones from
    // running.
    await this.syncdeleteOfflineWishList().catch(log);
    await this.sycnWishlistoServer().catch(log);
    await this.sycnAddtoCardtoServer().catch(log);
    await this.sycncalculatorUsageByUser();
    return 'sucess';
  }

  sycnWishlistoServer(): Promise<void> {
    // If `checkTaken` throws, the delivery counts as failed and the record stays queued, even
    // though a reply has arrived.
    return this.additions.send(async (record) =>
      checkTaken(await firstValueFrom(this.addWishList(record))),
    );
  }

  sycnAddtoCardtoServer(): Promise<void> {
    return this.carts.send((entry) => this.order(entry));
  }

  sycncalculatorUsageByUser(): Promise<void> {
    return this.usages.send((entry) => firstValueFrom(this.tellUsage(entry)));
  }

  /**
   * Sends deletions from the wish list. Only the signed-in user's own: nobody may delete for
   * another.
   */
  async syncdeleteOfflineWishList(): Promise<void> {
    const owner = {
      Ref_Domain_ID: this.session.text(enAppSession.domainID),
      Ref_User_ID: this.session.text(enAppSession.UserAccountID),
    };
    // A missing file just means that no list was stored yet. Other read errors are passed on, so
    // they aren't mistaken for an empty list.
    const entries = await this.wishList.read().catch((error: unknown) => {
      if (error instanceof DeviceError && error.code === 'missing') return [];
      throw error;
    });
    const ids = deletedBy(owner, entries ?? []);
    if (ids.length === 0) return;
    const { Ref_Domain_ID, Ref_User_ID } = owner;
    const reply = await this.deleteWishList(Ref_Domain_ID, Ref_User_ID, ids.join());
    // Without a confirmation the marks stay, and the same ids are sent again in the next pass.
    if (!isOn(reply)) return;
    // Works on the list as it is now, not as it was read above. If 4 and 9 were sent and 12 was
    // marked meanwhile, 12 keeps its mark for the next pass.
    await this.wishList.change([], (now) => withoutSent(now, ids, owner));
  }

  /**
   * Rejects only if the order request itself fails, which leaves the entry in the queue.
   */
  private async order({ param, thirdPartyUrl, ...entry }: OfflineCartEntry): Promise<void> {
    const reply = await firstValueFrom(this.addCart(param, thirdPartyUrl));
    // The order was sent, so a failed report mustn't send it again.
    await this.report(reply, entry).catch((error: unknown) => console.error(error));
  }

  private async report(
    reply: CartReply | null,
    {
      CalCode,
      optionalData = [],
      user,
    }: Pick<OfflineCartEntry, 'CalCode' | 'optionalData' | 'user'>,
  ): Promise<void> {
    const rows = readShopReply(reply);
    if (!rows) return;
    // Articles and statuses are joined from the same rows in the same order, so the second status
    // belongs to the second article.
    const articles = rows.map(({ ArticleNumber }) => ArticleNumber);
    const calculator = CalCode ? lastTopic(CalCode) : getCalCode(optionalData, articles);
    const told = this.articlesNotAvailableInPS(
      this.session.text(enAppSession.domainID),
      user,
      articles.join(),
      rows.map(({ Status }) => Status).join(),
      calculator,
      this.common.devicePlatform,
    );
    await firstValueFrom(told);
  }

  /**
   * Shared by direct and queued reports, so both send the same query.
   */
  private tellUsage({
    userTypeData: UserType,
    ...entry
  }: CalculatorUsageEntry): Observable<unknown> {
    const { Ref_Domain_ID, Ref_User_ID, calCode, Platform } = entry;
    const query = { Ref_Domain_ID, Ref_User_ID, calCode, UserType, Platform };
    return this.api.get(queryText(BOM.CalculatorUsageByUser, query));
  }
}
