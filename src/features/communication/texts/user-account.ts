import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { enAppSession } from '#protocol/session-keys';

/** Layouts are asked for by the account, and not by the user's id. */
export function readUserAccount(): number {
  return Number(inject(AppSessionObject).text(enAppSession.UserAccountID));
}
