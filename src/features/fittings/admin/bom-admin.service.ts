import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  CalculatorCodeRow,
  DesignCenterAction,
  DesignCenterRecord,
  MasterDataImport,
} from '#protocol/fittings/admin';
import { BOM, BOMAdmin } from '#protocol/fittings/paths';
import { queryText } from '#protocol/query-text';

/** Requests of administrators for the calculators' data and the design centres. */
@Service()
export class BomAdminService extends BaseService {
  getCalCodeList(Ref_Domain_ID: number): Observable<readonly CalculatorCodeRow[]> {
    return this.api.get(queryText(BOMAdmin.getCalCodeList, { Ref_Domain_ID }));
  }

  /** Uploads a workbook. The reply is its place at the server, or "false". */
  ExcelImportProcess(form: FormData): Observable<unknown> {
    return this.api.post(BOMAdmin.ExcelImportProcess, form);
  }

  /**
   * Imports an uploaded workbook. The reply begins with "1|" after a success, and has a message.
   */
  importProcess(request: MasterDataImport): Observable<unknown> {
    return this.api.post(BOMAdmin.importProcess, request);
  }

  /**
   * Makes a workbook of the present data, and returns its place. During an import there is none.
   */
  downloadLatestExcelData(Ref_Domain_ID: number, calCode = ''): Observable<unknown> {
    return this.api.get(queryText(BOMAdmin.latestExcelData, { Ref_Domain_ID, calCode }));
  }

  GetDesignCenterList(
    Ref_Domain_ID: number,
    ActiveOnly: boolean,
  ): Observable<readonly DesignCenterRecord[]> {
    return this.api.get(queryText(BOM.GetDesignCenterList, { Ref_Domain_ID, ActiveOnly }));
  }

  /** Saves a design centre. The reply is a list that begins with a message. */
  postXlsxDataa(center: DesignCenterRecord): Observable<unknown> {
    return this.api.post(BOMAdmin.importDesignCenter, center);
  }

  /** Acts on design centres. The reply is a list that begins with a message. */
  managedesigncenter(action: DesignCenterAction): Observable<unknown> {
    return this.api.post(BOMAdmin.managedesigncenter, action);
  }
}
