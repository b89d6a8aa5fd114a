/*
 * Shows the user's photo and lets him choose, upload or remove one. The file signal steers the
 * template: while it is empty the current photo shows, and once a file is chosen the buttons to
 * upload or cancel take its place. Upload and removeUserProfile both run through the page and,
 * after a success, hand the new address to OwnLook, from which the rest is derived.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import { askBeforeLoss } from '#core/leaving';
import { ModalService } from '#core/modal.service';
import type { PageVisit } from '#core/open-page';
import { whenDone } from '#core/when-done';
import { OwnLook } from '#data/users/own-look';
import { userProfile } from '#protocol/home/paths';
import { FileField } from '#ui/file-field/file-field';
import { UserPhoto } from '#ui/user-photo/user-photo';
import { hasPhoto } from './profile-record';
import { ProfileService } from './profile.service';

/**
 * Used twice: the file field gets it through the template, and Upload hands it to the store.
 */
const rule: FileRule = {
  moduleName: 'User',
  path: ({ domainID, userID }) =>
    `${userProfile.saveFile}${domainID}&Ref_User_Id=${userID}&ModuleName=User`,
  types: ['image/jpeg', 'image/jpg', 'image/png'],
  otherType: 'VALIDATIONIMAGETYPE',
  bytes: { below: 3_000_000, message: 'VALIDATEIMAGESIZE' },
};
const place = (operation: string) => ['User Profile', 'Edit Profile', operation] as const;
/**
 * The name has "user_icon" in it, which hasPhoto takes for no photo. With another name the button
 * for removing would stay after a removal.
 */
const placeholder = './assets/app/media/img/user_icon.svg';

/** The user's photo. A new one shows at once, and is sent when he saves it. */
@Component({
  selector: 'app-profile-photo',
  template: `
    <div class="profile-photo" id="profile__pic">
      @if (!file()) {
        <app-user-photo />
        @if (isThere()) {
          <button
            class="ant-btn"
            type="button"
            [disabled]="page().busy()"
            (click)="removeUserProfile()"
          >
            {{ 'REMOVE_PHOTO' | translate }}
          </button>
        }
      }
      <app-file-field id="photo" [rule]="rule" [(value)]="file" />
      @if (file()) {
        <button
          class="ant-btn ant-btn-primary"
          type="button"
          [disabled]="page().busy()"
          (click)="Upload()"
        >
          {{ 'UPLOAD' | translate }}
        </button>
        <button class="ant-btn" type="button" [disabled]="page().busy()" (click)="file.set('')">
          {{ 'CANCEL' | translate }}
        </button>
      }
    </div>
  `,
  styleUrl: './profile-photo.css',
  imports: [FileField, TranslatePipe, UserPhoto],
})
export class ProfilePhoto {
  private readonly fileStore = inject(FileStore);
  private readonly modal = inject(ModalService);
  private readonly ownLook = inject(OwnLook);
  private readonly profileService = inject(ProfileService);

  readonly page = input.required<PageVisit>();

  protected readonly rule = rule;
  /**
   * An empty string means that no file is chosen.
   */
  protected readonly file = signal<File | string>('');
  protected readonly isThere = computed(() => hasPhoto(this.ownLook.user().photo));

  constructor() {
    askBeforeLoss(() => this.file() !== ''); // saving the profile doesn't send it
  }

  protected async Upload(): Promise<void> {
    // If the run fails there is no result, so both parts become undefined: no second message
    // shows, and the file stays chosen for another attempt.
    const { path, refusal } = (await this.page().run(place('addProfileImage'), () =>
      this.fileStore.store(this.file(), rule),
    )) ?? { refusal: undefined, path: undefined };
    if (refusal) await this.modal.error(refusal);
    if (path === undefined) return;
    // The photo is replaced before the file is emptied, so the old one doesn't come back into view
    // in between.
    this.ownLook.keepPhoto(path);
    // Brings back the photo in the template, and ends the question before leaving.
    this.file.set('');
  }

  protected async removeUserProfile(): Promise<void> {
    const { domainID, id } = this.page().visitor;
    const isRemoved = await this.page().run(place('removeUserProfile'), async () => {
      await whenDone(this.profileService.removeUserProfile(domainID, id));
      // The reply itself says nothing of use here. The true tells a finished removal from a failed
      // run, which gives no value.
      return true;
    });
    if (isRemoved) this.ownLook.keepPhoto(placeholder);
  }
}
