/*
 * Lets the user switch the sign-in by finger or face on this phone, and erase the data stored on
 * it. The switch shows when the page allows it and findOut has confirmed that it can be offered.
 * Its state lives in the encrypted storage, with a signal as the copy for the template, so both
 * change together. Erasing ends in a sign-out.
 */
import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseHelper } from '#core/base.component';
import { Leaving } from '#core/leaving';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { PhoneData } from '#data/courses/on-phone/phone-data';
import { enAppSession } from '#protocol/session-keys';

const { IsAutoLoginbyfingerprintAllow, IsAutoLoginbyfingerprintAvailable } = enAppSession;

/** The settings for this phone: the sign-in by finger or face, and stored data. */
@Component({
  selector: 'app-profile-device',
  template: `
    <section class="form-section">
      <header>
        <h2>{{ 'THIS_DEVICE' | translate }}</h2>
      </header>
      <div class="device">
        @if (canSwitch() && isOffered.value()) {
          <label>
            <input
              type="checkbox"
              #box
              [checked]="isAllowed()"
              (change)="updateAutoLoginbyfingerprint(box)"
            />
            {{ 'SIGN_IN_BY_FINGER_OR_FACE' | translate }}
          </label>
        }
        <p>{{ 'CLEAR_CACHE_TEXT' | translate }}</p>
        <button class="ant-btn" type="button" [disabled]="page().busy()" (click)="clearCache()">
          {{ 'CLEAR_CACHE' | translate }}
        </button>
      </div>
    </section>
  `,
  styles: `
    @layer page {
      .device {
        display: grid;
        gap: var(--s2);
        justify-items: start;
      }
    }
  `,
  imports: [TranslatePipe],
})
export class ProfileDevice {
  private readonly base = inject(BaseHelper);
  private readonly leaving = inject(Leaving);
  private readonly phoneData = inject(PhoneData);

  readonly page = input.required<PageVisit>();
  readonly canSwitch = input.required<boolean>();

  /**
   * False until findOut has answered, so the switch doesn't show too early.
   */
  protected readonly isOffered = load('unlogged', () => this.findOut(), false);
  /**
   * Field initializers run in order and read uses base, so base has to be declared above this.
   */
  protected readonly isAllowed = signal(this.read(IsAutoLoginbyfingerprintAllow));

  protected async updateAutoLoginbyfingerprint(box: HTMLInputElement): Promise<void> {
    const isAllowed = !this.isAllowed();
    // Both switching on and switching off need the finger or face. A rejection becomes false, and
    // then nothing is stored.
    const isVerified = await this.base._commonService.loginbyfingerprint().then(
      () => true,
      () => false,
    );
    if (isVerified) {
      this.base._encryptedStorage.set(IsAutoLoginbyfingerprintAllow, isAllowed);
      this.isAllowed.set(isAllowed);
    }
    // The browser has already flipped the box. If the check failed, the signal hasn't changed, so
    // its binding wouldn't set the box back.
    box.checked = this.isAllowed();
  }

  /**
   * Deletes the phone's data and signs out. Nothing is deleted that the server doesn't have yet.
   */
  protected async clearCache(): Promise<void> {
    // Asks first, because the user may still stop here with everything in place.
    if (!(await this.leaving.mayLeave())) return;
    const isCleared = await this.page().run('clearCache', () => this.phoneData.eraseByHand());
    // After a failure the user stays signed in and on this page.
    if (!isCleared) {
      await this.base._modalService.error('Unable to clear app data.');
      return;
    }
    await this.base._navigation.navigate(['/logout']);
    await this.base._modalService.success('Cache cleared successfully.');
  }

  private async findOut(): Promise<boolean> {
    const isThere = await this.base._commonService.isfingerprintAvailable();
    // The phone must have the feature, and the stored flag must say so too.
    return isThere && this.read(IsAutoLoginbyfingerprintAvailable);
  }

  private read(
    key: typeof IsAutoLoginbyfingerprintAllow | typeof IsAutoLoginbyfingerprintAvailable,
  ) {
    // Only a stored true counts. A missing value or the text "true" gives false.
    return this.base._encryptedStorage.read(key) === true;
  }
}
