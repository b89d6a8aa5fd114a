/*
 * Lets the owner of an exported file fetch it through a mailed link. The e-mail address from the
 * form goes out with the link's id, first to ask for the file and then to have its password
 * mailed. The reply to the second request takes the form's place. A refusal is shown as an alert
 * and leaves the form open for another address.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { closeEmptied, openExternal, openWhenReady } from '#core/open-external';
import { openPage } from '#core/open-page';
import { FormRow } from '#ui/form-row/form-row';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { ExportFileDownloadService } from './export-file-download.service';
import { fileAddress, linkID } from './link-text';

/** The server's replies that refuse a file. */
const refusals = ['Download link expired.', 'User Not found!'];

/**
 * The page for links to exported files. It wants the owner's e-mail address, and shows the file's
 * password.
 */
@Component({
  selector: 'app-importdownload',
  template: `
    <app-plain-frame title="FILE_READY">
      @if (!fileid) {
        <p role="alert">{{ 'Download link expired.' | translate }}</p>
      } @else if (userdiv()) {
        <form
          class="ant-form ant-form-vertical"
          (submit)="$event.preventDefault(); downloadExcel()"
        >
          <p>{{ 'FILE_FOR_WHOM' | translate }}</p>
          <app-form-row for="user" label="EMAIL_ID">
            <input
              #email
              autocomplete="email"
              class="ant-input ant-input-lg"
              id="user"
              inputmode="email"
              [value]="user()"
              (input)="user.set(email.value)"
            />
          </app-form-row>
          <button
            class="ant-btn ant-btn-primary ant-btn-lg"
            [disabled]="page.busy() || !user().trim()"
          >
            {{ 'DOWNLOAD' | translate }}
          </button>
        </form>
      } @else {
        <p role="status">{{ excelFilePath() }}</p>
        <button class="ant-btn" type="button" (click)="closetab()">
          {{ 'CLOSE' | translate }}
        </button>
      }
    </app-plain-frame>
  `,
  imports: [FormRow, PlainFrame, TranslatePipe],
})
export class ImportDownloadComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly _ExportFileDownload = inject(ExportFileDownloadService);

  protected readonly page = openPage('importdownload');
  /**
   * A missing or damaged id becomes "", for which the template shows the expiry message instead of
   * the form.
   */
  protected readonly fileid = linkID(inject(ActivatedRoute).snapshot.paramMap.get('fileid'));
  protected readonly user = signal('');
  protected readonly userdiv = signal(true);
  protected readonly excelFilePath = signal('');

  protected async downloadExcel(): Promise<void> {
    this._base._alertService.clear();
    // Read once, so both requests carry the same address even if the field is edited between them.
    const email = this.user().trim();
    await this.page.run('downloadExcel', async () => {
      // Not awaited here: `openWhenReady` gets the promise at once, as browsers may block a window
      // that is opened long after the click.
      const reply = firstValueFrom(this._ExportFileDownload.downloadFile(this.fileid, email));
      const address = reply.then((text) => {
        // Refusals arrive as ordinary replies, so they are picked out by their exact wording
        // before decoding. Their "." and "!" aren't Base64, and `atob` would throw an error that
        // hides the reason.
        if (refusals.includes(text)) throw new Refused(text);
        return fileAddress(text);
      });
      try {
        if (this.device.isPhone) openExternal(this.device, await address);
        // Closes the empty window, which would cover the message.
        else void closeEmptied(await openWhenReady(address));
      } catch (error) {
        // Only a refusal is shown in the server's words. Other errors go on to `page.run`. Either
        // way the password isn't mailed and the form stays.
        if (!(error instanceof Refused)) throw error;
        this._base._alertService.error(error.message);
        return;
      }
      this.excelFilePath.set(
        await firstValueFrom(this._ExportFileDownload.sendPasswordMail(this.fileid, email)),
      );
      // Comes after the text is set, so the form gives way to a message that is already filled.
      this.userdiv.set(false);
    });
  }

  /**
   * Asks the user to close the window, since browsers let pages close only windows that they have
   * opened.
   */
  protected closetab(): void {
    this._base._alertService.success('Please close this window.');
  }
}

/** An error: the server has refused the file, and given the reason. */
class Refused extends Error {}
