import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { bareWindow, openExternal, openWhenReady, outsideAddress } from '#core/open-external';
import { failureText } from '#core/refusal';
import { readVisitor } from '#core/visitor';
import { ElearnSharedDataService } from './elearn-shared-data.service';
import { CourseLauncher } from './launch/course-launcher';
import { enAppSession } from '#protocol/session-keys';

/** The service that asks for certificates and removes them. */
type CertificateMaker = Pick<ElearnSharedDataService, 'deleteCertificate' | 'loadCertificate'>;

/** What stands on a certificate, and how it is asked for. */
export interface CertificateOrder {
  /** "LMS" for courses, "AMS" for assessments, "TMS" for trainings. */
  readonly kind: string;
  /** As it is sent; see `escapedName`. */
  readonly name: string;
  readonly date: string;
  /** It may still be on its way from the server. */
  readonly score: string | number | Promise<string | number>;
  /** Whether the file stays on the server once nobody looks at it any more. */
  readonly stays?: boolean;
  /** Whether phones open it in their own browser, not over the page. */
  readonly opensOutside?: boolean;
  /** Another service than that for courses; it removes a certificate by its whole address. */
  readonly maker?: CertificateMaker;
}

/** How courses and paths send an "&" in a name; the server puts it back. */
export function escapedName(name: string): string {
  return name.replace('&', '_?_');
}

/** What the user reads when a certificate hasn't opened. */
export function whyNotShown(error: unknown): string {
  return failureText(error, 'Certificate not found !');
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
    const remove = async () => {
      const { maker = this.elearn } = order;
      this.remove(maker, await (order.maker ? address : path));
    };
    if (this.device.isPhone && order.opensOutside) {
      openExternal(this.device, await address);
      return;
    }
    if (this.device.isPhone) {
      const close = () => {
        this.launcher.document.set(null);
        if (!order.stays) void remove();
      };
      this.launcher.document.set({ address: await address, name: title, close });
      return;
    }
    const opened = await openWhenReady(address);
    if (!order.stays) removeWhenClosed(opened, remove);
  }

  /** One that the server keeps, at an address below the tenant's. */
  showKept(path: string): void {
    const { domainUrl } = readVisitor(this.appSessionObject);
    const address = outsideAddress(new URL(path, `${domainUrl}/`).href);
    if (!address) return;
    if (this.device.isPhone) this.device.openWindow(address, () => undefined);
    else window.open(address, 'Certificate', bareWindow());
  }

  private async request({ date, kind, maker, name, score }: CertificateOrder): Promise<string> {
    const { domainID, fullName } = readVisitor(this.appSessionObject);
    const partner = this.appSessionObject.text(enAppSession.thirdPartyName);
    const known = await score;
    const path = await firstValueFrom(
      (maker ?? this.elearn).loadCertificate(domainID, kind, name, date, known, fullName, partner),
    );
    if (!path) throw new Error('The server has made no certificate');
    return path;
  }

  private remove(maker: CertificateMaker, name: string): void {
    const { domainID } = readVisitor(this.appSessionObject);
    maker.deleteCertificate(domainID, name).subscribe({ error: () => undefined });
  }
}

function removeWhenClosed(opened: Window, remove: () => Promise<void>): void {
  const timer = setInterval(() => {
    if (!opened.closed) return;
    clearInterval(timer);
    void remove();
  }, 1000);
}
