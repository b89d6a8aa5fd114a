import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { openExternal, openWhenReady } from '#core/open-external';
import { readVisitor } from '#core/visitor';
import { ElearnSharedDataService } from './elearn-shared-data.service';
import { CourseLauncher } from './launch/course-launcher';
import { enAppSession } from '#protocol/session-keys';

/** What stands on a certificate, and how it is asked for. */
export interface CertificateOrder {
  /** "LMS" for courses, "AMS" for assessments. */
  readonly kind: string;
  /** As it is sent; see `escapedName`. */
  readonly name: string;
  readonly date: string;
  readonly score: string | number;
  /** Whether the file stays on the server once nobody looks at it any more. */
  readonly stays?: boolean;
  /** Whether phones open it in their own browser, not over the page. */
  readonly opensOutside?: boolean;
}

/** How courses and paths send an "&" in a name; the server puts it back. */
export function escapedName(name: string): string {
  return name.replace('&', '_?_');
}

/** Certificates of anything learned. The server makes a file for each look at one. */
@Service()
export class CourseCertificate {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly launcher = inject(CourseLauncher);

  /** Must be called within the click, or browsers block the window. */
  async show(title: string, order: CertificateOrder): Promise<void> {
    const { domainUrl } = readVisitor(this.appSessionObject);
    const path = this.request(order);
    const address = path.then((known) => new URL(known, `${domainUrl}/`).href);
    if (this.device.isPhone && order.opensOutside) {
      openExternal(this.device, await address);
      return;
    }
    if (this.device.isPhone) {
      const close = () => {
        this.launcher.document.set(null);
        if (!order.stays) void path.then((known) => this.remove(known));
      };
      this.launcher.document.set({ address: await address, name: title, close });
      return;
    }
    const opened = await openWhenReady(address);
    if (!order.stays) this.removeWhenClosed(opened, await path);
  }

  private async request({ date, kind, name, score }: CertificateOrder): Promise<string> {
    const { domainID, fullName } = readVisitor(this.appSessionObject);
    const partner = this.appSessionObject.text(enAppSession.thirdPartyName);
    const path = await firstValueFrom(
      this.elearn.loadCertificate(domainID, kind, name, date, score, fullName, partner),
    );
    if (!path) throw new Error('The server has made no certificate');
    return path;
  }

  private removeWhenClosed(opened: Window, path: string): void {
    const timer = setInterval(() => {
      if (!opened.closed) return;
      clearInterval(timer);
      this.remove(path);
    }, 1000);
  }

  private remove(path: string): void {
    const { domainID } = readVisitor(this.appSessionObject);
    this.elearn.deleteCertificate(domainID, path).subscribe({ error: () => undefined });
  }
}
