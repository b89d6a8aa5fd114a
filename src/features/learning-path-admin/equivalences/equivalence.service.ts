/*
 * Saves pairs and reads the modules that have equivalents, both by POST, on top of the requests it
 * inherits.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { EquivalenceApproachService } from '#data/learning-path-admin/equivalence-approach.service';
import type {
  EquivalenceListRow,
  EquivalenceRow,
} from '#protocol/learning-path-admin/equivalences';
import { equivalence } from '#protocol/learning-path-admin/paths';

/** Requests for equivalences, and for the names of modules. */
@Service()
export class EquivalenceService extends EquivalenceApproachService {
  /**
   * The reply is untyped, so a caller has to test it for a refusal before it reports success.
   */
  equivalence(request: { readonly equivalence: readonly EquivalenceRow[] }): Observable<unknown> {
    return this.api.post(equivalence.addmodifyequivalence, request);
  }

  equivalenceList(request: {
    /**
     * Spelled domainId here, while the rows spell it domainID.
     */
    readonly equivalence: { readonly domainId: number };
  }): Observable<EquivalenceListRow[] | null> {
    return this.api.post(equivalence.getequivalence, request);
  }
}
