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

/** What administrators do for the calculators: their master data, and the design centres. */
@Service()
export class BomAdminService extends BaseService {
  getCalCodeList(Ref_Domain_ID: number): Observable<readonly CalculatorCodeRow[]> {
    return this.api.get(queryText(BOMAdmin.getCalCodeList, { Ref_Domain_ID }));
  }

  /** The place of the stored file, or "false". */
  ExcelImportProcess(form: FormData): Observable<unknown> {
    return this.api.post(BOMAdmin.ExcelImportProcess, form);
  }

  /** "1|" and a message when the data are in. */
  importProcess(request: MasterDataImport): Observable<unknown> {
    return this.api.post(BOMAdmin.importProcess, request);
  }

  /** The place of a workbook, unless data are being taken in. */
  downloadLatestExcelData(Ref_Domain_ID: number, calCode = ''): Observable<unknown> {
    return this.api.get(queryText(BOMAdmin.latestExcelData, { Ref_Domain_ID, calCode }));
  }

  GetDesignCenterList(
    Ref_Domain_ID: number,
    ActiveOnly: boolean,
  ): Observable<readonly DesignCenterRecord[]> {
    return this.api.get(queryText(BOM.GetDesignCenterList, { Ref_Domain_ID, ActiveOnly }));
  }

  /** A list that begins with a message. */
  postXlsxDataa(center: DesignCenterRecord): Observable<unknown> {
    return this.api.post(BOMAdmin.importDesignCenter, center);
  }

  /** A list that begins with a message. */
  managedesigncenter(action: DesignCenterAction): Observable<unknown> {
    return this.api.post(BOMAdmin.managedesigncenter, action);
  }
}
