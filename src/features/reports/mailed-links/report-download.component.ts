/*
 * Opens a finished report from a mailed link as soon as the page is created, without waiting for a
 * click. The outcome of the request becomes the state that the template switches on: expired,
 * failed with another try, opened or blocked. The file's address is kept in a signal of its own,
 * so a link to the file stands below the message once the address is known.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openExternal, outsideAddress } from '#core/open-external';
import { openPage } from '#core/open-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { OutsideLink } from '#ui/outside-link';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { fileAddress, linkID } from './link-text';
import { ReportDownloadService } from './report-download.service';

/** The page for links to finished reports, which opens the file. */
@Component({
  selector: 'app-reportdownloadmodule',
  template: `
    <app-plain-frame title="REPORT_READY">
      @switch (state()) {
        @case ('waiting') {
          <p>{{ 'Please Wait' | translate }}</p>
        }
        @case ('expired') {
          <p role="alert">{{ 'Link Expired' | translate }}</p>
          <p>{{ 'ASK_REPORT_AGAIN' | translate }}</p>
        }
        @case ('failed') {
          <app-load-failed (retry)="downloadExcel()" />
        }
        @case ('opened') {
          <p>{{ 'REPORT_OPENED' | translate }}</p>
        }
        @default {
          <p>{{ 'REPORT_BLOCKED' | translate }}</p>
        }
      }
      @if (excelFilePath(); as address) {
        <a class="ant-btn ant-btn-primary" [appOutside]="address">
          {{ 'DOWNLOAD' | translate }}
        </a>
      }
    </app-plain-frame>
  `,
  imports: [LoadFailed, OutsideLink, PlainFrame, TranslatePipe],
})
export class ReportDownloadComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly reportDownloadService = inject(ReportDownloadService);
  private readonly reportDetailsID = linkID(
    inject(ActivatedRoute).snapshot.paramMap.get('reportDetailsID'),
  );

  protected readonly page = openPage('reportdownloadmodule');
  protected readonly excelFilePath = signal('');
  protected readonly state = signal<'waiting' | 'expired' | 'failed' | 'opened' | 'blocked'>(
    'waiting',
  );

  constructor() {
    super();
    void this.downloadExcel();
  }

  protected async downloadExcel(): Promise<void> {
    // A damaged or missing id is "", so the page reports expiry without asking the server.
    if (!this.reportDetailsID) {
      this.state.set('expired');
      return;
    }
    this.state.set('waiting');
    const { domainID } = this.page.visitor;
    const find = async () => {
      const reply = await firstValueFrom(
        this.reportDownloadService.downloadReportFile(this.reportDetailsID, domainID),
      );
      // The comparison must come before decoding. `atob` skips the space and accepts the 11
      // letters left of "Link Expired", so it would return nonsense instead of throwing.
      return reply === 'Link Expired' ? 'expired' : this.open(fileAddress(reply));
    };
    // `find` itself never gives undefined, so undefined from `run` means that no outcome was
    // reached, and the page offers another try.
    this.state.set((await this.page.run('downloadExcel', find, { quiet: true })) ?? 'failed');
  }

  /** Opens the file in a new window, which browsers may block without a click. */
  private open(address: string): 'opened' | 'blocked' {
    const href = outsideAddress(address);
    if (!href) throw new Error('The server names no address');
    // Set before the window is tried, so the link is there even if the browser blocks it.
    this.excelFilePath.set(href);
    if (this.device.isPhone) {
      openExternal(this.device, href);
      return 'opened';
    }
    // The "noopener" feature would make `window.open` return null even on success, and a blocked
    // window couldn't be told from an open one. So the opener is cut by hand on the next line.
    const opened = window.open(href, '_blank');
    if (opened) opened.opener = null;
    return opened ? 'opened' : 'blocked';
  }
}
