/*
 * Builds the requests that read and store competency ratings. The methods share one pattern: they
 * name a path, let queryText add the person's identifiers as a query, and return what the
 * inherited api gives for that address. The reads get by with the query alone, and of the two
 * posts only AddUser_Competencies sends ratings in its body. The class keeps no state of its own,
 * so the order of saving and submitting is up to its callers.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { User_Competency } from '#protocol/competencies/paths';
import type {
  RatedCompetency,
  RatingHistoryRow,
  TeamMemberRow,
  UserCompetencyRecord,
} from '#protocol/competencies/ratings';
import { queryText } from '#protocol/query-text';

/** The person whose competencies are requested, with the code that links him to them. */
interface RatedUser {
  readonly Ref_Domain_ID: number;
  readonly user_Competency_Master_Mapping_Code: string;
}

export interface RatingOfUser extends RatedUser {
  /** The manager's code; null if the user rates himself. */
  readonly Manager_Competency_Master_Mapping_Code: string | null;
}

/** Requests for the ratings of competencies. */
@Service()
export class UserCompetencyService extends BaseService {
  getUser_Competencies({
    Ref_Domain_ID,
    user_Competency_Master_Mapping_Code,
  }: RatedUser): Observable<UserCompetencyRecord> {
    return this.api.get(
      queryText(User_Competency.User_Competencies, {
        Ref_Domain_ID,
        user_Competency_Master_Mapping_Code,
      }),
    );
  }

  /** The team of a manager. */
  getManagerTeamList(manager: RatedUser): Observable<TeamMemberRow[]> {
    // The person's two values go out under other names here, as DomainId and UCMM_Code. The names
    // differ between the requests, so they can't be made uniform on this side alone.
    return this.api.get(
      queryText(User_Competency.ManagerTeamList, {
        DomainId: manager.Ref_Domain_ID,
        UCMM_Code: manager.user_Competency_Master_Mapping_Code,
      }),
    );
  }

  GetUserHistoryList(member: RatedUser): Observable<RatingHistoryRow[]> {
    return this.api.get(
      queryText(User_Competency.GetUserHistoryList, {
        Ref_Domain_ID: member.Ref_Domain_ID,
        UCMM_Code: member.user_Competency_Master_Mapping_Code,
      }),
    );
  }

  AddUser_Competencies(
    rating: RatingOfUser & {
      readonly Stage_Code: string;
      readonly userCompetency: readonly RatedCompetency[];
    },
  ): Observable<unknown> {
    // String makes a text of the manager's code in both cases: a self-rating, where it is null,
    // passes the word "null" to queryText.
    const address = queryText(User_Competency.AddUser_Competencies, {
      user_Competency_Master_Mapping_Code: rating.user_Competency_Master_Mapping_Code,
      Ref_Domain_ID: rating.Ref_Domain_ID,
      Stage_Code: rating.Stage_Code,
      Manager_Competency_Master_Mapping_Code: String(rating.Manager_Competency_Master_Mapping_Code),
    });
    // The body is the bare list of ratings; who is rated, and by whom, stands in the query only.
    return this.api.post(address, rating.userCompetency);
  }

  UserCompetenciesSubmit(
    rating: RatingOfUser & { readonly Is_Submit: boolean },
  ): Observable<string> {
    const address = queryText(User_Competency.UserCompetenciesSubmit, {
      user_Competency_Master_Mapping_Code: rating.user_Competency_Master_Mapping_Code,
      Is_Submit: rating.Is_Submit,
      Ref_Domain_ID: rating.Ref_Domain_ID,
      Manager_Competency_Master_Mapping_Code: String(rating.Manager_Competency_Master_Mapping_Code),
    });
    return this.api.post(address, '');
  }
}
