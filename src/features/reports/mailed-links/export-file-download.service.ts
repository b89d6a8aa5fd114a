/*
 * Builds the two GET requests behind a link to an exported file: one for the file, one to have its
 * password mailed. Both put the file's id and the e-mail address in the query.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { downloadFile, PasswordSent } from '#protocol/reports/paths';

/** Requests for exported files, which need the owner's e-mail address. */
@Service()
export class ExportFileDownloadService extends BaseService {
  downloadFile(FileId: string, User: string): Observable<string> {
    return this.api.get(queryText(downloadFile.Fileid, { FileId, User }));
  }

  sendPasswordMail(FileId: string, User: string): Observable<string> {
    return this.api.get(queryText(PasswordSent.Fileid, { FileId, User }));
  }
}
