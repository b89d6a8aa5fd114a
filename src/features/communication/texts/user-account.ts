import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { enAppSession } from '#protocol/session-keys';

/** The number of the user's account, by which layouts are requested instead of his id. */
export function readUserAccount(): number {
  return Number(inject(AppSessionObject).text(enAppSession.UserAccountID));
}
