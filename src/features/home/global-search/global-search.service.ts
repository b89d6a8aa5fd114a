import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { GlobalSearchModuleKeys } from '#protocol/home/paths';
import type { GlobalSearchReply } from '#protocol/home/search';
import { queryText } from '#protocol/query-text';

type Id = number | string;

/** Requests of the search on the home page. */
@Service()
export class GlobalSearchService extends BaseService {
  /** Searches for a word in Base64. The server wants that text as it is, with "+", "/" and "=". */
  getGlobalSearchResult(
    keyword: string,
    domainID: Id,
    kinds: 'ALL' | 'LEARNINGPATH',
  ): Observable<GlobalSearchReply> {
    const query = `?Ref_Domain_ID=${domainID}&ObjectsType=${kinds}&Keyword=${keyword}`;
    return this.api.get(GlobalSearchModuleKeys.getGlobalSearchResult + query);
  }

  getLearningPathGlobalSearch(Domain_ID: Id, Keyword: string): Observable<unknown> {
    const path = GlobalSearchModuleKeys.getLearningPathGlobalSearch;
    return this.api.get(queryText(path, { Domain_ID, Keyword }));
  }
}
