import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Build } from '#core/build';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { BomCalService } from '../data/bom-cal.service';
import { type ArticleSource, getCalCode, lastTopic, readShopReply } from '../data/shop-reply';

/** An article to order or to ask about. */
export interface ChosenArticle extends ArticleSource {
  readonly quantity: string;
}

export interface OrderOutcome {
  readonly taken: readonly string[];
  /** What the shop doesn't have. */
  readonly missing: readonly string[];
  /** What it has given no readable answer to. */
  readonly failed: readonly string[];
  /** Whether the order waits on the phone. */
  readonly waits: boolean;
}

/** The order goes into an address, which has an end. */
const most = 50;

/** Puts articles into the cart of the maker's web shop. */
@Service()
export class CartOrder {
  private readonly build = inject(Build);
  private readonly calculators = inject(BomCalService);
  private readonly common = inject(CommonService);
  private readonly device = inject(Device);
  private readonly session = inject(AppSessionObject);

  /** `path` is that of the calculator; articles of several have none. */
  async place(articles: readonly ChosenArticle[], path?: string): Promise<OrderOutcome> {
    const waits = this.device.isPhone && !this.device.isOnline();
    const outcome = { taken: [] as string[], missing: [] as string[], failed: [] as string[] };
    for (let at = 0; at < articles.length; at += most) {
      const some = articles.slice(at, at + most);
      if (waits) {
        await this.keep(some, path);
        continue;
      }
      // One answer that fails must not hide what the others have ordered.
      const rows = await this.send(some, path).catch(() => undefined);
      if (!rows) outcome.failed.push(...some.map(({ ArticleNo }) => ArticleNo));
      for (const { ArticleNumber, Status } of rows ?? []) {
        outcome[isOn(Status) ? 'taken' : 'missing'].push(ArticleNumber);
      }
    }
    return { ...outcome, waits };
  }

  private async send(articles: readonly ChosenArticle[], path?: string) {
    const relayed = this.calculators.addCart(parametersOf(articles), this.shopUrl());
    const rows = readShopReply(await firstValueFrom(relayed));
    if (!rows) return undefined;
    const numbers = rows.map(({ ArticleNumber }) => ArticleNumber);
    this.calculators
      .articlesNotAvailableInPS(
        this.session.text(enAppSession.domainID),
        this.session.text(enAppSession.UserAccountID),
        numbers.join(),
        rows.map(({ Status }) => Status).join(),
        path ? lastTopic(path) : getCalCode(articles, numbers),
        this.common.devicePlatform,
      )
      .subscribe({ error: (error: unknown) => console.error(error) });
    return rows;
  }

  private keep(articles: readonly ChosenArticle[], path?: string): Promise<unknown> {
    const sources = articles.map(({ ArticleNo, CalName }) => ({ ArticleNo, CalName }));
    return this.calculators.offlineAddtoCard({
      param: parametersOf(articles),
      articleNos: articles.map(({ ArticleNo }) => ArticleNo).join(),
      ...(path ? { CalCode: path } : { optionalData: sources }),
      user: this.session.text(enAppSession.UserAccountID),
      thirdPartyUrl: this.shopUrl(),
      Platform: this.common.devicePlatform,
    });
  }

  /** As the server can reach it. */
  private shopUrl(): string {
    const home = this.session.text(enAppSession.domainUrl) || location.origin;
    return new URL(this.build.articleShopUrl, home).href;
  }
}

function parametersOf(articles: readonly ChosenArticle[]): string {
  return JSON.stringify([
    { ParamName: 'ArticleNo', ParamValue: articles.map(({ ArticleNo }) => ArticleNo).join() },
    { ParamName: 'Quantity', ParamValue: articles.map(({ quantity }) => quantity).join() },
  ]);
}
