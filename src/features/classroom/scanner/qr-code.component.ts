/*
 * A scan reads the camera until a text passes as a session's code, then has the attendance
 * recorded and shows the outcome. The first scan starts by itself, later ones by a button that is
 * hidden while the camera is read. Two signals steer the template: `isScanning` switches between
 * video and button, and `outcome` holds the message. Leaving the page aborts the reading.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { scanCode } from './scan-code';
import { readSessionCode, ScannedAttendance, type ScanOutcome } from './scanned-attendance';

/** The page on which learners scan a session's code, which stores that they attend. */
@Component({
  selector: 'app-qr-code',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'SCAN_TITLE' | translate }}</h1>
        <p>{{ 'SCAN_HOW' | translate }}</p>
      </div>
    </div>
    <video #camera muted playsinline [hidden]="!isScanning()"></video>
    <p class="outcome" role="status">
      @if (outcome(); as outcome) {
        <strong>{{ outcome.text | translate }}</strong>
      }
    </p>
    @if (!isScanning()) {
      <button class="ant-btn ant-btn-lg ant-btn-primary" type="button" (click)="scan()">
        {{ 'SCAN_AGAIN' | translate }}
      </button>
    }
    <ul class="rows plain">
      @for (need of ['SCAN_NEEDS_PLACE', 'SCAN_NEEDS_NETWORK', 'SCAN_NEEDS_VERSION']; track need) {
        <li>{{ need | translate }}</li>
      }
    </ul>
  `,
  styles: `
    video {
      display: block;
      width: min(100%, 480px);
      aspect-ratio: 1;
      border-radius: var(--radius-l);
      background: var(--line);
      object-fit: cover;
    }
    video[hidden] {
      display: none;
    }
    .outcome {
      min-height: 48px;
      margin-block: var(--s2);
    }
    ul {
      margin-top: var(--s4);
    }
  `,
  imports: [TranslatePipe],
})
export class QRCodeComponent extends BaseComponent {
  private readonly attendance = inject(ScannedAttendance);
  private readonly camera = viewChild.required<ElementRef<HTMLVideoElement>>('camera');
  /**
   * One controller is enough for all scans, since only the end of the page aborts it.
   */
  private readonly leaving = new AbortController();

  protected readonly page = openPage('qrcodescanner');
  protected readonly isScanning = signal(true);
  protected readonly outcome = signal<ScanOutcome | undefined>(undefined);

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.leaving.abort());
    // The video element doesn't exist before the first render, and reading the required `camera`
    // query earlier would throw.
    afterNextRender(() => void this.scan());
  }

  protected async scan(): Promise<void> {
    this.outcome.set(undefined);
    this.isScanning.set(true);
    const text = await this.readCamera();
    this.isScanning.set(false);
    // The text is '' after an abort or a camera failure. The method then ends without touching
    // `outcome`, so that the message from `readCamera` stays.
    const code = text && readSessionCode(text);
    if (!code) return;
    this.outcome.set(await this.page.run('record', () => this.attendance.record(code)));
  }

  /** Reads codes until one belongs to a session. Others are reported by a message. */
  private async readCamera(): Promise<string> {
    const isMeant = (text: string) => {
      if (readSessionCode(text)) return true;
      this.outcome.set({ text: 'SCAN_FOREIGN_CODE' });
      return false;
    };
    try {
      return await scanCode(this.camera().nativeElement, this.leaving.signal, isMeant);
    } catch (error) {
      // Leaving makes `scanCode` throw as well. That is no camera failure, so it gets no message.
      if (this.leaving.signal.aborted) return '';
      // Browsers reject with NotAllowedError if the use of the camera is not permitted. Other
      // errors, such as that for a missing device, count as having no camera.
      const isRefused = error instanceof DOMException && error.name === 'NotAllowedError';
      this.outcome.set({ text: isRefused ? 'SCAN_CAMERA_REFUSED' : 'SCAN_NO_CAMERA' });
      return '';
    }
  }
}
