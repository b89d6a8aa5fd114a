import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import { queryText } from '#protocol/query-text';
import type {
  MenuDeletion,
  MenuStructureNode,
  MenuStructureOperation,
} from '#protocol/tenant-settings/paths';
import { rightsManagement } from '#protocol/users/paths';

/** Requests that arrange the administration's menu. */
@Service()
export class MenuStructureService extends BaseService {
  getmenu(DomainID: string): Observable<MenuStructureNode[]> {
    return this.api.get(queryText(rightsManagement.MenuStructure, { DomainID }));
  }

  /** Saves or moves an entry. */
  treeOperation(entry: MenuStructureOperation): Observable<number | string> {
    return this.api.post(rightsManagement.MenuStructureOperation, entry);
  }

  /** Uploads an icon. The reply's value is its wrapped path. */
  uploadmenuimage(
    domainID: string,
    Ref_User_Id: number,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, Ref_User_Id, 'menustructure'), form);
  }

  ManageMenuStructure(request: MenuDeletion): Observable<unknown> {
    return this.api.post(rightsManagement.ManageMenuStructure, request);
  }
}

/** The reason for a refusal, by the number that the server sends. */
export function refusalOf(reply: number | string): string {
  if (Number(reply) === -1) return 'Name Already Exits!!';
  return Number(reply) > 0 ? '' : 'Something Went wrong Contact Admin!!';
}
