import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AchievementReply } from '#protocol/home-boxes';
import { queryText } from '#protocol/query-text';

/** What learners, their teams and the organisation have achieved. */
@Service()
export class TeamAchievementService extends BaseService {
  getTeamAchievements(domainID: string | number, type: string): Observable<AchievementReply[]> {
    const query = { DomainID: domainID, AchievementType: type };
    return this._baseServiceHelper._apiService.get(queryText('v1/leaderboard/Achievement', query));
  }
}
