/*
 * Sends and asks for star ratings of learning items. Both methods post the same kind of facts, but
 * one carries them in the body and the other in the address.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { rating, type RatingRow } from '#protocol/courses/paths';
import { queryText } from '#protocol/query-text';

type Id = string | number;

/** Stars for anything that one learns. */
@Service()
export class RatingService extends BaseService {
  /** Gives 1 to 5 stars; 0 only asks what others gave. */
  lpRating(
    DomainID: Id,
    ModuleID: Id,
    OptionID: number,
    ModuleType: string,
  ): Observable<RatingRow[]> {
    const body = { DomainID, ModuleID, OptionID, ModuleType };
    return this.api.post('v1/FeedBack/Rating', body);
  }

  getRating(DomainID: Id, ModuleID: Id, Rating: number, ModuleType: string): Observable<unknown> {
    // Everything travels in the query and the body stays empty, so a new value belongs in this
    // object; its property names are the parameter names.
    const query = { DomainID, ModuleID, Rating, ModuleType };
    return this.api.post(queryText(rating.post, query), '');
  }
}
