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

/** An article that the user wants to order or ask about. */
export interface ChosenArticle extends ArticleSource {
  readonly quantity: string;
}

export interface OrderOutcome {
  readonly taken: readonly string[];
  /** Articles that the shop doesn't have. */
  readonly missing: readonly string[];
  /** Articles for which no readable reply came. */
  readonly failed: readonly string[];
  /** Whether the order waits on the phone for a network. */
  readonly waits: boolean;
}

/** How many articles a request takes, since they stand in its address. */
const most = 50;

/** Orders articles at the maker's web shop. */
@Service()
export class CartOrder {
  private readonly build = inject(Build);
  private readonly calculators = inject(BomCalService);
  private readonly common = inject(CommonService);
  private readonly device = inject(Device);
  private readonly session = inject(AppSessionObject);

  /** Orders articles. `path` is that of their calculator; undefined if they come from several. */
  async place(articles: readonly ChosenArticle[], path?: string): Promise<OrderOutcome> {
    const waits = this.device.isPhone && !this.device.isOnline();
    const outcome = { taken: [] as string[], missing: [] as string[], failed: [] as string[] };
    for (let at = 0; at < articles.length; at += most) {
      const some = articles.slice(at, at + most);
      if (waits) {
        await this.keep(some, path);
        continue;
      }
      // If one request fails, the user still sees what the others have ordered.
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

  /** The shop's address, which must be complete, since the server calls it. */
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
