import { inject, Service, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';

/** The signed-in user's photo, wherever it shows. */
@Service()
export class OwnPhoto {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);

  private readonly stored = signal('');
  /** As the server tells it: an address, or a path on its disk. */
  readonly address = this.stored.asReadonly();

  /** Somebody else may have signed in, or another page has stored a new one. */
  read(): void {
    this.stored.set(this.appSessionObject.text(enAppSession.UserPhoto));
  }

  keep(address: string): void {
    this.storage.set(enAppSession.UserPhoto, address);
    this.read();
  }
}
