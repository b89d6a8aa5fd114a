/*
 * Sends the requests for the levels of competencies and unwraps the replies: lists through
 * `rowsOf`, the outcome of a write through `messageOf`. The lists of competencies and of levels
 * are passed on from two other services, so that the page needs just this one.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  CompetencyProficiencyMappingRecord,
  CompetencyProficiencyRow,
  CompetencyRow,
  ProficiencyRow,
} from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import { CompetencyService } from '#data/competencies/competency.service';
import { type ListReply, messageOf, rowsOf } from '#data/competencies/framework-replies';
import { ProficiencyService } from './proficiency.service';

/** Requests for the levels of competencies. */
@Service()
export class CompetencyProficiencyMappingService extends BaseService {
  private readonly competencies = inject(CompetencyService);
  private readonly proficiencies = inject(ProficiencyService);

  getCompetencyProficiencyMappingData(
    domainID: number,
  ): Observable<readonly CompetencyProficiencyRow[]> {
    const address = queryText(competency.GetCompetencyProficiencyMappingData, {
      Ref_Domain_ID: domainID,
    });
    // `map` touches successful replies only; an error of the request reaches the subscriber as it
    // is.
    return this.api.get<ListReply<CompetencyProficiencyRow>>(address).pipe(map(rowsOf));
  }

  /**
   * The text that comes back is what the plan's replies are matched against, so a refusal can also
   * arrive as an ordinary value.
   */
  SaveCompetencyProficiencyMappingData(
    record: CompetencyProficiencyMappingRecord,
  ): Observable<string> {
    return this.api
      .post(competency.SaveCompetencyProficiencyMappingData, record)
      .pipe(map(messageOf));
  }

  /**
   * The record must contain `CP_Mapping_Code`, which the form adds for an existing entry.
   */
  modifyCompetencyProficiencyMappingData(
    record: CompetencyProficiencyMappingRecord,
  ): Observable<string> {
    return this.api
      .post(competency.ModifyCompetencyProficiencyMappingData, record)
      .pipe(map(messageOf));
  }

  /**
   * What to delete stands in `CP_Mapping_Codes`, joined by commas; the other fields may belong to
   * an unsaved form.
   */
  removeCompetencyProficiencyMappingData(
    record: CompetencyProficiencyMappingRecord,
  ): Observable<string> {
    return this.api
      .post(competency.RemoveCompetencyProficiencyMappingData, record)
      .pipe(map(messageOf));
  }

  /**
   * Passed on unsorted; the page sorts the names for its choice field.
   */
  getCompetencyList(domainID: number): Observable<readonly CompetencyRow[]> {
    return this.competencies.getCompetencyList(domainID);
  }

  GetProficiencies(domainID: number): Observable<readonly ProficiencyRow[]> {
    return this.proficiencies.GetProficiencies(domainID);
  }

  /** The mapping, as the first row of a list. */
  competencyProficiencyMappingData(
    domainID: number,
    code: string,
  ): Observable<readonly CompetencyProficiencyRow[]> {
    // Asks for one mapping by its code within the domain. The reply still has the form of a list,
    // so callers take its first row and must expect none.
    const address = queryText(competency.CompetencyProficiencyMappingData, {
      Ref_Domain_ID: domainID,
      CP_Mapping_Code: code,
    });
    return this.api.get<ListReply<CompetencyProficiencyRow>>(address).pipe(map(rowsOf));
  }
}
