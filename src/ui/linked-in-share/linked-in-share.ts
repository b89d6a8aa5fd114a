/*
 * Shares a certificate on LinkedIn in two steps, with the user's consent between them. The first
 * signs in, has the server make the picture and puts the finished post into `post`, which opens
 * the dialog; the second sends what lies there and empties it again. Both requests go through
 * `attempt`, which shows that work is going on and turns a failure into a message and undefined.
 */
import { Component, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { Helpers } from '#core/helpers';
import { ModalService } from '#core/modal.service';
import { escapedName } from '#data/courses/course-certificate';
import { SignInReplaced, SocialSignInService } from '#data/sign-in/outside/social-sign-in.service';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { DialogFrame } from '../dialog-frame/dialog-frame';
import { UserPhoto } from '../user-photo/user-photo';

/** A certificate to show the world. */
export interface SharedCertificate {
  readonly type: string;
  readonly name: string;
  readonly date: string;
  readonly score: string;
}

/** Signs in to LinkedIn, shows the post with the certificate's picture, and sends it. */
@Component({
  selector: 'app-linked-in-share',
  template: `
    @if (post(); as shown) {
      <app-dialog-frame
        title="SHARE_ON_LINKEDIN"
        button="SHARE"
        [busy]="busy()"
        (acted)="proceedSharing()"
        (closed)="post.set(undefined)"
      >
        <app-user-photo />
        <p>{{ shown.text }}</p>
        <img class="certificate" [alt]="shown.certificate.name" [src]="shown.picture" />
      </app-dialog-frame>
    }
  `,
  styles: `
    @layer page {
      app-user-photo {
        --photo-size: 48px;
        font-size: 40px;
        line-height: 1;
      }
    }
  `,
  imports: [DialogFrame, UserPhoto],
})
export class LinkedInShare {
  private readonly commonService = inject(CommonService);
  private readonly errorHandler = inject(GlobalErrorHandler);
  private readonly modalService = inject(ModalService);
  private readonly session = inject(AppSessionObject);
  private readonly social = inject(SocialSignInService);

  /** What stands before the name in the post. */
  readonly commentary = input.required<string>();
  /** What stands behind it. */
  readonly ending = input('');

  protected readonly busy = signal(false);
  /**
   * The dialog is open just as long as this is set. The certificate stays beside the text because
   * sending needs its single fields again.
   */
  protected readonly post = signal<
    | { readonly certificate: SharedCertificate; readonly picture: string; readonly text: string }
    | undefined
  >(undefined);

  /** Must be called within the click, or browsers block the sign-in's window. */
  async shareOnLinkedIn(certificate: SharedCertificate): Promise<void> {
    // Nothing may be awaited before this line: what follows an await no longer runs within the
    // click.
    this.social.signIn(this.social.provider.LinkedIn);
    try {
      await firstValueFrom(this.social.signInResponse());
    } catch (error) {
      // A sign-in that another one has replaced ends silently; other failures are told. Either way
      // no post is made.
      if (!(error instanceof SignInReplaced))
        void this.modalService.error((error as Error).message);
      return;
    }
    const reply = await this.attempt('Unable to create the certificate', () =>
      firstValueFrom(this.social.getcertificateforpreview(...this.wire(certificate))),
    );
    // If the request failed, `attempt` has already told the user.
    if (!reply) return;
    const picture = pictureAddress(await this.commonService.decryptUrlString(reply));
    this.post.set({
      certificate,
      picture,
      text: this.commentary() + certificate.name + this.ending(),
    });
  }

  protected async proceedSharing(): Promise<void> {
    const { certificate, text } = this.post() ?? {};
    if (!certificate || !text) return;
    const { name } = certificate;
    const failure = 'An error occured while processing the certificate post request';
    const isPosted = await this.attempt(failure, () =>
      this.social.shareCertificateOnLinkedIN(text, name, name, ...this.wire(certificate)),
    );
    // After a failure the post stays, and with it the dialog, so the user can try again.
    if (!isPosted) return;
    this.post.set(undefined);
    void this.modalService.success('Certificate successfully posted on LinkedIN');
  }

  /** Only requests write the name's "&" in another way; the post is for people. */
  private wire({ date, name, score, type }: SharedCertificate) {
    const userName = this.session.text(enAppSession.full_name);
    const partner = this.session.text(enAppSession.thirdPartyName);
    // `as const` makes this a tuple, which can be spread into the arguments of both requests.
    // Their order counts, and the compiler wouldn't notice if type, date and score were swapped,
    // since all three are texts.
    return [type, escapedName(name), date, score, userName, partner] as const;
  }

  private async attempt<Result>(
    failure: string,
    action: () => Promise<Result>,
  ): Promise<Result | undefined> {
    this.busy.set(true);
    Helpers.setLoading(true, true);
    try {
      // The `await` matters: without it a rejection would pass by the catch, and the busy state
      // would end before the request does.
      return await action();
    } catch (error) {
      this.errorHandler.logError(error, 'LinkedInShare', 'LinkedInShare', 'shareOnLinkedIn');
      void this.modalService.error(failure);
      return undefined;
    } finally {
      this.busy.set(false);
      Helpers.setLoading(false);
    }
  }
}

/** The server tells where the file lies on its disk. */
function pictureAddress(path: string): string {
  const folders = ['D:', ...environment.certificateFolderPrefixes];
  // Each replacement takes away the first match only, in what the ones before have left, so the
  // order of the prefixes counts. With a prefix "\Files", "D:\Files\certs\a.png" becomes
  // "\certs\a.png".
  const rest = folders.reduce((text, folder) => text.replace(folder, ''), path);
  // The page's origin is used only if the configured address is relative.
  const base = new URL(environment.apibaseURL, location.origin);
  // Slashes at the start must go, or the path would count from the host's root and two of them
  // would name another host. "\certs\a.png" becomes "certs/a.png", which under a base path "/api/"
  // gives "/api/certs/a.png"; without its last slash, "api" would be replaced.
  return new URL(rest.replaceAll('\\', '/').replace(/^\/+/, ''), base).href;
}
