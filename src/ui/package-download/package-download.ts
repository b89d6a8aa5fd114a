import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PackageDownloads, type Wanted } from '#data/courses/on-phone/package-downloads';
import { Tally } from '../progress/progress';

/** Brings something onto the phone, and says how far that is. */
@Component({
  selector: 'app-package-download',
  template: `
    @if (transfer(); as now) {
      <p role="status" class="state">
        <app-tally
          [attr.id]="'courseID_' + wanted().id"
          [class.busy]="now.percent < 0"
          [share]="now.percent / 100"
        />
        @if (now.isUnpacking) {
          {{ 'UNPACKING' | translate }}
        } @else if (now.percent < 0) {
          {{ 'DOWNLOADING' | translate }}
        } @else {
          {{ 'DOWNLOADING_PERCENT' | translate: { percent: now.percent } }}
        }
      </p>
    } @else if (state() === '1') {
      <p>{{ 'IS_ON_PHONE' | translate }}</p>
    } @else {
      <button class="ant-btn" type="button" (click)="download()">
        {{ 'DOWNLOAD' | translate }}
      </button>
    }
  `,
  styles: `
    @layer page {
      :host {
        display: block;
        margin-top: var(--s2);
      }
    }
  `,
  imports: [Tally, TranslatePipe],
})
export class PackageDownload {
  private readonly downloads = inject(PackageDownloads);

  readonly wanted = input.required<Wanted>();
  /** What has to succeed before the download begins. */
  readonly first = input<() => Promise<boolean>>();
  /** What the phone's list says: "1" once it is there. */
  readonly state = input<string>();
  /** Tells that it didn't arrive, as when it is gone. */
  readonly failed = output();

  protected readonly transfer = computed(() => this.downloads.transferOf(this.wanted()));

  protected async download(): Promise<void> {
    const wanted = this.wanted();
    if ((await this.first()?.()) === false) return;
    if (!(await this.downloads.download(wanted))) this.failed.emit();
  }
}
