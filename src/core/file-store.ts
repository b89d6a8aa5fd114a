import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AdminLibrary } from '#protocol/course-admin/paths';
import { enAppSession } from '#protocol/session-keys';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { CommonService } from './common.service';
import type { UploadReply } from './file-address';
import { type PictureSize, pictureSize } from './picture-size';

interface Limit<Value> {
  readonly most: Value;
  /** What the user reads about a file beyond it. */
  readonly message: string;
}

/** What a page accepts as its file. */
export interface FileRule {
  /** The name under which the server sorts the page's files. */
  readonly moduleName: string;
  /** Media types in lower case. */
  readonly types: readonly string[];
  /** What the user reads about another type. */
  readonly otherType: string;
  readonly bytes?: Limit<number>;
  /** For pictures only. */
  readonly pixels?: Limit<PictureSize>;
}

/** Checks files and leaves them with the server. */
@Service()
export class FileStore {
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);

  /** Why the file can't be taken; undefined when it can. */
  async check(file: File, rule: FileRule): Promise<string | undefined> {
    const { types, otherType, bytes, pixels } = rule;
    if (!types.includes(file.type.toLowerCase())) return otherType;
    if (bytes && file.size > bytes.most) return bytes.message;
    if (!pixels) return undefined;
    const size = await pictureSize(file).catch(() => undefined);
    if (!size) return otherType; // no picture, whatever it is called
    const isLarger = size.width > pixels.most.width || size.height > pixels.most.height;
    return isLarger ? pixels.message : undefined;
  }

  /** The path below the tenant's address; undefined when the server refuses the content. */
  async store(file: File, { moduleName }: FileRule): Promise<string | undefined> {
    const form = new FormData();
    form.append('uploadFile', file, file.name);
    const { domainID } = this.commonService;
    const userID = this.appSessionObject.text(enAppSession.UserAccountID);
    const query = `${domainID}&Ref_User_Id=${userID}&ModuleName=${moduleName}`;
    const reply = await firstValueFrom(
      this.apiService.post<UploadReply>(AdminLibrary.saveFile + query, form),
    );
    const isRefused = Number(reply.Key) === 0 || reply.Value === 'Input file is not proper!!';
    if (isRefused) return undefined;
    return this.commonService.decryptUrl(reply);
  }
}
