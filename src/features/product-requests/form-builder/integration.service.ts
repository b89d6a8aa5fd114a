/*
 * Sends the requests about integrations with the API client inherited from the base class and
 * hands its Observables back unchanged. Errors aren't caught here, so callers must handle them.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { IntegrationRow } from '#protocol/product-requests/form-builder';
import { integration } from '#protocol/product-requests/paths';
import { queryText } from '#protocol/query-text';

/** Requests for external systems that forms can use. */
@Service()
export class IntegrationService extends BaseService {
  addModifyIntegration(body: IntegrationRow): Observable<unknown> {
    return this.api.post(integration.addModifyIntegration, body);
  }

  /**
   * The last two parameters may be left out; their defaults still go into the query under their
   * names. The reply can be null, which callers must handle besides an empty list.
   */
  getIntegrationList(
    domainID: number,
    integrationCode = '',
    isActive = '',
  ): Observable<readonly IntegrationRow[] | null> {
    const query = {
      Ref_Domain_ID: domainID,
      IntegrationCode: integrationCode,
      IsActive: isActive,
    };
    return this.api.get(queryText(integration.getIntegrationList, query));
  }

  deleteactivedeactiveintegration(
    integrationCode: string,
    domainID: number,
    flag: string,
  ): Observable<unknown> {
    // Unlike addModifyIntegration(), which posts a body, this change travels in the query of a GET
    // request.
    const query = { IntegrationCode: integrationCode, Ref_Domain_ID: domainID, Flag: flag };
    return this.api.get(queryText(integration.deleteactivedeactiveintegration, query));
  }

  getintegrationdetail(domainID: number, integrationCode: string): Observable<unknown> {
    const query = { Ref_Domain_ID: domainID, IntegrationCode: integrationCode };
    return this.api.get(queryText(integration.getintegrationdetail, query));
  }
}
