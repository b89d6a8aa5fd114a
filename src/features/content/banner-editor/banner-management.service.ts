/*
 * Builds the requests behind the banner editor: saving a banner, reading a stored one, uploading
 * its files, and listing what it can lead to. Methods return the observable of the shared api
 * client. The lists of modules and trainings go through listOf, while the types of the other
 * replies admit null, which callers must handle.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import type {
  BannerItem,
  BannerLanguage,
  BannerModule,
  BannerRecord,
  BannerSaved,
  StoredBanner,
} from '#protocol/content/banners';
import { bannerModule } from '#protocol/content/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';

/** Requests for a banner, and for the modules that it can lead to. */
@Service()
export class BannerManagementService extends BaseService {
  bannerAddModify(banner: BannerRecord): Observable<BannerSaved[] | null> {
    return this.api.post(bannerModule.bannerAddModify, banner);
  }

  getBannerModuleList(DomainID: number): Observable<readonly BannerModule[]> {
    // The shorthand makes the parameter's name the key in the address, so renaming DomainID would
    // change the request.
    return this.api
      .get<BannerModule[]>(queryText(bannerModule.getBannerModuleList, { DomainID }))
      .pipe(map(listOf));
  }

  getBannerLanguageList(
    DomainID: number,
    Label_Control_Name: string,
  ): Observable<BannerLanguage[] | null> {
    const query = { DomainID, Label_Control_Name };
    return this.api.get(queryText(bannerModule.getBannerLanguageList, query));
  }

  /** Uploads the picture for a language. */
  bannerFileUpload(
    domainID: number,
    userAccountID: number | string,
    form: FormData,
  ): Observable<UploadReply | null> {
    // The word 'Banner' ends the address as its module name: domain 7 and user 9 give
    // "DomainID=7&Ref_User_Id=9&ModuleName=Banner".
    return this.api.post(uploadPath(domainID, userAccountID, 'Banner'), form);
  }

  /** Uploads the document to which a banner leads. */
  docFileUpload(
    ...request: Parameters<BannerManagementService['bannerFileUpload']>
  ): Observable<UploadReply | null> {
    // Documents go to the same address as pictures. The parameters are taken from
    // bannerFileUpload, so both signatures change together.
    return this.bannerFileUpload(...request);
  }

  getModifyBannerList(bannerID: number, domainID: number): Observable<StoredBanner[] | null> {
    const query = { Ref_Banner_ID: bannerID, Ref_Domain_ID: domainID };
    // The id goes out twice, at the end of the path and as Ref_Banner_ID.
    return this.api.get(queryText(`${bannerModule.modifyBannerListData}${bannerID}`, query));
  }

  /** The classroom trainings that a banner can lead to. */
  getTMSBatchID(DomainID: number): Observable<readonly BannerItem[]> {
    return this.api
      .get<BannerItem[]>(queryText(bannerModule.getTMSBatchID, { DomainID }))
      .pipe(map(listOf));
  }
}
