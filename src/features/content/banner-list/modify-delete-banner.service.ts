import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { type BannerFlag, bannerModule, type BannerRow } from '#protocol/content/paths';
import { queryText } from '#protocol/query-text';

/** Requests for the list of banners, and actions on them. */
@Service()
export class ModifyDeleteBannerService extends BaseService {
  getBannerList(DomainID: number): Observable<BannerRow[]> {
    const query = queryText(bannerModule.bannerList, { DomainID });
    return this.api.get(query);
  }

  /** Acts on banners. The reply is a list that begins with a message. */
  modifyStatusDeleteBanner(ids: readonly number[], domainID: number, Flag: BannerFlag) {
    const query = { bannerID: ids.join(), Ref_Domain_ID: domainID, Flag };
    return this.api.post(queryText(bannerModule.modifyBanner, query), '');
  }
}
