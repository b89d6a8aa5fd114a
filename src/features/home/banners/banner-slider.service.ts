/*
 * Asks for a domain's banners in one language with a single GET. The reply may be null and is
 * passed on like that, so the caller has to make an empty list of it.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';

/** Requests for the tenant's active banners. */
@Service()
export class BannerSliderService extends BaseService {
  getSlider(domainID: string | number, languageID: number): Observable<HomeBannerRow[] | null> {
    const query = { DomainID: domainID, language_id: languageID };
    return this.api.get(queryText(widgetsModuleKeys.bannerDetails, query));
  }
}
