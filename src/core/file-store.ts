import { inject, Service, signal } from '@angular/core';
import { firstValueFrom, Subject, takeUntil } from 'rxjs';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from './app-session-object';
import { CommonService } from './common.service';
import type { UploadReply } from './file-address';
import { faultOf, type FileRule, type FileSender, limitsOf } from './file-rule';
import { FormSender } from './form-sender';
import { isUnchanged } from './is-unchanged';
import { repeatable } from './refusal';
import { injectSay } from './say';
import { uploadPath } from './upload-path';

/** The path below the tenant's address, or why the file wasn't taken. */
export type StoredFile =
  | { readonly path: string; readonly refusal?: undefined }
  | { readonly path?: undefined; readonly refusal: string };

type Reply = Partial<UploadReply> & { readonly key?: UploadReply['Key'] };

/** A file on its way. */
export interface Upload {
  readonly file: File;
  /** From 0 to 1. */
  readonly share: number;
  readonly cancel: () => void;
}

/** Checks files and leaves them with the server. */
@Service()
export class FileStore {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly say = injectSay();
  private readonly sender = inject(FormSender);

  /**
   * The paths of files that the server has, by upload address: if it then refuses the form, a
   * second try sends no file again.
   */
  private readonly stored = new WeakMap<File, Map<string, string>>();
  private readonly running = signal<readonly Upload[]>([]);
  readonly uploads = this.running.asReadonly();

  /** Why the file can't be taken, in the user's words; undefined when it can. */
  async check(file: File, rule: FileRule): Promise<string | undefined> {
    const fault = await faultOf(file, rule);
    return fault && this.say(fault, limitsOf(rule));
  }

  /** Sends a file; the path of one that lies there already is given back. */
  async store(file: File | string, rule: FileRule): Promise<StoredFile> {
    if (typeof file === 'string') return { path: file };
    const known = this.stored.get(file) ?? new Map<string, string>();
    const address = this.pathOf(rule);
    const path = known.get(address);
    if (path !== undefined) return { path };
    if (!(await isUnchanged(file))) return { refusal: 'FILE_CHANGED' };
    const answer = await repeatable(this.send(file, address, rule));
    if (answer.path !== undefined) this.stored.set(file, known.set(address, answer.path));
    return answer;
  }

  private async send(file: File, address: string, rule: FileRule): Promise<StoredFile> {
    const { formField = 'uploadFile', isPlain, isVisitors } = rule;
    const stop = new Subject<void>();
    const show = (share: number) =>
      this.running.update((all) => [
        ...all.filter((one) => one.file !== file),
        { file, share, cancel: () => stop.next() },
      ]);
    const form = new FormData();
    form.append(formField, file, file.name);
    show(0);
    try {
      const sending = this.sender.post<Reply | null>(address, form, show, isVisitors);
      const reply = await firstValueFrom(sending.pipe(takeUntil(stop)), {
        defaultValue: undefined,
      });
      return reply === undefined
        ? { refusal: 'UPLOAD_CANCELLED' }
        : await this.read(reply, isPlain);
    } finally {
      this.running.update((all) => all.filter((one) => one.file !== file));
    }
  }

  private pathOf({ moduleName, path }: FileRule): string {
    const { domainID } = this.commonService;
    const userID = this.appSessionObject.text(enAppSession.UserAccountID);
    const sender: FileSender = { domainID, userID };
    return path?.(sender) ?? uploadPath(domainID, userID, moduleName);
  }

  /** Reads the reply to an upload. Key 0 or this text mean that the file was refused. */
  private async read(reply: Reply | null, isPlain = false): Promise<StoredFile> {
    const { key, Key = key, Value = '' } = reply ?? {};
    const isRefused = Number(Key) === 0 || Value.includes('Input file is not proper');
    if (isRefused || !Value) return { refusal: Value || 'SOMETHING_WENT_WRONG' };
    return { path: isPlain ? Value : await this.commonService.decryptUrlString(Value) };
  }
}
