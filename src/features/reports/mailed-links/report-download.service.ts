/*
 * Builds the GET request that exchanges the id from a mailed link for the server's text reply
 * about the file. The domain's id goes along in the query.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { downloadReportFile } from '#protocol/reports/paths';

/** Requests for the files of mailed reports. */
@Service()
export class ReportDownloadService extends BaseService {
  downloadReportFile(Ref_ReportDetails_ID: string, Ref_Domain_ID: number): Observable<string> {
    const query = { Ref_Domain_ID, Ref_ReportDetails_ID };
    return this.api.get(queryText(downloadReportFile.ReportFilePathDownload, query));
  }
}
