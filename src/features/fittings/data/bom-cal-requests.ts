import { firstValueFrom, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { withoutNulls } from '#core/without-nulls';
import { BOM } from '#protocol/fittings/paths';
import type {
  ArticleEnquiry,
  DesignCenter,
  DrawerMat,
  WishListAddRecord,
} from '#protocol/fittings/records';
import { queryText } from '#protocol/query-text';
import type { CartReply } from './shop-reply';

/** Requests of the calculators whose replies aren't stored. */
export abstract class BomCalRequests extends BaseService {
  addWishList(record: WishListAddRecord): Observable<unknown> {
    return this.api.post(BOM.AddWishList, record);
  }

  /** Deletes entries, whose ids are joined by ",". The reply is 1 after a success. */
  async deleteWishList(
    domainID: number | string,
    userID: number | string,
    ids: string,
  ): Promise<unknown> {
    const values = { Ref_Domain_ID: domainID, Ref_User_ID: userID, Ref_WishList_ID: ids };
    return parsed(await firstValueFrom(this.api.get(queryText(BOM.DeleteWishList, values))));
  }

  /**
   * Makes a spreadsheet of the wish list, and mails it if asked to. The reply is a status, "#", and
   * its place at the server.
   */
  sendWishListMailToSupport(
    domainID: number | string,
    userID: number | string,
    isDownload: boolean,
    articleNo = '',
  ): Promise<string> {
    const values = { Ref_Domain_ID: domainID, Ref_User_ID: userID, isDownload, articleNo };
    return firstValueFrom(this.api.get<string>(queryText(BOM.SendWishListMailToSupport, values)));
  }

  /** Orders articles. The server passes the order on to the web shop. */
  addCart(param: string, serviceURL: string): Observable<CartReply | null> {
    return this.api.get(queryText(BOM.AddCart, { param, serviceURL }));
  }

  /** Reports which articles the shop has accepted, and which it doesn't have. */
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

  /** The mats for drawers. */
  GetDrawerMat(
    domainID: number | string,
    userID: number | string,
  ): Promise<{ readonly Table?: readonly DrawerMat[] } | null> {
    const query = { Ref_Domain_ID: domainID, Ref_User_ID: userID };
    return firstValueFrom(this.api.get(queryText(BOM.GetDrawerMat, query)));
  }
}

/** Reads a reply that may be JSON within JSON; null for an empty one. */
export function parsed(reply: unknown): unknown {
  return typeof reply === 'string' ? withoutNulls(JSON.parse(reply.trim() || 'null')) : reply;
}
