/*
 * Sends the requests for a single splash page: reading it, saving it and uploading its file. The
 * methods add no handling of their own, and their reply types allow null, which callers have to
 * expect.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import { splashModule } from '#protocol/content/paths';
import type { SplashRecord } from '#protocol/content/splash';
import { queryText } from '#protocol/query-text';

/** Requests for a splash page. */
@Service()
export class AddModifySplashService extends BaseService {
  /** Uploads a picture or film. */
  attachFileUpload(
    domainID: number,
    userAccountID: number | string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, userAccountID, 'Splash'), form);
  }

  /**
   * New and changed pages take the same route. The outcome is the text in `Response` of the first
   * row.
   */
  addModifySplash(splash: SplashRecord): Observable<{ readonly Response: string }[] | null> {
    return this.api.post(splashModule.addModify, splash);
  }

  /**
   * The parameter names become the names in the query, so renaming one changes the request.
   */
  getSelectedSplashList(DomainID: number, SplashID: number): Observable<SplashRecord[] | null> {
    return this.api.get(queryText(splashModule.selectedSplashList, { DomainID, SplashID }));
  }
}
