/*
 * Sends the requests that list, add, modify and remove proficiency levels. The list is unwrapped
 * to its rows, while the three writing requests post a whole record and give back the message from
 * the reply, which callers must interpret. Nothing is kept between calls.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { ProficiencyRecord, ProficiencyRow } from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import { type ListReply, messageOf, rowsOf } from '#data/competencies/framework-replies';

/** Requests for the levels of competencies. */
@Service()
export class ProficiencyService extends BaseService {
  GetProficiencies(domainID: number): Observable<readonly ProficiencyRow[]> {
    const address = queryText(competency.GetProficiencies, { Ref_Domain_ID: domainID });
    return this.api.get<ListReply<ProficiencyRow>>(address).pipe(map(rowsOf));
  }

  addProficiency(record: ProficiencyRecord): Observable<string> {
    return this.api.post(competency.AddProficiency, record).pipe(map(messageOf));
  }

  modifyProficiency(record: ProficiencyRecord): Observable<string> {
    return this.api.post(competency.ModifyProficiency, record).pipe(map(messageOf));
  }

  /**
   * A deletion is a POST with a full record, too. The codes to delete are in its
   * Proficiency_Codes, not in the address.
   */
  removeProficiency(record: ProficiencyRecord): Observable<string> {
    return this.api.post(competency.RemoveProficiency, record).pipe(map(messageOf));
  }
}
