/*
 * Asks for the achievements of a domain by type and turns a null reply into an empty list, so
 * callers can read the first row without a check; errors pass through to them.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AchievementReply } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';

/** Requests for achievements of learners, teams and the organisation. */
@Service()
export class TeamAchievementService extends BaseService {
  getTeamAchievements(domainID: string | number, type: string): Observable<AchievementReply[]> {
    const query = { DomainID: domainID, AchievementType: type };
    return this.api
      .get<AchievementReply[] | null>(queryText('v1/leaderboard/Achievement', query))
      .pipe(map((rows) => rows ?? []));
  }
}
