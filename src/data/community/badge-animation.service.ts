import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { badgeAnimation } from '#protocol/community/paths';
import type { BadgeRow } from '#protocol/home/accomplishments';
import { queryText } from '#protocol/query-text';

type Id = string | number;

/** Badges that the learner hasn't been congratulated on yet. */
@Service()
export class BadgeAnimationService extends BaseService {
  getBadges(domainID: Id): Observable<BadgeRow[]> {
    return this.ask(domainID, 'GET').pipe(map((rows) => rows ?? []));
  }

  /** Says that he has seen them. */
  postBadges(domainID: Id): Observable<unknown> {
    return this.ask(domainID, 'POST');
  }

  private ask(DomainID: Id, Action: 'GET' | 'POST'): Observable<BadgeRow[] | null> {
    return this.api.get(queryText(badgeAnimation.getBadges, { DomainID, Action }));
  }
}
