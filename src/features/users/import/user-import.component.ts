/*
 * Uploads a spreadsheet of users and turns the server's counts and refused rows into lines for the
 * import panel. The choices live in signals that the template download and the upload read when
 * they run, so both follow what is chosen at that moment. The single entry in steps wraps send,
 * which builds the form, waits for the reply and decides between refusal and success. The download
 * goes through template, which asks the server for a path and resolves it to an address.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { tenantFile } from '#core/file-address';
import { openDownload, openExternal } from '#core/open-external';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { numberOf } from '#protocol/number-of';
import { replyText } from '#protocol/reply-text';
import type { UserImportReply } from '#protocol/users/user-import';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { type ImportStep, refused, type StepResult } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { UserImportService } from '../user-import.service';

/**
 * The page that imports users from a spreadsheet. The server makes the template, and reads the
 * file.
 */
@Component({
  selector: 'app-user-import',
  templateUrl: './user-import.component.html',
  imports: [ChoiceField, FormRow, SheetImport, TranslatePipe],
})
export class UserImportComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly importService = inject(UserImportService);
  private readonly say = injectSay();

  protected readonly page = openPage('userimport');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Only the first group of the reply is used, and a reply without one gives an empty list. The
   * name serves as id as well, because the requests send the chosen name as the user type.
   */
  protected readonly userTypes = this.page.load(
    'getUserType',
    () =>
      this.importService
        .getUserType(this.domainID, 'UserType', -1)
        .pipe(
          map((found) =>
            (found?.[0]?.MasterData ?? []).map(({ Name }) => ({ id: Name, text: Name })),
          ),
        ),
    [],
  );
  protected readonly userType = signal('');
  protected readonly isMasterDataCode = signal(false);
  protected readonly isIncremental = signal(false);
  /**
   * An empty text means that nothing is missing; otherwise this is the key of the message to show.
   */
  protected readonly missing = computed(() => (this.userType() ? '' : 'CHOOSE_USER_TYPE'));
  /** Whether a spreadsheet was uploaded. */
  protected readonly isSent = signal(false);
  protected readonly steps: readonly ImportStep[] = [
    {
      name: 'uploadUserImportExcel',
      button: 'IMPORT_USERS',
      staysWhen: 'failed',
      // The flag goes up before the request starts, and finally takes it down after a failure as
      // well, so a failed upload can't leave the page marked as busy.
      run: async (file) => {
        this.isSent.set(true);
        return this.send(file).finally(() => this.isSent.set(false));
      },
    },
  ];

  protected async download(): Promise<void> {
    await this.page.run('downloadUserImportExcel', async () => {
      // On a phone the address is awaited before it is opened. Elsewhere openDownload receives the
      // pending promise and does the waiting itself.
      if (this.device.isPhone) openExternal(this.device, await this.template());
      else await openDownload(this.template());
    });
  }

  private async template(): Promise<string> {
    const request = this.importService.downloadUserImportExcel(
      this.domainID,
      this.userType(),
      this.isMasterDataCode(),
    );
    const path = replyText(await firstValueFrom(request));
    // An empty path would resolve to an address without a file, so it ends the action as an error.
    if (!path) throw new Error('There is no template');
    return tenantFile(
      this.page.visitor.domainUrl,
      await this._base._commonService.decryptUrlString(path),
    );
  }

  private async send(file: File): Promise<StepResult> {
    const form = new FormData();
    form.append('uploadFile', file, file.name);
    const reply = await firstValueFrom(
      this.importService.uploadUserImportExcel(
        this.domainID,
        this.userType(),
        this.isMasterDataCode(),
        this.isIncremental(),
        form,
      ),
    );
    // Object turns a null reply into an empty object, so the destructuring can't throw and such a
    // reply ends in the refusal below.
    const { Added, Modified, Refused } = Object(reply) as Partial<UserImportReply>;
    // A reply without any numbers means that nothing was imported.
    if ([Added, Modified, Refused].every((one) => one === undefined)) {
      return refused(['INPUTFILEISNOTPROPER']);
    }
    const faults = (Refused ?? []).map(({ Row, Reason }) =>
      this.say('ROW_REFUSED', { row: Row, reason: Reason }),
    );
    const counts = { added: numberOf(Added), changed: numberOf(Modified) };
    // Refused rows fail the step when nobody was added or changed. With 1 added and 3 refused the
    // step passes, and the three reasons follow the success line.
    if (faults.length && !counts.added && !counts.changed) return refused(faults);
    const done = { text: this.say('USERS_IMPORTED', counts) };
    // refused is used here for its lines alone; the step itself has passed.
    return { isPassed: true, lines: [done, ...refused(faults).lines] };
  }
}
