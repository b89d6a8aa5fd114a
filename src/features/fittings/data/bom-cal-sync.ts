import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { BaseService } from '#core/base.service';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { DeviceError } from '#core/device/device';
import { LocalBackendService } from '#core/local-backend.service';
import { ModalService } from '#core/modal.service';
import { BOM } from '#protocol/fittings/paths';
import type { WishListAddRecord } from '#protocol/fittings/records';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { BomCalService } from './bom-cal.service';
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
  /** What the shop receives. */
  readonly param: string;
  readonly articleNos: string;
  /** The path of the calculator; articles of several have their `optionalData`. */
  readonly CalCode?: string;
  readonly optionalData?: readonly ArticleSource[];
  readonly user: string;
  readonly thirdPartyUrl: string;
  readonly Platform: string;
}

interface CalculatorUsageEntry {
  readonly Ref_Domain_ID: number | string;
  readonly Ref_User_ID: number | string;
  readonly calCode: string;
  readonly userTypeData: string;
  readonly Platform: string;
}

/** What the calculators did without a network waits here, and goes out once there is one. */
@Service()
export class BomCalSync extends BaseService {
  private readonly backend = inject(LocalBackendService);
  private readonly calculators = inject(BomCalService);
  private readonly common = inject(CommonService);
  private readonly device = inject(Device);
  private readonly modal = inject(ModalService);
  private readonly session = inject(AppSessionObject);

  private readonly wishList = this.backend.table<readonly KeptArticle[]>('offlineWishList.json');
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
  private readonly usages = new OfflineQueue<CalculatorUsageEntry>(
    this.backend.table<readonly Queued<CalculatorUsageEntry>[]>('calculatorUsagesByUser.json'),
  );
  private running: Promise<void> | undefined;

  async storedOfflineWishList(record: WishListAddRecord): Promise<'sucess'> {
    if (!(await this.additions.add(record))) void this.modal.error('Aleady added in offline');
    return 'sucess';
  }

  async offlineAddtoCard(entry: OfflineCartEntry): Promise<'sucess'> {
    if (!(await this.carts.add(entry))) void this.modal.error('Already added in offline');
    return 'sucess';
  }

  /** Tells that somebody has opened a calculator, or keeps it until that can be told. */
  async calculatorUsageByUser(
    domainID: number | string,
    userID: number | string,
    calCode: string,
    userTypeData: string,
    Platform: string,
  ): Promise<void> {
    const entry = { Ref_Domain_ID: domainID, Ref_User_ID: userID, calCode, userTypeData, Platform };
    if (this.device.isPhone && !this.device.isOnline()) await this.usages.add(entry);
    else await firstValueFrom(this.tellUsage(entry));
  }

  /** Sends all that waits, in this order. Whoever asks meanwhile waits for the same pass. */
  syncBomCaldatatoServer(): Promise<void> {
    this.running ??= this.sendAll().finally(() => (this.running = undefined));
    return this.running;
  }

  private async sendAll(): Promise<void> {
    const steps = [
      () => this.syncdeleteOfflineWishList(),
      () => this.additions.send((record) => firstValueFrom(this.calculators.addWishList(record))),
      () => this.carts.send((entry) => this.order(entry)),
      () => this.usages.send((entry) => firstValueFrom(this.tellUsage(entry))),
    ];
    for (const send of steps) {
      await send().catch((error: unknown) => console.error(error)); // it waits for the next visit
    }
  }

  /** Only the user's own: nobody else may delete from his list. */
  private async syncdeleteOfflineWishList(): Promise<void> {
    const owner = {
      Ref_Domain_ID: this.session.text(enAppSession.domainID),
      Ref_User_ID: this.session.text(enAppSession.UserAccountID),
    };
    const entries = await this.wishList.read().catch((error: unknown) => {
      if (error instanceof DeviceError && error.code === 'missing') return [];
      throw error;
    });
    const ids = deletedBy(owner, entries ?? []);
    if (ids.length === 0) return;
    const { Ref_Domain_ID, Ref_User_ID } = owner;
    const reply = await this.calculators.deleteWishList(Ref_Domain_ID, Ref_User_ID, ids.join());
    if (Number(reply) !== 1) return;
    await this.wishList.change([], (now) => withoutSent(now, ids, owner));
  }

  private async order({ param, thirdPartyUrl, ...entry }: OfflineCartEntry): Promise<void> {
    const reply = await firstValueFrom(this.calculators.addCart(param, thirdPartyUrl));
    // The order is out, whatever becomes of the report; it must not go out again.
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
    const articles = rows.map(({ ArticleNumber }) => ArticleNumber);
    const calculator = CalCode ? lastTopic(CalCode) : getCalCode(optionalData, articles);
    const told = this.calculators.articlesNotAvailableInPS(
      this.session.text(enAppSession.domainID),
      user,
      articles.join(),
      rows.map(({ Status }) => Status).join(),
      calculator,
      this.common.devicePlatform,
    );
    await firstValueFrom(told);
  }

  private tellUsage({
    userTypeData: UserType,
    ...entry
  }: CalculatorUsageEntry): Observable<unknown> {
    const { Ref_Domain_ID, Ref_User_ID, calCode, Platform } = entry;
    const query = { Ref_Domain_ID, Ref_User_ID, calCode, UserType, Platform };
    return this.api.get(queryText(BOM.CalculatorUsageByUser, query));
  }
}
