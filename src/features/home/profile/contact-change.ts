/*
 * Takes a new e-mail address, a new mobile number or both, compares them with the session's values
 * and sends them in one request. The path is sendRequest, then send for the call itself, then tell
 * for the reply. The stored askedMobileNumber links them: it holds a number whose fate is unknown,
 * and it is emptied once the service confirms a number.
 */
import { ApplicationRef, Component, inject, input, output, signal } from '@angular/core';
import { email, form, FormField, FormRoot, pattern } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { BaseHelper } from '#core/base.component';
import { Entered } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import { isUnanswered } from '#core/refusal';
import type { ContactChangeRequest } from '#protocol/home/profile';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { ProfileService } from './profile.service';

const empty = { srEmail: '', srMobileNumber: '' };

/** The form for another e-mail address, which signs the customer out, or another mobile number. */
@Component({
  selector: 'app-contact-change',
  templateUrl: './contact-change.html',
  imports: [FormField, FormRoot, FormRow, Lock, TranslatePipe],
})
export class ContactChange {
  /**
   * Outlives the component, which the timer for signing out needs.
   */
  private readonly app = inject(ApplicationRef);
  private readonly alerts = inject(AlertService);
  private readonly base = inject(BaseHelper);
  private readonly profileService = inject(ProfileService);

  readonly page = input.required<PageVisit>();
  readonly mobileChanged = output<string>();

  protected readonly form = form(
    signal(empty),
    (field) => {
      // Both rules accept an empty field, as one of the two may stay empty. That both are empty is
      // found in sendRequest.
      email(field.srEmail, { message: 'EMAIL_WRONG' });
      pattern(field.srMobileNumber, /^\d*$/, { message: 'MOBILE_DIGITS' });
    },
    { submission: { action: () => this.sendRequest(), onInvalid: showFirstFault } },
  );

  protected readonly entered = new Entered(() => this.form().value());

  protected clear(): void {
    this.alerts.clear();
    this.form().reset(empty);
  }

  private async sendRequest(): Promise<void> {
    const wanted = this.form().value();
    const session = this.base._appSessionObject;
    const old = {
      srOldEmail: session.text(enAppSession.Email),
      srOldMobileNumber: session.text(enAppSession.MobileNumber),
    };
    this.alerts.clear();
    // An empty field isn't compared, or a user without a stored address would be told that it is
    // the same.
    const isSameEmail = wanted.srEmail !== '' && wanted.srEmail === old.srOldEmail;
    const isSameMobile =
      wanted.srMobileNumber !== '' && wanted.srMobileNumber === old.srOldMobileNumber;
    if (isSameEmail) this.alerts.error('OLDNEWEMAILSHOULDNOTBESAME');
    if (isSameMobile) this.alerts.error('OLDNEWMOBILESHOULDNOTBESAME');
    if (!wanted.srEmail && !wanted.srMobileNumber) this.alerts.error('PLEASEFILLBELOWFIELD');
    // If both were entered, only the number is compared.
    const isSent = wanted.srMobileNumber ? !isSameMobile : wanted.srEmail !== '' && !isSameEmail;
    // With a new number and the old address, the address gets its error but the request still goes
    // out. With the old number and a new address, nothing is sent.
    if (!isSent) return;
    const { domainID: Ref_Domain_ID, id: Ref_User_ID } = this.page().visitor;
    await this.page().run('sendRequest', async () => {
      const request = {
        srEmail: wanted.srEmail,
        srOldEmail: old.srOldEmail,
        srMobileNumber: wanted.srMobileNumber,
        srOldMobileNumber: old.srOldMobileNumber,
        Ref_Domain_ID,
        Ref_User_ID,
      };
      await this.tell(replyText(await this.send(request)), wanted.srMobileNumber);
    });
  }

  /**
   * Until there is an answer, the new number counts for whatever saves the profile: the service may
   * have it already.
   */
  private async send(request: ContactChangeRequest): Promise<unknown> {
    const { _appSessionObject: session, _encryptedStorage: storage } = this.base;
    const before = session.text('askedMobileNumber');
    // A request for the address alone keeps the number that an earlier request left open.
    const asked = request.srMobileNumber || before;
    // Read before the request: if the phone was offline from the start, the service can't have
    // received the number.
    const wasOnline = navigator.onLine;
    storage.set('askedMobileNumber', asked);
    try {
      const reply = await firstValueFrom(this.profileService.sendRequest(request));
      // The reply decides now. If it confirms the number, tell stores it as the real one.
      storage.set('askedMobileNumber', before);
      return reply;
    } catch (error) {
      // A refusal restores the earlier value. Without an answer the asked number stays, since the
      // change may have been made.
      if (!wasOnline || !isUnanswered(error)) storage.set('askedMobileNumber', before);
      throw error;
    }
  }

  /** Shows the result. The reply may have a word for each part. */
  private async tell(words: string, mobile: string): Promise<void> {
    // Looks for each word anywhere in the reply, so one reply can report a new number and a taken
    // address together.
    const [isEmailNew, isMobileNew, isTaken] = [
      'EMAILSUCCESS',
      'MOBILESUCCESS',
      'USERALREADYEXIST',
    ].map((word) => words.includes(word));
    if (isMobileNew) {
      this.base._encryptedStorage.set(enAppSession.MobileNumber, mobile);
      // The number is confirmed and stored, so none is open any more.
      this.base._encryptedStorage.set('askedMobileNumber', '');
      this.mobileChanged.emit(mobile);
      this.form.srMobileNumber().reset('');
    }
    // The timer starts before the message is awaited, so the four seconds run whether or not the
    // user closes it.
    if (isEmailNew) {
      // Signs out later, even if the user has opened another page.
      const timer = setTimeout(() => void this.base._navigation.navigate(['/logout']), 4000);
      // Stops the timer if the whole application ends first, not when this form disappears.
      this.app.onDestroy(() => clearTimeout(timer));
      const text = isMobileNew ? 'EMAILMOBILECHANGEDSUCCESS' : 'EMAILCHANGEDSUCCESSFULLY';
      await this.base._modalService.success(text);
    } else if (isMobileNew) {
      // The number was changed although the address belongs to somebody else, so this is a warning
      // and not an error.
      if (isTaken) this.alerts.warning('EMAILEXISTMOBILESUCCESS');
      else this.alerts.success('MOBILECHANGEDSUCCESSFULLY');
    } else this.alerts.error(isTaken ? 'EMAILALREADYTAKEN' : 'SOMETHING_WENT_WRONG');
  }
}
