import { inject, Service, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';

/** The signed-in user's name and photo, wherever they show. */
@Service()
export class OwnLook {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);

  private readonly stored = signal({ name: '', email: '', photo: '' }, { equal: isSame });
  /** His photo is an address or a path on the server's disk. */
  readonly user = this.stored.asReadonly();

  /**
   * Called with each page: reads name and photo anew, since another user may have signed in, or a
   * page may have changed them.
   */
  read(): void {
    this.stored.set({
      name: this.appSessionObject.text(enAppSession.full_name),
      email: this.appSessionObject.text(enAppSession.Email),
      photo: this.appSessionObject.text(enAppSession.UserPhoto),
    });
  }

  keepPhoto(address: string): void {
    this.storage.set(enAppSession.UserPhoto, address);
    this.read();
  }
}

function isSame(one: Record<string, string>, other: Record<string, string>): boolean {
  return Object.keys(one).every((key) => one[key] === other[key]);
}
